#pragma once

#include "platform/drawing/Paint.hpp"
#include "platform/raster/Outline.hpp"

namespace om {

// Around the line that a pen of this width draws along the outline. zoom: pixels to a unit of the outline.
[[nodiscard]] Outline stroked(const Outline& way, const Pen& pen, double zoom);

}  // namespace om
