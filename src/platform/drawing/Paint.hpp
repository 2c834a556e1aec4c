#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/drawing/Geometry.hpp"

namespace om {

// 0xRRGGBB; opacity always stands beside it as a number from 0 to 1.
using Colour = std::uint32_t;

// A pixel with red and blue in each other's places: pages and graphics cards have red first.
[[nodiscard]] constexpr std::uint32_t redFirst(std::uint32_t argb) {
  return (argb & 0xFF00FF00U) | (argb >> 16U & 0xFFU) | (argb & 0xFFU) << 16U;
}

// The one that lies so far between two others, from 0 to 1.
[[nodiscard]] Colour mixColours(Colour from, Colour to, double part);

struct GradientStop {
  double at = 0;  // 0 to 1
  Colour colour = 0;
  double alpha = 1;
  friend bool operator==(const GradientStop&, const GradientStop&) = default;
};

// A linear gradient from one point to another, in the drawing's own coordinates.
struct Gradient {
  Point from;
  Point to;
  std::vector<GradientStop> stops;
  bool repeats = false;
  friend bool operator==(const Gradient&, const Gradient&) = default;
};

struct Paint {
  Colour colour = 0;
  double alpha = 1;
  std::optional<Gradient> gradient = std::nullopt;
  friend bool operator==(const Paint&, const Paint&) = default;
};

struct Pen {
  double width = 1;
  Paint paint = {};
  std::vector<double> dashes = {};  // lengths drawn and left out in turn; empty for a whole line
  bool roundEnds = true;            // round ends and joints, else flat ends and mitred joints
  friend bool operator==(const Pen&, const Pen&) = default;
};

// How a shape is drawn: fill(0xFFFFFF, 0.4), line(2, 0x205780), fill(0xFFFFFF).withLine(2, 0x205780).
struct Style {
  std::optional<Paint> inside = std::nullopt;
  std::optional<Pen> outline = std::nullopt;

  [[nodiscard]] Style withLine(double width, Colour colour, double alpha = 1) const {
    Style style = *this;
    style.outline = Pen{width, {colour, alpha}};
    return style;
  }
  friend bool operator==(const Style&, const Style&) = default;
};

inline Style fill(Colour colour, double alpha = 1) { return {Paint{colour, alpha}, std::nullopt}; }
inline Style fill(Gradient gradient) { return {Paint{0, 1, std::move(gradient)}, std::nullopt}; }
inline Style line(double width, Colour colour, double alpha = 1) { return {std::nullopt, Pen{width, {colour, alpha}}}; }

}  // namespace om
