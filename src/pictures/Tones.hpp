#pragma once

#include "platform/drawing/Paint.hpp"

namespace om::tones {

// What the pictures drawn by code share with those in art/. An edge is the outline around its colour.
constexpr Colour WHITE = 0xFFFFFF;
constexpr Colour INK = 0x205780;
constexpr Colour INK_SHADE = 0x14324A;  // of shadows
constexpr Colour PALE = 0xEAF4FC;
constexpr Colour PALE_EDGE = 0x9CC3E0;
constexpr Colour CREAM = 0xFDF8EC;
constexpr Colour SAND = 0xF6E7C9;
constexpr Colour SAND_SHADE = 0xE6CD9C;
constexpr Colour SAND_EDGE = 0xB48F4C;
constexpr Colour SUN = 0xFFCC33;
constexpr Colour SUN_EDGE = 0xA87400;
constexpr Colour LABEL = 0x123650;  // on buttons and tiles

// Each place has its own colours, everywhere the same.
struct Place {
  Colour face;
  Colour light;  // what the light from above falls on
  Colour edge;
};
constexpr Place ONES{0x61A6E2, 0x9CCBF2, 0x2B6396};
constexpr Place TENS{0xF59E42, 0xFBC58B, 0xB0651A};
constexpr Place HUNDREDS{0x7BC043, 0xAEDD86, 0x4C8A20};
constexpr Place THOUSANDS{0x8E6BBF, 0xBBA3DD, 0x5B3C8A};
// After the point, lighter tones of the same.
constexpr Place TENTHS{0xFDDDB8, 0xFEEEDB, 0xB0651A};
constexpr Place HUNDREDTHS{0xD2EDB9, 0xE9F6DC, 0x4C8A20};
constexpr Place THOUSANDTHS{0xDACCEE, 0xECE5F7, 0x5B3C8A};

}  // namespace om::tones
