#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The time that is left of a mastery round.
class RoundTimerView : public Sprite {
 public:
  RoundTimerView();

 protected:
  void onAddedToStage() override;
};

}  // namespace om
