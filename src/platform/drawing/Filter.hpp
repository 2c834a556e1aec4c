#pragma once

#include "platform/drawing/Paint.hpp"

namespace om {

// A glow or a shadow around or inside an object.
struct Filter {
  Colour colour = 0xFFFFFF;
  double alpha = 1;
  double blurX = 6;
  double blurY = 6;
  double strength = 2;
  int quality = 1;  // how often the blur is run: 1 to 3
  bool inner = false;
  bool knockout = false;  // only the glow shows, not the object
  double distance = 0;    // of a shadow, with its angle in degrees clockwise from the right
  double angle = 0;

  friend bool operator==(const Filter&, const Filter&) = default;
};

// Filter glow = {.colour = 0x91E600, .blurX = 30, .blurY = 30}; a shadow is a filter with a distance.
inline Filter glow(Colour colour, double alpha = 1, double blur = 6, double strength = 2, int quality = 1) {
  return {.colour = colour, .alpha = alpha, .blurX = blur, .blurY = blur, .strength = strength, .quality = quality};
}
inline Filter shadow(double distance, double angle, Colour colour = 0, double alpha = 1, double blur = 4,
                     double strength = 1, int quality = 1) {
  return {.colour = colour,
          .alpha = alpha,
          .blurX = blur,
          .blurY = blur,
          .strength = strength,
          .quality = quality,
          .distance = distance,
          .angle = angle};
}

}  // namespace om
