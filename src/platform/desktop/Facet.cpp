/*
 * Paints triangles into rows of 32-bit pixels on the processor, four pixels at a time and with a
 * depth for each. The constructor turns three corners into sides, which tell where a row begins
 * and ends, and into planes, which give depth, tone and picture place at a pixel. From then on
 * paint goes through the rows, paintRow finds the covered columns and chooses how to colour them,
 * and Stretch compares depths and writes. Except for depth and a plain tone, values are kept
 * divided by w, so they have to be multiplied by the distance before use.
 */
#include "platform/desktop/Facet.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace om {

namespace {

// Four pixels beside each other, or the four parts of one.
constexpr int STEP = 4;
using Integers = std::int32_t __attribute__((vector_size(16)));

FourNumbers least(FourNumbers one, FourNumbers other) { return one < other ? one : other; }
FourNumbers most(FourNumbers one, FourNumbers other) { return one > other ? one : other; }
// Whether all are 0.
template <class Four>
bool none(const Four& four) {
  // A bit set in one of the four shows in one of the two halves, so a single comparison is enough.
  const auto halves = readAs<std::array<std::uint64_t, 2>>(four);
  return (halves[0] | halves[1]) == 0;
}
Integers whole(FourNumbers numbers) { return __builtin_convertvector(numbers, Integers); }

// The first row or column whose middle lies there or further on.
int firstFrom(double place) {
  constexpr double FAR = 1e6;
  // The limits keep the cast within an int when a side is nearly level or a corner lies far
  // outside. The cast cuts towards 0, so only a positive remainder needs the step up: 2.5 gives 2,
  // 2.6 gives 3.
  const double middle = std::clamp(place, -FAR, FAR) - 0.5;
  const int number = static_cast<int>(middle);
  return number < middle ? number + 1 : number;
}

// `part` of 256 on the way from one to the other.
[[gnu::always_inline]] inline FourPixels mix(FourPixels one, FourPixels other, FourPixels part) {
  using Parts = std::uint16_t __attribute__((vector_size(16)));
  constexpr std::uint32_t EVERY_OTHER = 0x00FF00FFU;
  // The weight goes into both 16-bit halves of a pixel, so that two of its parts are mixed in one
  // multiplication.
  const auto more = readAs<Parts>(part | part << 16);
  const auto half = [&](FourPixels from, FourPixels to) {
    // Weights add up to 256 and 128 rounds, so the largest sum is 255 * 256 + 128 = 65408, which
    // still fits 16 bits.
    return readAs<FourPixels>(
        (readAs<Parts>(from & EVERY_OTHER) * (256 - more) + readAs<Parts>(to & EVERY_OTHER) * more + 128) >> 8);
  };
  // The other two parts are moved down by 8 to be mixed in the same way, then moved back between
  // the first two.
  return half(one, other) | half(one >> 8, other >> 8) << 8;
}

// Of a picture, at places from 0 to 1.
[[gnu::always_inline]] inline FourPixels pixelsOf(const Texture::Level& level, FourNumbers right, FourNumbers down) {
  using Pairs = std::uint64_t __attribute__((vector_size(16)));
  constexpr float PARTS_OF_A_PIXEL = 256;
  const auto place = [](FourNumbers at, int side) {
    const auto pixels = static_cast<float>(side);
    // Counts in 256ths of a pixel from the middle of the first one. With a side of 4, 0.5 becomes
    // 1.5 and then 384: pixel 1, and 128 of 256 towards the next. Places outside are held at the
    // border pixels.
    return whole(least(most(at * pixels - 0.5F, FourNumbers{}), FourNumbers{} + (pixels - 1)) * PARTS_OF_A_PIXEL);
  };
  const Integers x = place(right, level.width);
  const Integers y = place(down, level.height);
  const auto at = [&](int i) { return level.at(x[i] >> 8, y[i] >> 8); };
  const std::array<const std::uint32_t*, STEP> pixels = {at(0), at(1), at(2), at(3)};
  // Each with the next one.
  const auto pairsIn = [&](std::ptrdiff_t below) {
    const auto pair = [&](int i) {
      std::uint64_t two = 0;
      // Takes a pixel and its right neighbour at once. In the last column and row the neighbours
      // are read too, with a weight of 0, so a level needs one column and one row more in memory
      // than its size says.
      std::memcpy(&two, pixels[i] + below, sizeof two);
      return two;
    };
    return std::array{readAs<FourPixels>(Pairs{pair(0), pair(1)}), readAs<FourPixels>(Pairs{pair(2), pair(3)})};
  };
  const auto above = pairsIn(0);
  const auto below = pairsIn(level.width + 1);
  const auto lower = readAs<FourPixels>(y & 255);
  // Each half holds two pixels with their neighbours, so each downward weight is used twice.
  const FourPixels one = mix(above[0], below[0], __builtin_shufflevector(lower, lower, 0, 0, 1, 1));
  const FourPixels other = mix(above[1], below[1], __builtin_shufflevector(lower, lower, 2, 2, 3, 3));
  // Even positions hold the left pixels and odd ones their right neighbours, which leaves the mix
  // across for last.
  return mix(__builtin_shufflevector(one, other, 0, 2, 4, 6), __builtin_shufflevector(one, other, 1, 3, 5, 7),
             readAs<FourPixels>(x & 255));
}

[[gnu::always_inline]] inline FourPixels lit(FourPixels own, FourNumbers red, FourNumbers green, FourNumbers blue,
                                             float alpha) {
  const auto part = [&](int shift, FourNumbers tone) {
    const FourNumbers light = __builtin_convertvector(readAs<Integers>(own >> shift & 255U), FourNumbers) * tone;
    // Tones above 1 brighten, but no further than 255. The half makes the cut to whole numbers
    // round.
    return readAs<FourPixels>(whole(least(light, FourNumbers{} + 255) + 0.5F)) << shift;
  };
  const FourPixels cover = alpha == 1 ? own & 0xFF000000U : part(24, FourNumbers{} + alpha);
  return cover | part(16, red) | part(8, green) | part(0, blue);
}

// The tones come out multiplied by alpha, as the cover does: a tone of 1 at an alpha of 0.5 gives
// 128 in both.
[[gnu::always_inline]] inline FourPixels plainColours(FourNumbers red, FourNumbers green, FourNumbers blue,
                                                      float alpha) {
  const float strength = alpha * 255;
  const auto part = [strength](FourNumbers tone) {
    return readAs<FourPixels>(whole(least(tone * strength, FourNumbers{} + 255) + 0.5F));
  };
  return part(FourNumbers{} + 1) << 24 | part(red) << 16 | part(green) << 8 | part(blue);
}

// What changes evenly along a row: `way` leads from where that is first painted to four pixels.
struct Line {
  [[nodiscard]] FourNumbers at(FourNumbers way) const { return start + step * way; }
  FourNumbers start;
  FourNumbers step;
};

// What a triangle may cover of a row.
class Stretch {
 public:
  Stretch(const Rows& rows, int row, int begin, int end, const Line& depth)
      : _depths(rows.depthsOf(row) + begin),
        _pixels(rows.picture->row(row) + begin),
        _count(end - begin),
        _room(rows.right - begin),
        _depth(depth) {}

  // Goes on to what is seen of it: most stretches are hidden. False when nothing is.
  bool begin() {
    while (_at < _count && none(seen())) next();
    // `_at` stays at the first four pixels with something to show, and paint goes on from there.
    return _at < _count;
  }

  // colours: of four pixels.
  template <class Colours>
  void paint(bool clear, Colours colours) {
    for (; _at < _count; next()) {
      const Integers shown = seen();
      if (none(shown)) continue;
      FourPixels before = {};
      readPixels(before, _pixels + _at, _room - _at);
      FourPixels now = colours(_way);
      // What is clear is mixed with what is there and leaves the depths alone, so it hides nothing
      // that is painted later. What is solid replaces both.
      if (clear) {
        now = over(now, before);
      } else {
        const FourNumbers nearest = shown ? _depth.at(_way) : last();
        // All four are written, those not shown with their old depth. That may reach past the end
        // of the row, which is why the depths need a few more at their end.
        std::memcpy(_depths + _at, &nearest, sizeof nearest);
      }
      writePixels(_pixels + _at, shown ? now : before, _room - _at);
    }
  }

 private:
  void next() {
    _at += STEP;
    _way += STEP;
  }
  [[nodiscard]] FourNumbers last() const {
    FourNumbers depths;
    // Copied because a stretch may begin at an address that is not a multiple of 16.
    std::memcpy(&depths, _depths + _at, sizeof depths);
    return depths;
  }
  [[nodiscard]] Integers seen() const {
    // At equal depth, what was painted first stays. The second condition drops places past the
    // end: of 6 pixels, the second step shows only ways 4 and 5.
    return (_depth.at(_way) < last()) & (_way < FourNumbers{} + static_cast<float>(_count));
  }

  float* _depths;
  std::uint32_t* _pixels;
  int _count;
  int _room;  // up to the end of the row
  Line _depth;
  int _at = 0;
  FourNumbers _way = {0, 1, 2, 3};
};

}  // namespace

// Looks at the side at the middle of the row. Two triangles that share both corners of a side get
// the same pixel from it, so there is neither a gap nor an overlap between them.
int Facet::Side::firstPixel(int row) const { return firstFrom(x + (row + 0.5 - y) * slope); }

Facet::Facet(const std::array<const Corner*, 3>& corners, const Finish& finish, glm::vec2 size) {
  struct End {
    double x;
    double y;
    double near;
    const Corner* corner;
  };
  std::array<End, 3> points = {};
  std::transform(corners.begin(), corners.end(), points.begin(), [&](const Corner* corner) {
    // Needs a w above 0. Unlike w itself, 1 / w changes evenly across the picture.
    const double near = 1.0 / corner->place.w;
    // From -1 to 1 into pixels, with y turned because rows count downwards: 0.5 across a width of
    // 800 is 600.
    return End{(corner->place.x * near + 1) / 2 * size.x, (1 - corner->place.y * near) / 2 * size.y, near, corner};
  });
  const End& a = points[0];
  const End& b = points[1];
  const End& c = points[2];
  const double area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  // The area is twice the triangle's, and positive when the corners run clockwise. Clear triangles
  // are painted from both sides, but 0 has to go, as the planes divide by it. Returning here
  // leaves top and bottom at 0, which makes the facet empty.
  if (!(finish.clear ? area != 0 : area > 0)) return;

  const auto plane = [&](auto value) {
    const double first = value(a);
    const double second = value(b) - first;
    const double third = value(c) - first;
    const double across = (second * (c.y - a.y) - third * (b.y - a.y)) / area;
    const double down = (third * (b.x - a.x) - second * (c.x - a.x)) / area;
    // Start is the value at the middle of pixel 0, 0, so that planes can be asked with whole
    // columns and rows. For x itself that is 0.5, with 1 across and 0 down.
    return Plane{static_cast<float>(first + across * (0.5 - a.x) + down * (0.5 - a.y)), static_cast<float>(across),
                 static_cast<float>(down)};
  };
  _values[Depth] = plane([](const End& at) { return (at.corner->place.z * at.near + 1) / 2; });
  _values[Nearness] = plane([](const End& at) { return at.near; });
  for (int i = 0; i < 3; ++i) _values.at(Red + i) = plane([i](const End& at) { return at.corner->tone[i] * at.near; });
  for (int i = 0; i < 2 && finish.picture; ++i) {
    _values.at(Across + i) = plane([i](const End& at) { return at.corner->picture[i] * at.near; });
  }
  _plain = corners[0]->tone == corners[1]->tone && corners[0]->tone == corners[2]->tone;
  if (_plain) {
    // Kept as the tone itself, not over the distance, so paintRow can use the start alone.
    for (int i = 0; i < 3; ++i) _values.at(Red + i) = {corners[0]->tone[i], 0, 0};
  }
  if (finish.clear) {
    // Pictures and shadows lie close above what they lie on. It is as little as on the graphics card, or they would be
    // seen through what stands far away before them.
    constexpr float CLOSE = 8.0F / (1 << 24);
    // Smaller is nearer. The steeper the depth runs from pixel to pixel, the more is taken off.
    _values[Depth].start -= CLOSE + std::max(std::abs(_values[Depth].across), std::abs(_values[Depth].down));
  }

  const auto [left, right] = std::minmax({a.x, b.x, c.x});
  // Nothing to paint when no middle of a column lies between: from 3.6 to 4.4 both ends give 4.
  // The rows stay unset, so the facet is empty.
  if (right < 0 || firstFrom(left) >= std::min(firstFrom(right), static_cast<int>(size.x))) return;

  std::sort(points.begin(), points.end(),
            [](const End& one, const End& other) { return std::pair(one.y, one.x) < std::pair(other.y, other.x); });
  const auto side = [](const End& from, const End& to) {
    // A level short side divides by 0, but no row falls to it: its two ends give the same first
    // row. The long side cannot be level, since the area would be 0.
    return Side{from.x, from.y, (to.x - from.x) / (to.y - from.y)};
  };
  _longSide = side(points[0], points[2]);
  _shortSides = {side(points[0], points[1]), side(points[1], points[2])};
  // Compares the slopes of the first short side and the long one, multiplied out so that a level
  // side does no harm. True when the middle corner lies to the right of the long side.
  _longIsLeft = (points[1].x - points[0].x) * (points[2].y - points[0].y) >
                (points[2].x - points[0].x) * (points[1].y - points[0].y);
  _top = firstFrom(points[0].y);
  _bend = firstFrom(points[1].y);
  _bottom = firstFrom(points[2].y);
}

void Facet::paint(const Rows& rows, const Finish& finish) const {
  const int bottom = std::min(_bottom, rows.bottom);
  for (int row = std::max(_top, rows.top); row < bottom; ++row) paintRow(rows, row, finish);
}

void Facet::paintRow(const Rows& rows, int row, const Finish& finish) const {
  const int longEnd = _longSide.firstPixel(row);
  const int shortEnd = _shortSides[row < _bend ? 0 : 1].firstPixel(row);
  const int end = std::min(_longIsLeft ? shortEnd : longEnd, rows.right);
  // Kept without the cut at `rows.left`, as the choice of a level below must not depend on where
  // the painted part begins.
  const int start = _longIsLeft ? longEnd : shortEnd;
  const int begin = std::max(start, rows.left);
  if (begin >= end) return;

  const auto line = [&](Value value) {
    const Plane& plane = _values[value];
    // Counts from `begin`, as the ways in Stretch do.
    return Line{FourNumbers{} + plane.at(begin, row), FourNumbers{} + plane.across};
  };
  Stretch stretch(rows, row, begin, end, line(Depth));
  // Hidden rows end here, before the other values are worked out.
  if (!stretch.begin()) return;

  const Line nearness = line(Nearness);
  const Line red = line(Red);
  const Line green = line(Green);
  const Line blue = line(Blue);
  const float alpha = finish.alpha;
  if (!finish.picture) {
    if (_plain) {
      const FourPixels colour = plainColours(red.start, green.start, blue.start, alpha);
      return stretch.paint(finish.clear, [colour](FourNumbers) { return colour; });
    }
    return stretch.paint(finish.clear, [=](FourNumbers way) {
      const FourNumbers distance = 1 / nearness.at(way);
      // Beyond the triangle's edge, where some of the four may lie, a tone can fall below 0.
      const auto tone = [&](const Line& part) { return most(part.at(way) * distance, FourNumbers{}); };
      return plainColours(tone(red), tone(green), tone(blue), alpha);
    });
  }

  // How far away a picture is changes slowly. It is looked up at the same places whatever part of the row is painted.
  constexpr int LONG = 32;
  const Line across = line(Across);
  const Line down = line(Down);
  const Texture::Level* level = nullptr;
  int last = -1;
  const auto paint = [&](auto tone) {
    stretch.paint(finish.clear, [&](FourNumbers way) {
      const int part = (begin + static_cast<int>(way[0])) / LONG;
      // Parts are counted from column 0 of the picture: a row painted from column 70 on takes the
      // level at 64, or at its own start if that is further right.
      if (std::exchange(last, part) != part) level = &levelAt(std::max(part * LONG, start), row, *finish.picture);
      const FourNumbers distance = 1 / nearness.at(way);
      const FourPixels own = pixelsOf(*level, across.at(way) * distance, down.at(way) * distance);
      if (none(own)) return own;  // as much of the path is
      return lit(own, tone(red, way, distance), tone(green, way, distance), tone(blue, way, distance), alpha);
    });
  };
  if (_plain) {
    // The tones carry alpha because pixels hold their colours already multiplied by their cover.
    paint([alpha](const Line& value, FourNumbers, FourNumbers) { return value.start * alpha; });
  } else {
    paint([alpha](const Line& value, FourNumbers way, FourNumbers distance) {
      return most(value.at(way) * distance, FourNumbers{}) * alpha;
    });
  }
}

// The level whose pixels are closest to the picture's in size.
const Texture::Level& Facet::levelAt(int x, int row, const std::vector<Texture::Level>& levels) const {
  const float distance = 1 / _values[Nearness].at(x, row);
  float longest = 0;
  for (const Value value : {Across, Down}) {
    const Plane& plane = _values.at(value);
    const float place = plane.at(x, row) * distance;
    // The slope of a quotient: how far the place in the picture moves for one pixel, as both the
    // value and the nearness change.
    const float across = (plane.across - place * _values[Nearness].across) * distance;
    const float down = (plane.down - place * _values[Nearness].down) * distance;
    const auto side = static_cast<float>(value == Across ? levels.front().width : levels.front().height);
    longest = std::max({longest, std::abs(across) * side, std::abs(down) * side});
  }
  constexpr float HALFWAY = 1.41421356F;
  // Rounds to the nearest power of two by ratio: 2.5 picture pixels to one give level 1, 3 give
  // level 2. Beyond the smallest level, the last one is used, so there has to be at least one.
  const int level = longest > 1 ? std::ilogb(longest * HALFWAY) : 0;
  return levels[std::min(static_cast<std::size_t>(level), levels.size() - 1)];
}

}  // namespace om
