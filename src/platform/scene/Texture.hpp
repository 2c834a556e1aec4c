#pragma once

#include <optional>

#include "platform/drawing/Canvas.hpp"

namespace om {

class Sprite;

// A picture for surfaces in space. Its sides are powers of two; they are made so when they are not.
class Texture {
 public:
  explicit Texture(Ref<Image> image);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // An object of the display tree, drawn as it is now: `part` of its own space fills the picture.
  static Ref<Texture> of(Sprite& object, const Rect& part, int width, int height);
  // The same of a large object that nobody changes any more: it is drawn when the surface is first seen, or before.
  static Ref<Texture> later(Ref<Sprite> object, const Rect& part, int width, int height);

  // Draws a little of what is still to be drawn. Whether all is there.
  bool drawMore();
  // For the world that draws with it. Needs OpenGL ES 2.
  void bind();

 private:
  struct Undrawn {
    Ref<Sprite> object;
    Rect part;
    double scale = 1;
    int width = 0;
    int height = 0;
    int rows = 0;  // of the image that are drawn
  };

  Ref<Image> _image;  // until it is on the graphics card
  std::optional<Undrawn> _undrawn;
  unsigned _texture = 0;
};

}  // namespace om
