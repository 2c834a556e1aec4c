#pragma once

#include <cstdint>
#include <optional>
#include <vector>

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
  // The same of an object that nobody changes any more: it is drawn when the surface is first seen, or before.
  static Ref<Texture> later(Ref<Sprite> object, const Rect& part, int width, int height);

  // Draws a little of what is still to be drawn. Whether all is there.
  bool drawMore();
  // Makes it the one to draw with. Needs OpenGL ES 2.
  void bind();

  // Without OpenGL: the picture, followed by smaller ones for surfaces far away. Each side is half the last one's.
  struct Level {
    Level(int across, int down);
    [[nodiscard]] const std::uint32_t* at(int x, int y) const {
      return pixels.data() + static_cast<std::ptrdiff_t>(y) * (width + 1) + x;
    }
    void addRow(const std::uint32_t* row);  // from the top on

    int width;
    int height;
    // The last of each row comes twice, and so does the last row: every pixel has neighbours to mix it with.
    std::vector<std::uint32_t> pixels;
  };
  const std::vector<Level>& levels();
  // Makes a little of what they still lack. Whether all is there.
  bool levelMore();

 private:
  struct Undrawn {
    Ref<Sprite> object;
    Rect part;
    double scale = 1;
    int width = 0;
    int height = 0;
    int rows = 0;  // of the image that are drawn
  };

  void finish();

  Ref<Image> _image;  // until it is on the graphics card or in levels
  std::optional<Undrawn> _undrawn;
  unsigned _texture = 0;
  std::vector<Level> _levels;
};

}  // namespace om
