#pragma once

#include "platform/pictures/Picture.hpp"

namespace om {

// The comma between the thousands and the hundreds of a number whose cards stand in columns.
class ThousandsComma : public Sprite {
 public:
  static constexpr double ROOM = 10;  // besides the gap that all cards have between them

  ThousandsComma() { add(make<Picture>("assets.types.dotCards.Comma")); }

  void placeBehind(double thousands, double foot) {
    constexpr double GAP = 2;
    constexpr double BELOW = 6;
    setPosition(thousands + GAP, foot + BELOW - height());
  }
};

}  // namespace om
