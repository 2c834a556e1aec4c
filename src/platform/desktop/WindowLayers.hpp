#pragma once

#include <optional>

#include "platform/desktop/FilledSquares.hpp"
#include "platform/desktop/StageLayer.hpp"
#include "platform/desktop/Window.hpp"
#include "platform/desktop/WorldPainter.hpp"
#include "platform/display/Stage.hpp"

namespace om {

// What the window shows: the scene in three dimensions, and above it the stage.
class WindowLayers {
 public:
  WindowLayers(Window& window, Stage& stage) : _window(&window), _stage(&stage) {}

  // Draws what has changed and shows it; an exposed window is drawn in any case. False when there was nothing to do.
  bool draw(bool exposed);

 private:
  bool drawPlain(bool exposed);
  bool drawWithCard(bool exposed);
  Rect drawStage(Window::Size size);
  // Whether the scene is another one than before.
  bool followScene();

  Window* _window;
  Stage* _stage;
  Ref<Image> _picture;  // of the stage
  Ref<Scene> _offered;
  Ref<Scene> _scene;  // with a card, once it has started
  std::optional<StageLayer> _layer;

  // Of a plain window:
  Ref<Image> _shown;
  Ref<World> _world;
  WorldPainter _painter;
  FilledSquares _filled;
};

}  // namespace om
