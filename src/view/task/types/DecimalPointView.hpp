#pragma once

#include "pictures/Tones.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

// The point between the ones and the tenths of a number that is shown digit by digit.
class DecimalPointView : public Sprite {
  static constexpr double RADIUS = 6;
  static constexpr double GAP = 3;
  static constexpr double RISE = 14;

 public:
  static constexpr double ROOM = 2 * (RADIUS + GAP);  // between the two tiles

  DecimalPointView() {
    constexpr double EDGE = 2;
    graphics().circle({RADIUS, RADIUS}, RADIUS - EDGE / 2, fill(tones::WHITE).withLine(EDGE, tones::INK));
  }

  // Where the ones end, and at which height the tiles do.
  void placeBehind(double ones, double foot) { setPosition(ones + GAP, foot - RISE - 2 * RADIUS); }
};

}  // namespace om
