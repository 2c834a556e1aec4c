#pragma once

#include <vector>

#include "platform/drawing/Path.hpp"

namespace om {

// A path whose curves are cut into straight lines, so short that nobody sees it.
struct Outline {
  struct Part {
    std::vector<Point> points;
    bool closed = false;
  };

  Outline() = default;
  enum class Use : char { Fill, Stroke };
  // zoom: pixels to a unit of the outline. For a stroke, curves keep their direction at both ends.
  Outline(const Path& path, const Matrix& matrix, double zoom = 1, Use use = Use::Fill);

  std::vector<Part> parts;
};

}  // namespace om
