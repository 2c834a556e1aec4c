/*
 * Turns a picture's opacity into the image of a glow or shadow and the rectangle where it belongs.
 * make() works out a Plan of sizes, blurs a copy of the opacity halved as often as the blur's
 * width permits, and colours the result. spread() leaves that small, while cutOut() enlarges it to
 * the picture's pixels and trims it along the outline. The copies gather in _masks, where the
 * index is the number of halvings, so the full-size one must stay first.
 */
#include "platform/drawing/FilterEffects.hpp"

#include <array>
#include <cmath>
#include <functional>
#include <numbers>
#include <numeric>

namespace om {

namespace {

// Full opacity is 255 * 128 = 32640, which fits 16 bits and leaves room for fractions between two
// steps while means are taken.
constexpr int STEP = 128;  // of a mask, for each of the 255 steps of opacity
// A blur so many pixels wide looks the same when it is run on a copy of half the size.
constexpr double WIDE = 12;
constexpr int MOST_HALVINGS = 4;

// Each pixel becomes the mean of `width` pixels around it, the outermost ones counted in part.
class Blur {
 public:
  // Width 4 gives _whole 1, _part 0.5 and _share 0.25: three full pixels and two halves make four.
  // The width must be at least 1, which plan() sees to; at exactly 1 the values stay as they are.
  explicit Blur(double width)
      : _whole(static_cast<int>((width - 1) / 2)),
        _part(static_cast<float>((width - 1) / 2 - _whole)),
        _share(static_cast<float>(1 / width)) {}

  void across(std::vector<std::uint16_t>& values, int width) const {
    // Zeros on both sides of the row let the window reach past the ends without a test. Each line
    // overwrites the middle alone, so they stay zero.
    const int before = _whole + 1;
    std::vector<std::int32_t> row(static_cast<std::size_t>(width + 2 * before));
    std::vector<std::int32_t> sums(row.size() + 1);  // of all before
    for (auto line = values.begin(); line != values.end(); line += width) {
      std::copy_n(line, width, row.begin() + before);
      std::partial_sum(row.begin(), row.end(), sums.begin() + 1);
      for (int x = 0; x < width; ++x) {
        // Pixel x lies at row[x + before]. The difference of the sums covers the full pixels row[x
        // + 1] to row[x + 2 * before - 1], and the two partial ones lie just beyond.
        line[x] = mean(sums[x + 2 * before] - sums[x + 1], row[x] + row[x + 2 * before]);
      }
    }
  }

  void down(std::vector<std::uint16_t>& values, int width) const {
    const std::ptrdiff_t height = static_cast<std::ptrdiff_t>(values.size()) / width;
    // The rows above are still needed after their results are written, so the sums are taken from
    // a copy.
    const std::vector<std::uint16_t> from = values;
    const std::vector<std::uint16_t> beyond(width);
    const auto row = [&](std::ptrdiff_t y) { return y < 0 || y >= height ? beyond.data() : &from[y * width]; };
    std::vector<std::int32_t> sums(width);
    // Holds the rows that the first window covers except its last, which the loop below adds. Rows
    // above the picture are zero and need no adding.
    for (int y = 0; y < _whole; ++y) std::transform(sums.begin(), sums.end(), row(y), sums.begin(), std::plus<>());
    for (std::ptrdiff_t y = 0; y < height; ++y) {
      const auto* const above = row(y - _whole - 1);
      const auto* const below = row(y + _whole + 1);
      const auto* const first = row(y - _whole);
      const auto* const last = row(y + _whole);
      auto* const to = &values[y * width];
      for (int x = 0; x < width; ++x) {
        // The window slides down by one row: the new last row comes in before the mean is taken,
        // and the first leaves afterwards. The cost therefore does not grow with the blur's width.
        const std::int32_t sum = sums[x] + last[x];
        to[x] = mean(sum, above[x] + below[x]);
        sums[x] = sum - first[x];
      }
    }
  }

 private:
  [[nodiscard]] std::uint16_t mean(std::int32_t inner, std::int32_t outermost) const {
    return static_cast<std::uint16_t>((static_cast<float>(inner) + _part * static_cast<float>(outermost)) * _share);
  }

  int _whole;
  float _part;
  float _share;
};

std::uint32_t shade(Colour colour, double opacity) {
  const auto channel = [&](unsigned shift) {
    return static_cast<std::uint32_t>(std::lround(((colour >> shift) & 0xFFU) * opacity)) << shift;
  };
  // The channels are multiplied by the opacity, as Image expects: white at 0.5 gives 128 in all
  // four.
  return (static_cast<std::uint32_t>(std::lround(255 * opacity)) << 24U) | channel(16) | channel(8) | channel(0);
}

// The effect's colours where it is as strong as the values tell, multiplied by the opacity.
std::vector<std::uint32_t> coloured(const std::vector<std::uint16_t>& values, const Filter& filter) {
  std::array<std::uint32_t, 256> shades{};
  for (std::size_t step = 0; step < shades.size(); ++step) {
    const double value = static_cast<double>(step) / 255;
    // An inner glow is strongest where the blurred picture is weakest, at its edges, hence the
    // reversed value. The strength is cut off at full: with strength 2, everything from half
    // upwards is solid.
    const double glow = std::clamp((filter.inner ? 1 - value : value) * filter.strength, 0.0, 1.0);
    shades[step] = shade(filter.colour, glow * std::clamp(filter.alpha, 0.0, 1.0));
  }
  std::vector<std::uint32_t> pixels(values.size());
  std::transform(values.begin(), values.end(), pixels.begin(),
                 [&](std::uint16_t value) { return shades[value / STEP]; });
  return pixels;
}

// The pixel with only a part of its opacity, from 0 to 256.
std::uint32_t faded(std::uint32_t pixel, std::uint32_t part) {
  // Two channels share one multiplication, with eight free bits above each. Alpha and green are
  // shifted down first, so their product already lies in place. Part 256 leaves the pixel
  // unchanged and 0 clears it.
  const std::uint32_t redBlue = (((pixel & 0xFF00FFU) * part) >> 8U) & 0xFF00FFU;
  const std::uint32_t alphaGreen = (((pixel >> 8U) & 0xFF00FFU) * part) & 0xFF00FF00U;
  return redBlue | alphaGreen;
}

}  // namespace

struct FilterEffects::Plan {
  int halvings = 0;
  int passes = 1;
  double across = 1;  // widths of the blur on the smaller copy
  double down = 1;
  int borderAcross = 1;  // pixels of the smaller copy that the blur adds on each side
  int borderDown = 1;
  Point offset;  // of a shadow, in pixels of the picture

  [[nodiscard]] int zoom() const { return 1 << halvings; }
};

// Blur 30 at scale 1 is halved to 15 and then 7.5, so zoom() is 4; with one pass the border is
// ceil(3.25) + 1 = 5 small pixels.
FilterEffects::Plan FilterEffects::plan(const Filter& filter, double scale) {
  Plan plan;
  plan.passes = std::clamp(filter.quality, 1, 3);
  double across = std::clamp(filter.blurX, 0.0, 255.0) * scale;
  double down = std::clamp(filter.blurY, 0.0, 255.0) * scale;
  // The narrower direction decides, so that a blur wide in one direction alone keeps its detail in
  // the other.
  while (std::min(across, down) >= WIDE && plan.halvings < MOST_HALVINGS) {
    across /= 2;
    down /= 2;
    ++plan.halvings;
  }
  plan.across = std::max(1.0, across);
  plan.down = std::max(1.0, down);
  // Each pass spreads by half the width, rounded up. The one pixel more stays empty, since
  // enlarged() repeats the outermost pixel for places beyond it.
  const auto border = [&](double width) { return plan.passes * static_cast<int>(std::ceil((width - 1) / 2)) + 1; };
  plan.borderAcross = border(plan.across);
  plan.borderDown = border(plan.down);
  const double angle = filter.angle * std::numbers::pi / 180;
  plan.offset = Point{std::cos(angle), std::sin(angle)} * (filter.distance * scale);
  return plan;
}

FilterEffects::FilterEffects(const Image& picture) {
  const auto pixels = picture.pixels();
  Mask mask{picture.width(), picture.height(), std::vector<std::uint16_t>(pixels.size())};
  std::transform(pixels.begin(), pixels.end(), mask.values.begin(),
                 [](std::uint32_t pixel) { return static_cast<std::uint16_t>((pixel >> 24U) * STEP); });
  _masks.push_back(std::move(mask));
}

double FilterEffects::reach(const Filter& filter, double scale) {
  if (filter.inner) return 0;
  const Plan way = plan(filter, scale);
  const double border = std::max(way.borderAcross, way.borderDown) * way.zoom();
  // The last pixel makes up for cutOut(), which rounds the offset up to a whole one.
  return border + std::max(std::abs(way.offset.x), std::abs(way.offset.y)) + 1;
}

FilterEffects::Mask FilterEffects::halved(const Mask& mask) {
  // Odd sides are rounded up, so 5 pixels become 3. Neighbours missing at the edge count as
  // transparent: the sum is still divided by 4, and an opaque edge pixel comes out half as strong.
  Mask half{(mask.width + 1) / 2, (mask.height + 1) / 2};
  half.values.reserve(static_cast<std::size_t>(half.width) * half.height);
  for (int y = 0; y < mask.height; y += 2) {
    const auto* upper = &mask.values[static_cast<std::size_t>(y) * mask.width];
    const bool last = y + 1 == mask.height;
    const auto* lower = last ? nullptr : upper + mask.width;
    for (int x = 0; x < mask.width; x += 2) {
      const bool edge = x + 1 == mask.width;
      int sum = upper[x] + (edge ? 0 : upper[x + 1]);
      if (lower) sum += lower[x] + (edge ? 0 : lower[x + 1]);
      half.values.push_back(static_cast<std::uint16_t>(sum / 4));
    }
  }
  return half;
}

FilterEffects::Mask FilterEffects::blurred(const Mask& mask, const Plan& plan) {
  Mask glow{mask.width + 2 * plan.borderAcross, mask.height + 2 * plan.borderDown};
  // The new values are zero, which makes the border transparent; the picture is then copied into
  // the middle.
  glow.values.resize(static_cast<std::size_t>(glow.width) * glow.height);
  for (int y = 0; y < mask.height; ++y) {
    const auto row = mask.values.begin() + static_cast<std::ptrdiff_t>(y) * mask.width;
    std::copy_n(
        row, mask.width,
        glow.values.begin() + static_cast<std::ptrdiff_t>(y + plan.borderDown) * glow.width + plan.borderAcross);
  }
  for (int pass = 0; pass < plan.passes; ++pass) {
    Blur(plan.across).across(glow.values, glow.width);
    Blur(plan.down).down(glow.values, glow.width);
  }
  return glow;
}

// Smaller copies are made when a filter first needs them and then kept: blur 30 at scale 1 uses
// _masks[2], and the next such call finds it there. This loop has to run before the copy is looked
// up.
FilterEffects::Effect FilterEffects::make(const Filter& filter, double scale) {
  const Plan way = plan(filter, scale);
  while (static_cast<int>(_masks.size()) <= way.halvings) _masks.push_back(halved(_masks.back()));
  const Mask glow = blurred(_masks[way.halvings], way);
  return filter.inner || filter.knockout ? cutOut(glow, filter, way) : spread(glow, filter, way);
}

// Lies beneath the picture, so it can stay as small as it is and be drawn larger.
FilterEffects::Effect FilterEffects::spread(const Mask& glow, const Filter& filter, const Plan& plan) const {
  const auto pixels = coloured(glow.values, filter);
  Effect effect{om::make<Image>(glow.width, glow.height), {}};
  effect.image->setPixels(pixels);
  const double zoom = plan.zoom();
  // A 100 x 100 picture with blur 30 has a 25 x 25 copy, 35 x 35 with its borders, and is placed
  // at (-20, -20) with 140 x 140 pixels.
  effect.place = {plan.offset.x - plan.borderAcross * zoom, plan.offset.y - plan.borderDown * zoom, glow.width * zoom,
                  glow.height * zoom};
  return effect;
}

// The glow at the picture's own size, in an area of its pixels.
FilterEffects::Mask FilterEffects::enlarged(const Mask& glow, const Plan& plan, const Area& area) {
  // Between which two pixels of the smaller copy a pixel lies, and how far along.
  struct Between {
    int first;
    int second;
    float part;
  };
  const auto between = [&](int at, double offset, int border, int length) {
    // Compares the centres of pixels, hence the halves. With zoom 4, border 5 and no offset, pixel
    // 0 falls on 4.625: between the small pixels 4 and 5, with 0.625 of the way gone.
    const double place = std::clamp((at + 0.5 - offset) / plan.zoom() + border - 0.5, 0.0, length - 1.0);
    const int first = static_cast<int>(place);
    return Between{first, std::min(first + 1, length - 1), static_cast<float>(place - first)};
  };
  const auto mix = [](float from, float to, float part) { return from + (to - from) * part; };

  std::vector<Between> columns;
  columns.reserve(area.width);
  for (int x = 0; x < area.width; ++x) {
    columns.push_back(between(area.left + x, plan.offset.x, plan.borderAcross, glow.width));
  }
  Mask mask{area.width, area.height};
  mask.values.reserve(static_cast<std::size_t>(area.width) * area.height);
  std::vector<float> row(glow.width);
  for (int y = 0; y < area.height; ++y) {
    const Between rows = between(area.top + y, plan.offset.y, plan.borderDown, glow.height);
    const auto* upper = &glow.values[static_cast<std::size_t>(rows.first) * glow.width];
    const auto* lower = &glow.values[static_cast<std::size_t>(rows.second) * glow.width];
    // The two rows are mixed once for the whole line; the columns, which are the same for every
    // line, then pick from the result.
    for (int x = 0; x < glow.width; ++x) row[x] = mix(upper[x], lower[x], rows.part);
    for (const auto& [first, second, part] : columns) {
      mask.values.push_back(static_cast<std::uint16_t>(mix(row[first], row[second], part)));
    }
  }
  return mask;
}

// Follows the picture's outline to the pixel: shows only inside it, or only outside.
FilterEffects::Effect FilterEffects::cutOut(const Mask& glow, const Filter& filter, const Plan& plan) const {
  const Mask& picture = _masks.front();
  const auto beside = [&](int border, double offset) {
    // An inner effect stays within the picture and needs no room around it.
    return filter.inner ? 0 : border * plan.zoom() + static_cast<int>(std::ceil(std::abs(offset)));
  };
  const int left = beside(plan.borderAcross, plan.offset.x);
  const int top = beside(plan.borderDown, plan.offset.y);
  const Area area{-left, -top, picture.width + 2 * left, picture.height + 2 * top};
  const Mask large = enlarged(glow, plan, area);
  auto pixels = coloured(large.values, filter);
  // Around the picture nothing is covered, so the glow there keeps its full strength.
  for (int y = 0; y < picture.height; ++y) {
    const auto* own = &picture.values[static_cast<std::size_t>(y) * picture.width];
    auto* row = &pixels[static_cast<std::size_t>(y + top) * area.width + left];
    for (int x = 0; x < picture.width; ++x) {
      // Stretches 0 to 255 onto 0 to 256, the range of faded(): 255 * 257 + 128 shifted by 8 is
      // 256, and 0 stays 0.
      const std::uint32_t covered = (own[x] / STEP * 257U + 128U) >> 8U;
      row[x] = faded(row[x], filter.inner ? covered : 256 - covered);
    }
  }
  Effect effect{om::make<Image>(area.width, area.height),
                {static_cast<double>(area.left), static_cast<double>(area.top), static_cast<double>(area.width),
                 static_cast<double>(area.height)}};
  effect.image->setPixels(pixels);
  return effect;
}

}  // namespace om
