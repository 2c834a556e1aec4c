#pragma once

#include "platform/desktop/StageLayer.hpp"
#include "platform/desktop/Window.hpp"
#include "platform/display/Stage.hpp"

namespace om {

// What the window shows: the scene in three dimensions, and above it the stage.
class WindowLayers {
 public:
  WindowLayers(Window& window, Stage& stage) : _window(&window), _stage(&stage) {}

  // Whether something was drawn that the window has yet to present. An exposed window is drawn in any case.
  bool draw(bool exposed);

 private:
  void startScene();

  Window* _window;
  Stage* _stage;
  StageLayer _layer;
  Ref<Image> _picture;
  Ref<Scene> _offered;
  Ref<Scene> _scene;  // once it has started
};

}  // namespace om
