#include "playing/ScenePicture.hpp"

#include "platform/desktop/WorldPainter.hpp"

namespace om {

Ref<Image> scenePicture(const Ref<Scene>& scene, int width, int height) {
  const auto world = std::dynamic_pointer_cast<World>(scene);
  if (!world) return nullptr;
  // Twice as large and then reduced: edges are smooth, as in a window.
  Image drawn(2 * width, 2 * height);
  WorldPainter painter;
  painter.follow(*world, drawn.width(), drawn.height());
  painter.paint(drawn, drawn.bounds());
  auto picture = make<Image>(width, height);
  Canvas(*picture).draw(drawn, picture->bounds());
  return picture;
}

Ref<Image> wholePicture(Stage& stage, const Ref<Image>& window) {
  do {
    stage.draw(*window);
  } while (stage.restless());  // what has just moved is drawn roughly at first
  auto picture = scenePicture(stage.scene(), window->width(), window->height());
  if (!picture) return window;
  Canvas(*picture).draw(*window, picture->bounds());
  return picture;
}

}  // namespace om
