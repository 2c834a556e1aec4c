#pragma once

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

  // For the world that draws with it. Needs OpenGL ES 2.
  void bind();

 private:
  Ref<Image> _image;  // until it is on the graphics card
  unsigned _texture = 0;
};

}  // namespace om
