/*
 * Blends two colours channel by channel, each rounded to the nearest.
 */
#include "platform/drawing/Paint.hpp"

#include <algorithm>
#include <cmath>

namespace om {

Colour mixColours(Colour from, Colour to, double part) {
  Colour mixed = 0;
  for (const unsigned shift : {0U, 8U, 16U}) {
    const double first = from >> shift & 0xFFU;
    const double last = to >> shift & 0xFFU;
    // Clamped, so that a part outside 0 to 1 cannot spill into the next channel.
    mixed |= static_cast<Colour>(std::lround(std::clamp(first + (last - first) * part, 0.0, 255.0))) << shift;
  }
  return mixed;
}

}  // namespace om
