#pragma once

#include <array>

#include "platform/drawing/Geometry.hpp"
#include "utils/Place.hpp"

namespace om {

inline constexpr std::array PLACES = {Place::Ones, Place::Tens, Place::Hundreds, Place::Thousands};

[[nodiscard]] int unitOf(Place place);  // 1, 10, 100, 1000
[[nodiscard]] Place placeOf(int value);
[[nodiscard]] Place above(Place place);

// Bars of a place in a pile: ones stand on one another, tens, hundreds and thousands one before the other. So they look
// like the one bar of their sum, and ten ones are as high as a ten.
//
// Rectangles are those of the pictures in a row; the pile begins at x = 0.
struct BarPile {
  Place place = Place::Ones;
  int total = 0;

  // Of a bar for which `before` of the pile stand under or behind it.
  [[nodiscard]] Rect bar(int value, int before = 0) const;
};

}  // namespace om
