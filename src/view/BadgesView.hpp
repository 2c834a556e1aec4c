#pragma once

#include "platform/Sprite.hpp"

namespace om {

class BadgesView : public Sprite {
 public:
  BadgesView();

 protected:
  void onAddedToStage() override;
};

}  // namespace om
