/*
 * Puts each frame together from the scene and the stage's picture above it, and shows it only if
 * something has changed. Both ways of drawing first let the stage draw into _picture, which gives
 * the changed part, and then look for another scene. With a card the whole window is drawn anew; a
 * plain window paints and shows only the changed part. What was used last is kept between frames,
 * so that a change can be told.
 */
#include "platform/desktop/WindowLayers.hpp"

#include <GLES2/gl2.h>

#include <algorithm>
#include <chrono>
#include <utility>

#include "platform/drawing/ChangedArea.hpp"

namespace om {

namespace {

// Seconds: for what gets ready, and what a frame may then have taken.
constexpr double PREPARING = 0.001;
constexpr double PREPARED = 0.003;

void clearTo(Colour colour) {
  // Red is in the highest of the three bytes: 0x336699 becomes 0.2, 0.4 and 0.6.
  const auto part = [&](unsigned shift) { return static_cast<float>(colour >> shift & 255U) / 255; };
  glClearColor(part(16), part(8), part(0), 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

}  // namespace

bool WindowLayers::draw(bool exposed) {
  if (_window->hidden()) return false;
  return _window->plain() ? drawPlain(exposed) : drawWithCard(exposed);
}

Rect WindowLayers::drawStage(Window::Size size) {
  if (!_picture || _picture->width() != size.width || _picture->height() != size.height) {
    _picture = make<Image>(size.width, size.height);
  }
  return around(_stage->draw(*_picture));
}

bool WindowLayers::followScene() {
  const Ref<Scene> scene = _stage->scene();
  // Remembers the scene and compares it in one step, so that each is taken up once and not in
  // every frame.
  if (std::exchange(_offered, scene) == scene) return false;
  if (_window->plain()) {
    // Null for a scene of another kind; then only the stage is shown.
    _world = std::dynamic_pointer_cast<World>(scene);
    _painter = {};
  } else {
    // A scene that doesn't start is left out until another one is offered.
    _scene = scene && scene->start() ? scene : nullptr;
  }
  return true;
}

bool WindowLayers::drawWithCard(bool exposed) {
  const Window::Size size = _window->pixels();
  const Rect part = drawStage(size);
  const bool newScene = followScene();
  // The stage and the scene were asked above, outside this condition, as both must be followed
  // even if the first test already decides.
  if (part.empty() && !exposed && !newScene && !(_scene && _scene->changed())) return false;
  // Made here and not in the constructor, as it needs the OpenGL context.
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
  const auto start = std::chrono::steady_clock::now();
  const Ref<Image> shown = _window->picture();
  if (!shown) return false;
  const Rect all = shown->bounds();
  const bool resized = std::exchange(_shown, shown) != shown;
  Rect part = drawStage({shown->width(), shown->height()});
  const bool newScene = followScene();
  // A new scene, an exposed window or new pixels leave nothing that could be kept.
  if (exposed || newScene || resized) part = all;
  if (_world) {
    _filled.update(*_picture, part);
    if (_filled.openIn(all).empty()) {
      // A screen still covers the scene, which gets ready meanwhile; it has taken long enough to come.
      const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
      // After 0.0005 seconds 0.0025 are left for this; after 0.004 it still gets 0.001, so that it
      // goes on in slow frames too.
      if (!newScene) WorldPainter::prepare(*_world, std::max(PREPARING, PREPARED - taken.count()));
    } else if (_world->changed() || !part.empty()) {
      part = part.joined(_painter.follow(*_world, shown->width(), shown->height()));
    }
    if (!part.empty()) _painter.paint(*shown, part, _picture.get(), &_filled);
  } else if (!part.empty()) {
    Canvas canvas(*shown);
    // The picture is transparent where nothing is drawn, so the ground has to be laid under it.
    canvas.fill(Path().rect(part), {Stage::GROUND});
    canvas.draw(*_picture, part, part, 1, false);
  }
  if (part.empty()) return false;
  _window->present(part);
  return true;
}

}  // namespace om
