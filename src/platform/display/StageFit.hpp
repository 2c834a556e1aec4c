#pragma once

#include "platform/drawing/Geometry.hpp"

namespace om {

// How the stage lies in a window: scaled as a whole, centred, its corner on a whole pixel.
[[nodiscard]] Matrix stageToWindow(double width, double height);

}  // namespace om
