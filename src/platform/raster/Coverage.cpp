#include "platform/raster/Coverage.hpp"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace om {

namespace {

constexpr int BITS = 64;
constexpr int LEAST_PER_BIT = 4;  // as a power of two
// A tall shape is gone through in bands, whose numbers stay at hand in the processor.
constexpr int BAND = 1 << 15;

// The pixels of the box that the outline can reach; none if one of its points is nowhere.
Box reached(const Outline& outline, const Box& box) {
  double left = box.right;
  double top = box.bottom;
  double right = box.left;
  double bottom = box.top;
  for (const auto& part : outline.parts) {
    for (const Point point : part.points) {
      constexpr double FURTHEST = 1e15;
      if (!(std::abs(point.x) < FURTHEST && std::abs(point.y) < FURTHEST)) return {};
      left = std::min(left, point.x);
      top = std::min(top, point.y);
      right = std::max(right, point.x);
      bottom = std::max(bottom, point.y);
    }
  }
  const auto within = [](double value, int least, int most) {
    return static_cast<int>(std::clamp<double>(value, least, most));
  };
  return {within(std::floor(left), box.left, box.right), within(std::floor(top), box.top, box.bottom),
          within(std::ceil(right), box.left, box.right), within(std::ceil(bottom), box.top, box.bottom)};
}

// Cut off. The sum has the steps as its last bits: many pixels are turned at once, which a plain conversion is not.
std::uint8_t toByte(float cover) {
  constexpr float BITS_BEGIN = 3 << 22U;
  return static_cast<std::uint8_t>(
      __builtin_bit_cast(std::uint32_t, std::min(std::abs(cover), 1.0F) * 255.99F - 0.5F + BITS_BEGIN));
}

}  // namespace

void Coverage::find(const Outline& outline, const Box& box, const Take& take) {
  const Box all = reached(outline, box);
  if (all.empty()) return;
  const int rows = std::max(1, BAND / all.width());
  for (int top = all.top; top < all.bottom; top += rows) {
    Coverage band({all.left, top, all.right, std::min(top + rows, all.bottom)});
    for (const auto& part : outline.parts) {
      Point from = part.points.back();
      for (const Point to : part.points) band.add(std::exchange(from, to), to);
    }
    band.tell(take);
  }
}

// A line may end at the very edge, and then changes what comes after it.
Coverage::Coverage(const Box& box)
    : _box(box),
      _perBit(LEAST_PER_BIT),
      _changes(box.width() + 2, box.height()),
      _changed(static_cast<std::size_t>(box.height())) {
  while (_changes.width >> _perBit >= BITS) ++_perBit;
}

void Coverage::add(Point from, Point to) {
  from = from - Point{static_cast<double>(_box.left), static_cast<double>(_box.top)};
  to = to - Point{static_cast<double>(_box.left), static_cast<double>(_box.top)};
  const float turn = from.y < to.y ? 1 : -1;
  if (turn < 0) std::swap(from, to);
  const double width = _box.width();
  const double height = _box.height();
  if (!(from.y < to.y && from.y < height && to.y > 0)) return;
  const double slope = (to.x - from.x) / (to.y - from.y);
  if (!std::isfinite(slope)) return;
  const auto cut = [&](double y) { return Point{from.x + (y - from.y) * slope, y}; };
  const Point begin = from.y < 0 ? cut(0) : from;
  const Point end = to.y > height ? cut(height) : to;
  // Beside the box a line counts as if it ran down the edge.
  double y = begin.y;
  const auto addTo = [&](double next, double x0, double x1) {
    if (next <= y) return;
    addWithin({std::clamp(x0, 0.0, width), y}, {std::clamp(x1, 0.0, width), next}, turn);
    y = next;
  };
  double x = begin.x;
  const auto [first, second] = slope > 0 ? std::pair(0.0, width) : std::pair(width, 0.0);
  for (const double edge : {first, second}) {
    if ((begin.x < edge) == (end.x < edge)) continue;
    addTo(std::clamp(from.y + (edge - from.x) / slope, y, end.y), x, edge);
    x = edge;
  }
  addTo(end.y, x, end.x);
}

void Coverage::addWithin(Point from, Point to, float turn) {
  const int last = std::min(static_cast<int>(std::ceil(to.y)), _box.height());
  const auto topIn = [&](int row) { return std::max<double>(row, from.y); };
  const auto bottomIn = [&](int row) { return std::min<double>(row + 1, to.y); };
  if (from.x == to.x) {
    // As most lines are, and in each row the same happens.
    const int column = static_cast<int>(from.x);
    const auto beside = static_cast<float>(from.x - column);
    const std::uint64_t bits = bitOf(column) | bitOf(column + 1);
    for (int row = static_cast<int>(from.y); row < last; ++row) {
      const float height = turn * static_cast<float>(bottomIn(row) - topIn(row));
      float* const changes = _changes.row(row) + column;
      changes[0] += height - height * beside;
      changes[1] += height * beside;
      _changed[row] |= bits;
    }
    return;
  }
  const double slope = (to.x - from.x) / (to.y - from.y);
  const double least = std::min(from.x, to.x);
  const double most = std::max(from.x, to.x);
  double x = from.x;
  for (int row = static_cast<int>(from.y); row < last; ++row) {
    const double top = topIn(row);
    const double bottom = bottomIn(row);
    const double next = std::clamp(from.x + (bottom - from.y) * slope, least, most);
    addRow(row, std::min(x, next), std::max(x, next), turn * static_cast<float>(bottom - top));
    x = next;
  }
}

// A piece of a line within one row: the pixels to its right are covered by the height it passes through, those that it
// crosses by the area beside it.
void Coverage::addRow(int row, double from, double to, float height) {
  const int first = static_cast<int>(from);
  const int last = std::max(static_cast<int>(std::ceil(to)), first + 1);
  float* const changes = _changes.row(row);
  for (int bit = first >> _perBit; bit <= last >> _perBit; ++bit) _changed[row] |= std::uint64_t{1} << bit;
  if (last == first + 1) {
    const float before = height * static_cast<float>((from + to) / 2 - first);
    changes[first] += height - before;
    changes[last] += before;
    return;
  }
  const auto step = static_cast<float>(1 / (to - from));
  const auto area = [&](double x) {  // of the triangle up to there
    const auto way = static_cast<float>(x - from);
    return way * way * step / 2;
  };
  float covered = 0;  // up to the present pixel
  float before = 0;
  for (int pixel = first; pixel < last; ++pixel) {
    const float sum = pixel + 1 < last ? area(pixel + 1) : static_cast<float>(last - (from + to) / 2);
    const float cover = sum - covered;
    changes[pixel] += height * (cover - before);
    covered = sum;
    before = cover;
  }
  changes[last] += height * (1 - before);
}

void Coverage::tell(const Take& take) {
  const int width = _box.width();
  std::vector<float> sums(width);
  std::vector<std::uint8_t> covers(width);
  for (int row = 0; row < _box.height(); ++row) {
    const float* const changes = _changes.row(row);
    float cover = 0;
    for (int x = 0; x < width;) {
      const std::uint64_t ahead = _changed[row] >> (x >> _perBit);
      const int same = (ahead == 0 ? BITS : std::countr_zero(ahead)) << _perBit;
      if (same > 0) {
        const int count = std::min(same, width - x);
        if (const std::uint8_t all = toByte(cover); all > 0) take({x + _box.left, row + _box.top, count, all});
        x += count;
        continue;
      }
      const int count = std::min(std::countr_one(ahead) << _perBit, width - x);
      for (int pixel = 0; pixel < count; ++pixel) sums[pixel] = cover += changes[x + pixel];
      std::transform(sums.begin(), sums.begin() + count, covers.begin(), toByte);
      take({x + _box.left, row + _box.top, count, 0, covers.data()});
      x += count;
    }
  }
}

}  // namespace om
