#pragma once

#include "platform/drawing/Canvas.hpp"
#include "platform/raster/Plane.hpp"

namespace om {

struct Image::Store {
  Raster pixels;
  std::optional<bool> opaque = {};  // all of it, once that has been asked

  [[nodiscard]] bool isOpaque();
};

}  // namespace om
