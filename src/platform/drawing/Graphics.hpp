#pragma once

#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "platform/drawing/Paint.hpp"
#include "platform/drawing/Path.hpp"

namespace om {

// What a sprite draws itself, beneath its children.
class Graphics {
 public:
  struct Shape {
    Path path;
    Style style;

    [[nodiscard]] Rect bounds() const;  // with the width of the line
    // Shapes without any opacity only catch the pointer.
    [[nodiscard]] bool seen() const;
    friend bool operator==(const Shape&, const Shape&) = default;
  };

  // whenChanged: told after every change, so that the sprite knows of it.
  explicit Graphics(std::function<void()> whenChanged = {}) : _whenChanged(std::move(whenChanged)) {}

  Graphics& clear();
  Graphics& rect(const Rect& rect, const Style& style);
  // corner is the whole width and height of the ellipse of which each corner is a quarter.
  Graphics& roundRect(const Rect& rect, double corner, const Style& style);
  Graphics& circle(Point centre, double radius, const Style& style);
  Graphics& ellipse(const Rect& around, const Style& style);
  Graphics& polygon(const std::vector<Point>& corners, const Style& style);
  Graphics& path(Path path, const Style& style);

  [[nodiscard]] const std::vector<Shape>& shapes() const { return _shapes; }
  [[nodiscard]] Rect bounds() const;
  [[nodiscard]] bool contains(Point point) const;
  // Counts the changes, so that a kept drawing knows when it is out of date.
  [[nodiscard]] unsigned revision() const { return _revision; }

 private:
  Graphics& add(Path path, const Style& style);
  // For clear and add, which every change comes down to.
  void changed() {
    ++_revision;
    _bounds.reset();
    if (_whenChanged) _whenChanged();
  }

  std::vector<Shape> _shapes;
  mutable std::optional<Rect> _bounds;
  unsigned _revision = 0;
  std::function<void()> _whenChanged;
};

}  // namespace om
