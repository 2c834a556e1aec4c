#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace om {

// Whole pixels, from left and top up to right and bottom.
struct Box {
  int left = 0;
  int top = 0;
  int right = 0;
  int bottom = 0;

  [[nodiscard]] int width() const { return right - left; }
  [[nodiscard]] int height() const { return bottom - top; }
  [[nodiscard]] bool empty() const { return right <= left || bottom <= top; }
  // 0 x 0 when there is none.
  [[nodiscard]] Box common(const Box& other) const {
    const Box both{std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                   std::min(bottom, other.bottom)};
    return both.empty() ? Box{} : both;
  }
};

// Row by row, one value a pixel.
template <class Value>
struct Plane {
  Plane(int columns, int rows)
      : width(columns), height(rows), values(static_cast<std::size_t>(columns) * static_cast<std::size_t>(rows)) {}

  [[nodiscard]] Value* row(int y) { return values.data() + static_cast<std::ptrdiff_t>(y) * width; }
  [[nodiscard]] const Value* row(int y) const { return values.data() + static_cast<std::ptrdiff_t>(y) * width; }

  int width;
  int height;
  std::vector<Value> values;
};

// 0xAARRGGBB, the colours multiplied by the alpha.
using Raster = Plane<std::uint32_t>;

}  // namespace om
