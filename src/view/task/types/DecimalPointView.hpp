#pragma once

#include "pictures/Tones.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

// The point between the ones and the tenths of a number that is shown digit by digit.
class DecimalPointView : public Sprite {
 public:
  DecimalPointView() {
    constexpr double RADIUS = 6;
    constexpr double EDGE = 2;
    graphics().circle({RADIUS, RADIUS}, RADIUS - EDGE / 2, fill(tones::WHITE).withLine(EDGE, tones::INK));
  }
};

}  // namespace om
