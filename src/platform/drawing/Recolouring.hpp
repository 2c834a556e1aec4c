#pragma once

#include "platform/drawing/Canvas.hpp"

namespace om {

// A change of all colours of an object; its opacity stays.
struct Recolouring {
  Colour tint = 0;
  double amount = 0;  // how far all colours go towards the tint, 0 to 1
  int red = 0;        // added afterwards, -255 to 255
  int green = 0;
  int blue = 0;

  void apply(Image& image) const;
  friend bool operator==(const Recolouring&, const Recolouring&) = default;
};

}  // namespace om
