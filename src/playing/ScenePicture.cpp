#include "playing/ScenePicture.hpp"

#include "platform/desktop/HiddenGraphics.hpp"

#ifdef __SANITIZE_ADDRESS__
// Asked by the search for leaks: graphics drivers keep a little memory of each thread.
// NOLINTNEXTLINE(bugprone-reserved-identifier,cert-dcl37-c,cert-dcl51-cpp)
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so"; }
#endif

namespace om {

Ref<Image> scenePicture(const Ref<Scene>& scene, int width, int height) {
  if (!scene || !HiddenGraphics::instance().open() || !scene->start()) return nullptr;
  // Twice as large and then reduced: edges are smooth, as in a window.
  Image drawn(2 * width, 2 * height);
  HiddenGraphics::instance().draw(*scene, drawn.width(), drawn.height());
  HiddenGraphics::instance().copy(drawn, drawn.bounds());
  auto picture = make<Image>(width, height);
  Canvas(*picture).draw(drawn, picture->bounds());
  return picture;
}

Ref<Image> wholePicture(Stage& stage, const Ref<Image>& window) {
  stage.draw(*window);
  auto picture = scenePicture(stage.scene(), window->width(), window->height());
  if (!picture) return window;
  Canvas(*picture).draw(*window, picture->bounds());
  return picture;
}

}  // namespace om
