/*
 * Draws a tree of sprites through a Canvas, either the stage into the window or one object into a
 * new image. Both ways share the same recursion: a sprite's shapes come first, then its own
 * content, then its children on top.
 */
#include "platform/Renderer.hpp"

#include <cmath>

#include "platform/SpriteExtras.hpp"
#include "platform/Stage.hpp"
#include "platform/StageFit.hpp"

namespace om {

struct Renderer::State {
  unsigned revision = 0;
  int width = 0;
  int height = 0;

  static void drawInside(Canvas& canvas, Sprite& sprite) {
    if (sprite._graphics) {
      for (const auto& [path, style] : sprite._graphics->shapes()) {
        if (style.inside) canvas.fill(path, *style.inside);
        if (style.outline) canvas.stroke(path, *style.outline);
      }
    }
    sprite.drawContent(canvas);
    for (const auto& child : sprite._children) draw(canvas, *child);
  }

  static void draw(Canvas& canvas, Sprite& sprite) {
    if (!sprite._visible || sprite._alpha <= 0) return;
    canvas.save();
    // Clipped before the sprite's matrix is applied, so the window is measured in the parent's
    // space.
    if (sprite._extras && sprite._extras->window) canvas.clip(*sprite._extras->window);
    canvas.transform(sprite.matrix());
    // The group fades the sprite as a whole; fading its parts singly would let them show through
    // one another.
    if (sprite._alpha < 1) canvas.beginGroup(sprite._alpha);
    drawInside(canvas, sprite);
    if (sprite._alpha < 1) canvas.endGroup();
    canvas.restore();
  }
};

Renderer::Renderer() : _state(std::make_unique<State>()) {}

Renderer::~Renderer() = default;

Rect Renderer::draw(Stage& stage, Image& window) {
  const Rect all{0, 0, static_cast<double>(window.width()), static_cast<double>(window.height())};
  // An empty Rect tells the caller that neither the stage nor the window's size has changed since
  // the last drawing.
  if (_state->revision == stage._revision && _state->width == window.width() && _state->height == window.height()) {
    return {};
  }
  *_state = {stage._revision, window.width(), window.height()};
  Canvas canvas(window);
  canvas.clear(all);
  canvas.setTransform(stageToWindow(all.width, all.height));
  canvas.clip({0, 0, Stage::WIDTH, Stage::HEIGHT});
  State::drawInside(canvas, stage);
  return all;
}

Ref<Image> Renderer::capture(Sprite& object, const Rect& part, double scale, bool transparent) {
  // Rounded up so that no edge is lost: 10.2 wide at scale 2 makes 21 pixels.
  const auto image =
      make<Image>(static_cast<int>(std::ceil(part.width * scale)), static_cast<int>(std::ceil(part.height * scale)));
  Canvas canvas(*image);
  canvas.setTransform(Matrix::scale(scale, scale) * Matrix::translation(-part.x, -part.y));
  if (!transparent) canvas.fill(Path().rect(part.grown(1)), {0xFFFFFF});
  // Starting inside leaves out the object's own matrix, alpha, visibility and window; those of its
  // children count.
  State::drawInside(canvas, object);
  return image;
}

}  // namespace om
