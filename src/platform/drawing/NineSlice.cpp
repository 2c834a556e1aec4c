/*
 * Maps each axis on its own through four matching marks, which cut the drawing into three parts
 * across and three down.
 */
#include "platform/drawing/NineSlice.hpp"

namespace om {

// With marks 0, 10, 90, 100, scale 2 gives 0, 10, 190, 200; scale 0.1 leaves 10 for borders of 20,
// so keep is 0.5 and the marks become 0, 5, 5, 10.
NineSlice::Axis::Axis(double start, double middleStart, double middleEnd, double end, double scale)
    : from{start, std::clamp(middleStart, start, end), std::clamp(middleEnd, start, end), end} {
  const double length = (end - start) * scale;
  const double borders = end - start - (from[2] - from[1]);
  // Too small for its borders, the drawing shrinks as a whole.
  const double keep = borders > length ? length / borders : 1;
  to = {start * scale, start * scale + (from[1] - start) * keep, end * scale - (end - from[2]) * keep, end * scale};
}

// Beyond the ends points only shift. Between them the chosen part ends after at, so the divisor is
// above zero even beside an empty border.
double NineSlice::Axis::map(double at) const {
  if (at <= from[0]) return to[0] + at - from[0];
  if (at >= from[3]) return to[3] + at - from[3];
  const int part = at < from[1] ? 0 : (at < from[2] ? 1 : 2);
  return to[part] + (at - from[part]) * (to[part + 1] - to[part]) / (from[part + 1] - from[part]);
}

NineSlice::NineSlice(const Rect& whole, const Rect& middle, double scaleX, double scaleY)
    : _across(whole.left(), middle.left(), middle.right(), whole.right(), scaleX),
      _down(whole.top(), middle.top(), middle.bottom(), whole.bottom(), scaleY) {}

Path NineSlice::map(const Path& path) const {
  return path.mapped([this](Point point) { return map(point); });
}

// Row by row from the top left; cells without width or height are included.
std::array<NineSlice::Cell, 9> NineSlice::cells() const {
  const auto cell = [](const std::array<double, 4>& x, const std::array<double, 4>& y, int column, int row) {
    return Rect{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
  };
  std::array<Cell, 9> cells{};
  for (int index = 0; index < 9; ++index) {
    const int column = index % 3;
    const int row = index / 3;
    cells[index] = {cell(_across.from, _down.from, column, row), cell(_across.to, _down.to, column, row)};
  }
  return cells;
}

}  // namespace om
