#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

class NoticeView : public Sprite {
 public:
  NoticeView();

 protected:
  void onAddedToStage() override;
};

}  // namespace om
