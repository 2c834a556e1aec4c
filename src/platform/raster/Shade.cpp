/*
 * Turns plain colours, gradients and pictures into pixels with multiplied alpha. Both shades
 * invert the matrix they are given, so that a pixel drawn leads back to a place in the gradient or
 * picture. A gradient is looked up in a table that the first call of row fills. A picture takes
 * the cheapest way that fits: its own pixels, then one pair of rows mixed in advance, then each
 * pixel by itself. The rows handed out lie in the shade's own buffer, which the next call
 * overwrites, or in the picture.
 */
#include "platform/raster/Shade.hpp"

#include <cmath>

#include "platform/raster/Blending.hpp"

namespace om {

namespace {

constexpr double FIXED = 1 << 16;  // steps from one pixel to the next

// Index 0 to 2 hold the colours from 0 to 255, not yet multiplied, in the order of their shifts;
// index 3 holds the alpha from 0 to 1. Blend::at relies on both.
std::array<float, 4> channels(const GradientStop& stop, double alpha) {
  const auto part = [&](unsigned shift) { return static_cast<float>(stop.colour >> shift & 0xFFU); };
  return {part(0), part(8), part(16), static_cast<float>(std::clamp(stop.alpha * alpha, 0.0, 1.0))};
}

}  // namespace

// Cut off rather than rounded, as on the desktop: it shows where many thin layers lie upon each other.
std::uint32_t toPixel(Colour colour, double alpha) {
  const double opacity = std::clamp(alpha, 0.0, 1.0);
  const auto channel = [&](double value, unsigned shift) {
    // Times 256 and held at 255, so that full cover still fits a byte: white at an alpha of 0.5
    // gives 128 in all four channels.
    return static_cast<std::uint32_t>(std::min(value * opacity * 256, 255.0)) << shift;
  };
  const auto part = [&](unsigned shift) { return (colour >> shift & 0xFFU) / 255.0; };
  return channel(1, 24) | channel(part(16), 16) | channel(part(8), 8) | channel(part(0), 0);
}

GradientShade::Blend::Blend(const GradientStop& from, const GradientStop& to, double alpha)
    : first(channels(from, alpha)), last(channels(to, alpha)), begin(from.at), end(to.at) {}

std::uint32_t GradientShade::Blend::at(double place) const {
  constexpr float NEAREST = 0.5F;
  // The least span keeps two stops at one place from dividing by zero. Places outside the stops
  // are held at the nearer one.
  const auto part = static_cast<float>(std::clamp((place - begin) / std::max(end - begin, 1e-9), 0.0, 1.0));
  const auto channel = [&](int index) { return first[index] + (last[index] - first[index]) * part; };
  const float alpha = channel(3);
  std::uint32_t pixel = static_cast<std::uint32_t>(alpha * 255 + NEAREST) << 24U;
  for (int index = 0; index < 3; ++index) {
    // The alpha is multiplied in only after blending. Halfway from opaque red to clear blue, red
    // is 127.5 and alpha 0.5, which makes 64.
    pixel |= static_cast<std::uint32_t>(channel(index) * alpha + NEAREST) << (8 * index);
  }
  return pixel;
}

GradientShade::GradientShade(const Gradient& gradient, double alpha, const Matrix& place) : _repeats(gradient.repeats) {
  const auto& stops = gradient.stops;
  for (std::size_t after = 0; after < stops.size(); ++after) {
    // The first blend runs from the first stop to itself, so that whatever comes before that stop
    // takes its colour.
    _blends.emplace_back(stops[after == 0 ? 0 : after - 1], stops[after], alpha);
  }
  const Matrix way = place.inverse();
  const Point along = gradient.to - gradient.from;
  const double square = std::max(along.x * along.x + along.y * along.y, 1e-12);
  // The offset is projected onto the gradient's direction, 0 at its start and 1 at its end. From
  // (0, 0) to (100, 0) with nothing scaled, _across is 0.01 and _first, at the centre of the first
  // pixel, 0.005.
  const auto part = [&](Point offset) { return (offset.x * along.x + offset.y * along.y) / square; };
  _across = part({way.a, way.b});
  _down = part({way.c, way.d});
  _first = part(way.map(Point{0.5, 0.5}) - gradient.from);
}

bool GradientShade::goesDown() const {
  constexpr double NOTHING = 1e-7;
  return std::abs(_across) < NOTHING;
}

double GradientShade::within(double place) const {
  // The 0.0 has to stand first: std::max returns its first argument when the comparison with NaN
  // fails. When repeating, -0.25 becomes 0.75.
  return std::max(0.0, _repeats ? place - std::floor(place) : std::min(place, 1.0));  // also what is no number
}

// Two stops at one place are an edge between their colours.
std::uint32_t GradientShade::colourAt(double place) const {
  if (_blends.empty()) return 0;
  // The comparison is strict, so of two stops at 0.5 the second already rules at 0.5 itself.
  // Beyond the last stop nothing is found, and the last blend holds its end colour.
  const auto found =
      std::find_if(_blends.begin(), _blends.end(), [&](const Blend& blend) { return place < blend.end; });
  return (found == _blends.end() ? _blends.back() : *found).at(place);
}

const std::uint32_t* GradientShade::row(int x, int y, int count) {
  if (_colours.empty()) {
    constexpr double PER_PIXEL = 2;
    constexpr double MOST = 4096;
    // The inverse of the change per pixel is the gradient's length in pixels. A length of 100
    // gives 200 steps, each coloured as at its middle.
    const double pixels = 1 / std::max(1 / MOST, std::hypot(_across, _down));  // also when that is no number
    const double steps = std::clamp(std::ceil(pixels * PER_PIXEL), 16.0, MOST);
    for (double step = 0.5; step < steps; ++step) _colours.push_back(colourAt(step / steps));
  }
  _row.resize(std::max<std::size_t>(_row.size(), count));
  const double first = _first + x * _across + y * _down;
  const auto steps = static_cast<double>(_colours.size());
  for (int pixel = 0; pixel < count; ++pixel) {
    const auto step = static_cast<std::size_t>(within(first + pixel * _across) * steps);
    // A place of exactly 1 would give an index one past the table.
    _row[pixel] = _colours[std::min(step, _colours.size() - 1)];
  }
  return _row.data();
}

// The picture is held by reference and must outlive the shade.
PictureShade::PictureShade(const Raster& picture, const Box& part, const Matrix& place, bool smooth)
    : _picture(picture), _part(part), _way(place.inverse()), _smooth(smooth) {}

const std::uint32_t* PictureShade::row(int x, int y, int count) {
  if (const auto* pixels = whole(x, y, count)) return pixels;
  _row.resize(std::max<std::size_t>(_row.size(), count));
  const Point centre = _way.map(Point{x + 0.5, y + 0.5});
  // Mixing counts from the centres of the picture's pixels. Unscaled, pixel 3 has its centre at
  // 3.5, which becomes 3.0: column 3 with nothing of the next.
  const Point from = _smooth ? centre - Point{0.5, 0.5} : centre;
  constexpr double FAR = 1 << 14;  // pixels of the picture that are gone through at once
  // With b at 0 the whole run stays in one height of the picture, so a single pair of rows is
  // enough. The limit keeps its positions, in steps of 1 / 65536, below 2^30 and so within 32
  // bits.
  _way.b == 0 && std::abs(_way.a) * count < FAR ? upright(from, count) : slanted(from, count);
  return _row.data();
}

// The picture's own pixels, where they lie exactly upon those drawn.
const std::uint32_t* PictureShade::whole(int x, int y, int count) {
  constexpr double EXACT = 1.0 / 256;
  constexpr double SAME = 1e-6;
  if (std::abs(_way.a - 1) > SAME || std::abs(_way.d - 1) > SAME || _way.b != 0 || _way.c != 0) return nullptr;
  const double column = std::round(_way.tx);
  const double row = std::round(_way.ty);
  if (std::abs(_way.tx - column) > EXACT || std::abs(_way.ty - row) > EXACT) return nullptr;
  const int left = x + static_cast<int>(column);
  const int top = y + static_cast<int>(row);
  // A run that leaves the part is refused, since its edge pixels have to be repeated, which the
  // other ways do.
  if (left < _part.left || left + count > _part.right || top < _part.top || top >= _part.bottom) return nullptr;
  return _picture.row(top) + left;
}

// First between the rows, which are short where the picture is enlarged, then between the columns.
void PictureShade::upright(Point from, int count) {
  const double down = std::clamp<double>(from.y, _part.top, _part.bottom - 1);
  const int row = static_cast<int>(down);
  const auto between = _smooth ? static_cast<std::uint32_t>((down - row) * 256) : 0U;
  const std::uint32_t* const upper = _picture.row(row);
  const std::uint32_t* const lower = _picture.row(std::min(row + 1, _part.bottom - 1));

  const double last = from.x + (count - 1) * _way.a;
  const int first = static_cast<int>(std::floor(std::min(from.x, last)));
  // Counts the last column, its neighbour for mixing and one to spare. From 2.25 in steps of 0.5,
  // four pixels end at 3.75: four columns from 2 on, of which 2 to 4 are read.
  const int columns = static_cast<int>(std::floor(std::max(from.x, last))) - first + 3;
  _mixed.resize(std::max<std::size_t>(_mixed.size(), columns));
  const auto mixedAt = [=](int column) { return mixed(upper[column], lower[column], between); };
  // Columns before begin and from end on lie outside the part and get its edge colours. The clamps
  // also hold when the run misses the part altogether.
  const int begin = std::clamp(_part.left - first, 0, columns);
  const int end = std::clamp(_part.right - first, begin, columns);
  std::fill_n(_mixed.begin(), begin, mixedAt(_part.left));
  std::uint32_t* const to = _mixed.data();
  for (int column = begin; column < end; ++column) to[column] = mixedAt(first + column);
  std::fill(_mixed.begin() + end, _mixed.begin() + columns, mixedAt(_part.right - 1));

  // First all are fetched, so that many can be mixed at once.
  _next.resize(_row.size());
  const auto begun = static_cast<std::int32_t>((from.x - first) * FIXED);
  const auto step = static_cast<std::int32_t>(_way.a * FIXED);
  // The upper 16 bits are the column, the lower 16 the way to the next one; a quarter is 16384,
  // which the loop below shifts to a weight of 64 out of 256.
  for (int pixel = 0, at = begun; pixel < count; ++pixel, at += step) {
    const auto column = std::max<std::int32_t>(at, 0) >> 16U;
    _row[pixel] = _mixed[column];
    _next[pixel] = _mixed[column + 1];
  }
  if (!_smooth) return;
  std::uint32_t* const pixels = _row.data();
  const std::uint32_t* const next = _next.data();
  for (int pixel = 0; pixel < count; ++pixel) {
    pixels[pixel] = mixed(pixels[pixel], next[pixel], static_cast<std::uint32_t>(begun + pixel * step) >> 8U & 255U);
  }
}

// Here each pixel may lie in another row, so its place is clamped to the part and up to four
// neighbours are mixed afresh. At the last row or column the neighbour is the pixel itself.
void PictureShade::slanted(Point from, int count) {
  for (int pixel = 0; pixel < count; ++pixel) {
    const double across = std::clamp<double>(from.x + pixel * _way.a, _part.left, _part.right - 1);
    const double down = std::clamp<double>(from.y + pixel * _way.b, _part.top, _part.bottom - 1);
    const int column = static_cast<int>(across);
    const int row = static_cast<int>(down);
    const std::uint32_t* const upper = _picture.row(row);
    if (!_smooth) {
      _row[pixel] = upper[column];
      continue;
    }
    const std::uint32_t* const lower = _picture.row(std::min(row + 1, _part.bottom - 1));
    const int next = std::min(column + 1, _part.right - 1);
    const auto part = static_cast<std::uint32_t>((across - column) * 256);
    _row[pixel] = mixed(mixed(upper[column], upper[next], part), mixed(lower[column], lower[next], part),
                        static_cast<std::uint32_t>((down - row) * 256));
  }
}

}  // namespace om
