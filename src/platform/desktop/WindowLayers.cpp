#include "platform/desktop/WindowLayers.hpp"

#include <GLES2/gl2.h>

#include <future>
#include <utility>

#include "platform/desktop/HiddenGraphics.hpp"
#include "platform/scene/World.hpp"

namespace om {

namespace {

constexpr double PREPARING = 0.004;  // seconds a frame

void clearTo(Colour colour) {
  const auto part = [&](unsigned shift) { return static_cast<float>(colour >> shift & 255U) / 255; };
  glClearColor(part(16), part(8), part(0), 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

}  // namespace

void WindowLayers::rehearse() {
  if (!_window->plain()) return;
  _rehearsal = std::async(std::launch::async, [] {
    HiddenGraphics& graphics = HiddenGraphics::instance();
    if (!graphics.open()) return;
    graphics.aim(1, 1);
    World::rehearse();
    graphics.letGo();
  });
}

bool WindowLayers::draw(bool exposed) {
  if (_window->hidden()) return false;
  return _window->plain() ? drawPlain(exposed) : drawWithCard(exposed);
}

Rect WindowLayers::drawStage(Window::Size size) {
  if (!_picture || _picture->width() != size.width || _picture->height() != size.height) {
    _picture = make<Image>(size.width, size.height);
  }
  return _stage->draw(*_picture);
}

bool WindowLayers::followScene() {
  const Ref<Scene> scene = _stage->scene();
  if (std::exchange(_offered, scene) == scene) return false;
  if (scene && _rehearsal.valid()) _rehearsal.get();
  const bool possible = scene && (!_window->plain() || HiddenGraphics::instance().open());
  _scene = possible && scene->start() ? scene : nullptr;
  return true;
}

bool WindowLayers::drawWithCard(bool exposed) {
  const Window::Size size = _window->pixels();
  const Rect part = drawStage(size);
  const bool newScene = followScene();
  if (part.empty() && !exposed && !newScene && !(_scene && _scene->changed())) return false;
  if (!_layer) _layer.emplace();
  if (!part.empty()) _layer->update(*_picture, part);
  glViewport(0, 0, size.width, size.height);
  clearTo(Stage::GROUND);
  if (_scene) _scene->draw(size.width, size.height);
  _layer->draw();
  _window->present();
  return true;
}

// The processor does it all, and lays down only what has changed.
bool WindowLayers::drawPlain(bool exposed) {
  const Ref<Image> shown = _window->picture();
  if (!shown) return false;
  const Rect all = shown->bounds();
  const bool resized = std::exchange(_shown, shown) != shown;
  Rect part = drawStage({shown->width(), shown->height()});
  const bool newScene = followScene();
  if (exposed || newScene || resized) part = all;
  Canvas canvas(*shown);
  if (_scene) {
    _filled.update(*_picture, part);
    _outdated = _outdated || newScene || resized || _scene->changed();
    const auto world = std::dynamic_pointer_cast<World>(_scene);
    if (_filled.coverAll() && world) {
      // A screen still covers the scene, which gets ready meanwhile; it has taken long enough to come.
      HiddenGraphics::instance().aim(shown->width(), shown->height());
      if (!newScene) world->prepare(PREPARING);
    } else {
      if (std::exchange(_outdated, false)) {
        part = part.joined(HiddenGraphics::instance().draw(*_scene, shown->width(), shown->height()));
      }
      if (!part.empty()) HiddenGraphics::instance().copy(*shown, part);
    }
    _filled.draw(canvas, *_picture, part);
  } else if (!part.empty()) {
    canvas.fill(Path().rect(part), {Stage::GROUND});
    canvas.draw(*_picture, part, part, 1, false);
  }
  if (part.empty()) return false;
  _window->present(part);
  return true;
}

}  // namespace om
