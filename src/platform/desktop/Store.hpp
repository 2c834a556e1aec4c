#pragma once

#include <cairo.h>

#include <memory>

#include "platform/drawing/Canvas.hpp"

namespace om {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

struct Image::Store {
  Surface surface;
};

}  // namespace om
