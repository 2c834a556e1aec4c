/*
 * Builds a closed star by walking round its centre, with outer and inner corners in turn.
 */
#include "pictures/Star.hpp"

#include <cmath>
#include <numbers>

namespace om {

Path star(Point centre, double radius, int points, double inside) {
  Path path;
  for (int i = 0; i < 2 * points; ++i) {
    // Starts at -90 degrees, upwards; five points give steps of 36.
    const double angle = std::numbers::pi * (static_cast<double>(i) / points - 0.5);
    const double reach = i % 2 == 0 ? radius : radius * inside;
    const Point at = centre + Point{std::cos(angle), std::sin(angle)} * reach;
    i == 0 ? path.moveTo(at.x, at.y) : path.lineTo(at.x, at.y);
  }
  return path.close();
}

}  // namespace om
