#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

class BadgesView : public Sprite {
 public:
  BadgesView();

 protected:
  void onAddedToStage() override;
};

}  // namespace om
