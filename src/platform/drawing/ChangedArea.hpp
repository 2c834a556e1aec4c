#pragma once

#include <vector>

#include "platform/drawing/Geometry.hpp"

namespace om {

// The places of a picture that must be drawn again, in whole pixels. Few and large enough to be worth a pass each.
class ChangedArea {
 public:
  explicit ChangedArea(const Rect& limits) : _limits(limits) {}

  void add(const Rect& changed);
  [[nodiscard]] const std::vector<Rect>& places() const { return _places; }

 private:
  Rect _limits;
  std::vector<Rect> _places;
};

// The smallest rectangle around all of them.
[[nodiscard]] Rect around(const std::vector<Rect>& places);

// The smallest rectangle of whole pixels around it.
[[nodiscard]] Rect wholePixels(const Rect& rect);

}  // namespace om
