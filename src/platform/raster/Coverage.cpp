#include "platform/raster/Coverage.hpp"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace om {

namespace {

constexpr int BITS = 64;
constexpr int LEAST_PER_BIT = 2;  // as a power of two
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

template <class Take>
void forEachLine(const Outline& outline, const Take& take) {
  for (const auto& part : outline.parts) {
    Point from = part.points.back();
    for (const Point to : part.points) take(std::exchange(from, to), to);
  }
}

// The rows of the box that differ from the one above, and where it ends. All others are crossed only by lines that go
// straight down, and so was the one above.
std::vector<int> differentRows(const Outline& outline, const Box& box) {
  std::vector<char> differ(box.height());
  const auto add = [&](double top, double bottom) {
    const auto at = [&](double y) {
      return differ.begin() + static_cast<int>(std::clamp<double>(y - box.top, 0, box.height()));
    };
    std::fill(at(top), at(bottom + 2), 1);
  };
  add(box.top, box.top);
  forEachLine(outline, [&](Point from, Point to) {
    const auto [top, bottom] = std::minmax(from.y, to.y);
    add(top, from.x == to.x ? top : bottom);
    add(bottom, bottom);
  });
  std::vector<int> rows;
  for (int row = 0; row < box.height(); ++row) {
    if (differ[row] != 0) rows.push_back(row);
  }
  rows.push_back(box.height());
  return rows;
}

}  // namespace

void Coverage::find(const Outline& outline, const Box& box, const Take& take) {
  const Box all = reached(outline, box);
  if (all.empty()) return;
  const int rows = std::max(1, BAND / all.width());
  for (int top = all.top; top < all.bottom; top += rows) {
    Coverage(outline, {all.left, top, all.right, std::min(top + rows, all.bottom)}).tell(take);
  }
}

// A line may end at the very edge, and then changes what comes after it.
Coverage::Coverage(const Outline& outline, const Box& box)
    : _box(box),
      _tops(differentRows(outline, box)),
      _perBit(LEAST_PER_BIT),
      _changes(box.width() + 2, static_cast<int>(_tops.size()) - 1),
      _changed(_tops.size()) {
  while (_changes.width >> _perBit >= BITS) ++_perBit;
  for (int group = 0; group < _changes.height; ++group) {
    _groups.insert(_groups.end(), _tops[group + 1] - _tops[group], group);
  }
  forEachLine(outline, [this](Point from, Point to) { add(from, to); });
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
  const int first = _groups[static_cast<int>(from.y)];
  // Of a group, the first row stands for all.
  const auto topIn = [&](int group) { return std::max<double>(_tops[group], from.y); };
  const auto bottomIn = [&](int group) { return std::min<double>(_tops[group] + 1, to.y); };
  if (from.x == to.x) {
    // As most lines are, and in each row the same happens.
    const int column = static_cast<int>(from.x);
    const auto beside = static_cast<float>(from.x - column);
    const std::uint64_t bits = bitOf(column) | bitOf(column + 1);
    for (int group = first; _tops[group] < to.y; ++group) {
      const float height = turn * static_cast<float>(bottomIn(group) - topIn(group));
      float* const changes = _changes.row(group) + column;
      changes[0] += height - height * beside;
      changes[1] += height * beside;
      _changed[group] |= bits;
    }
    return;
  }
  const double slope = (to.x - from.x) / (to.y - from.y);
  const double least = std::min(from.x, to.x);
  const double most = std::max(from.x, to.x);
  double x = from.x;
  for (int group = first; _tops[group] < to.y; ++group) {
    const double top = topIn(group);
    const double bottom = bottomIn(group);
    const double next = std::clamp(from.x + (bottom - from.y) * slope, least, most);
    addRow(group, std::min(x, next), std::max(x, next), turn * static_cast<float>(bottom - top));
    x = next;
  }
}

// A piece of a line within one row: the pixels to its right are covered by the height it passes through, those that it
// crosses by the area beside it.
void Coverage::addRow(int group, double from, double to, float height) {
  const int first = static_cast<int>(from);
  const int last = std::max(static_cast<int>(std::ceil(to)), first + 1);
  float* const changes = _changes.row(group);
  for (int bit = first >> _perBit; bit <= last >> _perBit; ++bit) _changed[group] |= std::uint64_t{1} << bit;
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
  for (int group = 0; group < _changes.height; ++group) {
    const int top = _box.top + _tops[group];
    const int bottom = _box.top + _tops[group + 1];
    const float* const changes = _changes.row(group);
    float cover = 0;
    for (int x = 0; x < width;) {
      const std::uint64_t ahead = _changed[group] >> (x >> _perBit);
      const int same = (ahead == 0 ? BITS : std::countr_zero(ahead)) << _perBit;
      if (same > 0) {
        const int count = std::min(same, width - x);
        if (const std::uint8_t all = toByte(cover); all > 0) take({x + _box.left, top, bottom, count, all});
        x += count;
        continue;
      }
      const int count = std::min(std::countr_one(ahead) << _perBit, width - x);
      for (int pixel = 0; pixel < count; ++pixel) sums[pixel] = cover += changes[x + pixel];
      std::transform(sums.begin(), sums.begin() + count, covers.begin(), toByte);
      take({x + _box.left, top, bottom, count, 0, covers.data()});
      x += count;
    }
  }
}

}  // namespace om
