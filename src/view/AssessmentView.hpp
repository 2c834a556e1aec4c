/*
 * An otherwise empty screen that tells its hearers when it reaches the stage.
 */
#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

class AssessmentView : public Sprite {
 public:
  AssessmentView();

 protected:
  void onAddedToStage() override;
};

}  // namespace om
