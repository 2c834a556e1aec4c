#pragma once

#include <optional>
#include <vector>

#include "platform/drawing/Shown.hpp"

namespace om {

// Knows the bitmaps that there are of what objects draw themselves, so that a copy of one need not be drawn anew.
class Renderer::AlikeDrawings {
 public:
  void add(const Sprite& sprite, const Kept& kept);
  // The bitmap of the same shapes in the same size, which fits at that place.
  [[nodiscard]] std::optional<Kept> find(const Sprite& sprite, const Matrix& place) const;

 private:
  struct Entry {
    std::weak_ptr<const Sprite> sprite;
    unsigned revision = 0;  // of its shapes, when it was drawn
    std::weak_ptr<Image> image;
    Matrix place;
    Rect target;
  };

  static bool onlyShapes(const Sprite& sprite);

  std::vector<Entry> _entries;
};

}  // namespace om
