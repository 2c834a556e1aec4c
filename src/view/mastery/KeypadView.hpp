#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The keys of a mastery round, which its KeypadController puts in while this is added to the stage.
class KeypadView : public Sprite {
 protected:
  void onAddedToStage() override;  // raises "MasteryEvent.KEYPAD_VIEW_READY" the first time

 private:
  bool _told = false;
};

}  // namespace om
