#pragma once

#include "platform/drawing/Path.hpp"

namespace om {

// One point upwards. Drawn with round joints as thick as its line, the corners get soft.
[[nodiscard]] Path star(Point centre, double radius, int points = 5, double inside = 0.5);

}  // namespace om
