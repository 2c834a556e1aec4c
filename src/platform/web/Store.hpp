#pragma once

#include "platform/drawing/Canvas.hpp"
#include "platform/raster/Plane.hpp"

namespace om {

struct Image::Store {
  Raster pixels;
};

}  // namespace om
