#pragma once

#include <array>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <vector>

#include "platform/desktop/Pixels.hpp"
#include "platform/scene/Texture.hpp"

namespace om {

// How a surface is painted.
struct Finish {
  const std::vector<Texture::Level>* picture = nullptr;
  float alpha = 1;
  bool clear = false;  // what lies behind is seen through it
};

// Some rows of a picture, and what is nearest in them so far.
struct Rows {
  const Pixels* picture;
  std::vector<float>* depths;  // row by row from `left` on, and a few more
  int left;
  int right;
  int top;
  int bottom;

  [[nodiscard]] float* depthsOf(int row) const {
    return depths->data() + static_cast<std::ptrdiff_t>(row - top) * (right - left) - left;
  }
};

// A triangle as it lies in a picture.
class Facet {
 public:
  struct Corner {
    glm::vec4 place;  // in what is in sight: -1 to 1 times w
    glm::vec3 tone;
    glm::vec2 picture;
  };
  // Corners clockwise as they are seen. Nothing is drawn of a triangle between the pixels, or of a solid one's far
  // side.
  Facet(const std::array<const Corner*, 3>& corners, const Finish& finish, glm::vec2 size);

  [[nodiscard]] bool empty() const { return _top >= _bottom; }
  void paint(const Rows& rows, const Finish& finish) const;

 private:
  // Something that changes evenly across the picture.
  struct Plane {
    float start = 0;
    float across = 0;
    float down = 0;
    [[nodiscard]] float at(int x, int y) const {
      return start + across * static_cast<float>(x) + down * static_cast<float>(y);
    }
  };
  struct Side {
    double x = 0;
    double y = 0;
    double slope = 0;
    [[nodiscard]] int firstPixel(int row) const;
  };
  enum Value : std::size_t { Depth, Nearness, Red, Green, Blue, Across, Down, VALUES };

  void paintRow(const Rows& rows, int row, const Finish& finish) const;
  [[nodiscard]] const Texture::Level& levelAt(int x, int row, const std::vector<Texture::Level>& levels) const;

  int _top = 0;
  int _bottom = 0;
  int _bend = 0;  // the row in which the second of the short sides begins
  bool _longIsLeft = false;
  bool _plain = false;  // one colour
  Side _longSide;
  std::array<Side, 2> _shortSides;
  std::array<Plane, VALUES> _values;  // but for the first, over the distance
};

}  // namespace om
