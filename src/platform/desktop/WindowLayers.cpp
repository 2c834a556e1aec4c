#include "platform/desktop/WindowLayers.hpp"

#include <GLES2/gl2.h>

namespace om {

namespace {

void clearTo(Colour colour) {
  const auto part = [&](unsigned shift) { return static_cast<float>(colour >> shift & 255U) / 255; };
  glClearColor(part(16), part(8), part(0), 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

}  // namespace

bool WindowLayers::draw(bool exposed) {
  if (_window->hidden()) return false;
  const Window::Size size = _window->pixels();
  if (!_picture || _picture->width() != size.width || _picture->height() != size.height) {
    _picture = make<Image>(size.width, size.height);
  }
  const Rect part = _stage->draw(*_picture);
  const bool newScene = _stage->scene() != _offered;
  if (newScene) startScene();
  if (part.empty() && !exposed && !newScene && !(_scene && _scene->changed())) return false;

  const Rect shown = exposed || newScene ? _picture->bounds() : part;
  if (!_scene && _window->present(*_picture, shown)) return false;
  if (!shown.empty()) _layer.update(*_picture, shown);
  glViewport(0, 0, size.width, size.height);
  clearTo(Stage::GROUND);
  if (_scene) _scene->draw(size.width, size.height);
  _layer.draw();
  return true;
}

void WindowLayers::startScene() {
  _offered = _stage->scene();
  _scene = _offered && _offered->start() ? _offered : nullptr;
}

}  // namespace om
