#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The point between the ones and the tenths of a number that is shown digit by digit.
class DecimalPointView : public Sprite {
 public:
  DecimalPointView() {
    constexpr double RADIUS = 6;
    graphics().circle({RADIUS, RADIUS}, RADIUS, fill(0));
    setFilter(glow(0xFFFFFF, 1, 4, 2, 3));
  }
};

}  // namespace om
