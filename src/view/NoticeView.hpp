#pragma once

#include "platform/Sprite.hpp"

namespace om {

class NoticeView : public Sprite {
 public:
  NoticeView();

 protected:
  void onAddedToStage() override;
};

}  // namespace om
