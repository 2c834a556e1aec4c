#pragma once

#include <array>

#include "platform/drawing/Path.hpp"

namespace om {

// Stretches a drawing so that only its middle grows or shrinks, while corners and borders keep their width. What is
// mapped has the size of the scaled drawing already.
class NineSlice {
 public:
  // whole and middle in the drawing's own space; the scales are not negative.
  NineSlice(const Rect& whole, const Rect& middle, double scaleX, double scaleY);

  [[nodiscard]] Point map(Point point) const { return {_across.map(point.x), _down.map(point.y)}; }
  [[nodiscard]] Path map(const Path& path) const;

  struct Cell {
    Rect from;
    Rect to;
  };
  [[nodiscard]] std::array<Cell, 9> cells() const;

 private:
  struct Axis {
    std::array<double, 4> from;
    std::array<double, 4> to{};
    Axis(double start, double middleStart, double middleEnd, double end, double scale);
    [[nodiscard]] double map(double at) const;
  };
  Axis _across;
  Axis _down;
};

}  // namespace om
