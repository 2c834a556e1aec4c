#pragma once

#include <memory>

#include "platform/Listeners.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Renderer.hpp"
#include "platform/input/PointerRouter.hpp"

namespace om {

// What the stage is made of. For the platform's own code.
struct Stage::Parts {
  explicit Parts(Stage& stage) : pointer(stage) {}

  PointerRouter pointer;
  Renderer renderer;
  Listeners<KeyEvent> keys;
  std::weak_ptr<Text> focus;
  bool selecting = false;  // a press on the field in focus goes on
  Ref<Sprite> pointerPicture;
  std::weak_ptr<Sprite> pointerOwner;  // who has set it
  Ref<Scene> scene;
};

}  // namespace om
