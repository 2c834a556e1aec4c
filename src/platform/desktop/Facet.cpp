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
Integers whole(FourNumbers numbers) { return __builtin_convertvector(numbers, Integers); }

// The first row or column whose middle lies there or further on.
int firstFrom(double place) {
  constexpr double FAR = 1e6;
  const double middle = std::clamp(place, -FAR, FAR) - 0.5;
  const int number = static_cast<int>(middle);
  return number < middle ? number + 1 : number;
}

// Between a pixel, the next one, and those below them; `right` and `down` in 256 parts of one.
std::uint32_t between(const std::uint32_t* pixel, std::ptrdiff_t perRow, unsigned right, unsigned down) {
  // Of one pixel: blue, green, red and alpha.
  using Parts = std::uint16_t __attribute__((vector_size(8)));
  using Bytes = std::uint8_t __attribute__((vector_size(4)));
  using TwoParts = std::uint16_t __attribute__((vector_size(16)));
  using TwoBytes = std::uint8_t __attribute__((vector_size(8)));
  std::uint64_t above;
  std::uint64_t below;
  std::memcpy(&above, pixel, sizeof above);
  std::memcpy(&below, pixel + perRow, sizeof below);
  // Most pictures are of few colours.
  if (above == below && above >> 32U == (above & 0xFFFFFFFFU)) return *pixel;
  const auto two = [](std::uint64_t pixels) { return __builtin_convertvector(readAs<TwoBytes>(pixels), TwoParts); };
  const auto mix = [](auto one, auto other, unsigned part) {
    return (one * static_cast<std::uint16_t>(256 - part) + other * static_cast<std::uint16_t>(part) + 128) >> 8;
  };
  const TwoParts both = mix(two(above), two(below), down);
  const Parts left = {both[0], both[1], both[2], both[3]};
  const Parts rest = {both[4], both[5], both[6], both[7]};
  return readAs<std::uint32_t>(__builtin_convertvector(mix(left, rest, right), Bytes));
}

// Of a picture, at places from 0 to 1.
FourPixels pixelsOf(const Texture::Level& level, FourNumbers right, FourNumbers down) {
  const auto place = [](FourNumbers at, int side) {
    constexpr float PARTS_OF_A_PIXEL = 256;
    const auto pixels = static_cast<float>(side);
    return whole(least(most(at * pixels - 0.5F, FourNumbers{}), FourNumbers{} + (pixels - 1)) * PARTS_OF_A_PIXEL);
  };
  const Integers x = place(right, level.width);
  const Integers y = place(down, level.height);
  FourPixels pixels = {};
  for (int i = 0; i < STEP; ++i) {
    pixels[i] = between(level.at(x[i] >> 8, y[i] >> 8), level.width + 1, x[i] & 255, y[i] & 255);
  }
  return pixels;
}

FourPixels lit(FourPixels own, FourNumbers red, FourNumbers green, FourNumbers blue, float alpha) {
  const auto part = [&](int shift, FourNumbers tone) {
    const FourNumbers light =
        __builtin_convertvector(readAs<Integers>(own >> shift & 255U), FourNumbers) * tone * alpha;
    return readAs<FourPixels>(whole(least(light, FourNumbers{} + 255) + 0.5F)) << shift;
  };
  return part(24, FourNumbers{} + 1) | part(16, red) | part(8, green) | part(0, blue);
}

FourPixels plainColours(FourNumbers red, FourNumbers green, FourNumbers blue, float alpha) {
  const float strength = alpha * 255;
  const auto part = [strength](FourNumbers tone) {
    return readAs<FourPixels>(whole(least(tone * strength, FourNumbers{} + strength) + 0.5F));
  };
  return static_cast<std::uint32_t>(strength + 0.5F) << 24U | part(red) << 16 | part(green) << 8 | part(blue);
}

}  // namespace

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
    const double near = 1.0 / corner->place.w;
    return End{(corner->place.x * near + 1) / 2 * size.x, (1 - corner->place.y * near) / 2 * size.y, near, corner};
  });
  const auto& [a, b, c] = points;
  const double area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  if (!(finish.clear ? area != 0 : area > 0)) return;

  const auto plane = [&](auto value) {
    const double first = value(a);
    const double second = value(b) - first;
    const double third = value(c) - first;
    const double across = (second * (c.y - a.y) - third * (b.y - a.y)) / area;
    const double down = (third * (b.x - a.x) - second * (c.x - a.x)) / area;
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
    for (int i = 0; i < 3; ++i) _values.at(Red + i) = {corners[0]->tone[i], 0, 0};
  }
  if (finish.clear) {
    // Pictures and shadows lie close above what they lie on.
    constexpr float CLOSE = 8.0F / 65536;
    _values[Depth].start -= CLOSE + std::max(std::abs(_values[Depth].across), std::abs(_values[Depth].down));
  }

  const auto [left, right] = std::minmax({a.x, b.x, c.x});
  if (right < 0 || firstFrom(left) >= std::min(firstFrom(right), static_cast<int>(size.x))) return;

  std::sort(points.begin(), points.end(),
            [](const End& one, const End& other) { return std::pair(one.y, one.x) < std::pair(other.y, other.x); });
  const auto side = [](const End& from, const End& to) {
    return Side{from.x, from.y, (to.x - from.x) / (to.y - from.y)};
  };
  _longSide = side(points[0], points[2]);
  _shortSides = {side(points[0], points[1]), side(points[1], points[2])};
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

// A row of it. What changes evenly is reckoned on from the row's first pixel; `way` leads from there to four others.
class Facet::Row {
 public:
  // start: where the triangle begins, x: where it is painted from.
  Row(const Facet& facet, const Finish& finish, int start, int x, int row)
      : _facet(&facet), _finish(&finish), _start(start), _x(x), _row(row), _depth(line(Depth)) {}

  [[nodiscard]] FourNumbers depthAt(FourNumbers way) const { return _depth.at(way); }

  [[nodiscard]] FourPixels coloursAt(FourNumbers way) {
    if (!std::exchange(_ready, true)) prepare();
    const FourNumbers distance = _facet->_plain && !_finish->picture ? FourNumbers{} + 1 : 1 / _nearness.at(way);
    const auto tone = [&](const Line& line) {
      return _facet->_plain ? line.start : most(line.at(way) * distance, FourNumbers{});
    };
    const FourNumbers red = tone(_tones[0]);
    const FourNumbers green = tone(_tones[1]);
    const FourNumbers blue = tone(_tones[2]);
    if (!_finish->picture) return plainColours(red, green, blue, _finish->alpha);
    const FourPixels own = pixelsOf(levelAt(way[0]), _across.at(way) * distance, _down.at(way) * distance);
    return lit(own, red, green, blue, _finish->alpha);
  }

 private:
  struct Line {
    [[nodiscard]] FourNumbers at(FourNumbers way) const { return start + step * way; }
    FourNumbers start;
    FourNumbers step;
  };
  [[nodiscard]] Line line(Value value) const {
    const Plane& plane = _facet->_values[value];
    return {FourNumbers{} + plane.at(_x, _row), FourNumbers{} + plane.across};
  }
  // Most rows are hidden.
  void prepare() {
    _nearness = line(Nearness);
    _tones = {line(Red), line(Green), line(Blue)};
    _across = line(Across);
    _down = line(Down);
  }
  // How far away a picture is changes slowly. It is looked up at the same places whatever part of the row is painted.
  const Texture::Level& levelAt(float way) {
    constexpr int LONG = 32;
    const int stretch = (_x + static_cast<int>(way)) / LONG;
    if (std::exchange(_stretch, stretch) != stretch) {
      _level = &_facet->levelAt(std::max(stretch * LONG, _start), _row, *_finish->picture);
    }
    return *_level;
  }

  const Facet* _facet;
  const Finish* _finish;
  int _start;
  int _x;
  int _row;
  Line _depth;
  bool _ready = false;
  Line _nearness;
  std::array<Line, 3> _tones;
  Line _across;
  Line _down;
  const Texture::Level* _level = nullptr;
  int _stretch = -1;
};

void Facet::paintRow(const Rows& rows, int row, const Finish& finish) const {
  const int longEnd = _longSide.firstPixel(row);
  const int shortEnd = _shortSides[row < _bend ? 0 : 1].firstPixel(row);
  const int end = std::min(_longIsLeft ? shortEnd : longEnd, rows.right);
  const int start = _longIsLeft ? longEnd : shortEnd;
  const int begin = std::max(start, rows.left);
  if (begin >= end) return;

  float* const depths = rows.depthsOf(row);
  std::uint32_t* const pixels = rows.picture->row(row);
  Row values(*this, finish, start, begin, row);
  const FourNumbers length = FourNumbers{} + static_cast<float>(end - begin);
  FourNumbers way = {0, 1, 2, 3};
  for (int x = begin; x < end; x += STEP, way += STEP) {
    const FourNumbers depth = values.depthAt(way);
    FourNumbers last;
    std::memcpy(&last, depths + x, sizeof last);
    const Integers seen = (depth < last) & (way < length);
    const auto halves = readAs<std::array<std::uint64_t, 2>>(seen);
    if ((halves[0] | halves[1]) == 0) continue;

    FourPixels colours = values.coloursAt(way);
    FourPixels before = {};
    readPixels(before, pixels + x, rows.right - x);
    if (finish.clear) {
      colours = over(colours, before);
    } else {
      const FourNumbers nearest = seen ? depth : last;
      std::memcpy(depths + x, &nearest, sizeof nearest);
    }
    writePixels(pixels + x, seen ? colours : before, rows.right - x);
  }
}

// The level whose pixels are closest to the picture's in size.
const Texture::Level& Facet::levelAt(int x, int row, const std::vector<Texture::Level>& levels) const {
  const float distance = 1 / _values[Nearness].at(x, row);
  float longest = 0;
  for (const Value value : {Across, Down}) {
    const Plane& plane = _values.at(value);
    const float place = plane.at(x, row) * distance;
    const float across = (plane.across - place * _values[Nearness].across) * distance;
    const float down = (plane.down - place * _values[Nearness].down) * distance;
    const auto side = static_cast<float>(value == Across ? levels.front().width : levels.front().height);
    longest = std::max({longest, std::abs(across) * side, std::abs(down) * side});
  }
  constexpr float HALFWAY = 1.41421356F;
  const int level = longest > 1 ? std::ilogb(longest * HALFWAY) : 0;
  return levels[std::min(static_cast<std::size_t>(level), levels.size() - 1)];
}

}  // namespace om
