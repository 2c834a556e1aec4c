#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The menu of the demonstration: a button for each stage.
class DemoView : public Sprite {
 public:
  DemoView();

  Ref<Sprite> addStage(int stage);  // its button

 protected:
  void onAddedToStage() override;

 private:
  Ref<Sprite> _menu = add(make<Sprite>());
};

}  // namespace om
