/*
 * Keeps a list of shapes, each a path with its style, and tells where they lie and which points
 * they hit. The methods that draw end in add(), which reports the change, and return the object so
 * that calls can be chained.
 */
#include "platform/drawing/Graphics.hpp"

#include <algorithm>

namespace om {

namespace {

// An outline is centred on its path, so half its width lies outside.
double border(const Style& style) { return style.outline ? style.outline->width / 2 : 0; }

}  // namespace

Rect Graphics::Shape::bounds() const { return path.bounds().grown(border(style)); }

bool Graphics::Shape::seen() const {
  return (style.inside && style.inside->alpha > 0) || (style.outline && style.outline->paint.alpha > 0);
}

Graphics& Graphics::clear() {
  // Nothing to remove is no change, and none is reported.
  if (_shapes.empty()) return *this;
  _shapes.clear();
  changed();
  return *this;
}

Graphics& Graphics::rect(const Rect& rect, const Style& style) { return add(Path().rect(rect), style); }

Graphics& Graphics::roundRect(const Rect& rect, double corner, const Style& style) {
  return add(Path().roundRect(rect, corner), style);
}

Graphics& Graphics::circle(Point centre, double radius, const Style& style) {
  return ellipse({centre.x - radius, centre.y - radius, 2 * radius, 2 * radius}, style);
}

Graphics& Graphics::ellipse(const Rect& around, const Style& style) { return add(Path().ellipse(around), style); }

Graphics& Graphics::polygon(const std::vector<Point>& corners, const Style& style) {
  Path path;
  for (const Point corner : corners) path.lineTo(corner.x, corner.y);
  return add(std::move(path.close()), style);
}

Graphics& Graphics::path(Path path, const Style& style) { return add(std::move(path), style); }

Graphics& Graphics::add(Path path, const Style& style) {
  if (path.empty()) return *this;
  _shapes.push_back({std::move(path), style});
  changed();
  return *this;
}

Rect Graphics::bounds() const {
  // Worked out at the first call and then kept, so whatever alters the shapes has to empty
  // _bounds.
  if (!_bounds) {
    _bounds = Rect{};
    for (const Shape& shape : _shapes) _bounds = _bounds->joined(shape.bounds());
  }
  return *_bounds;
}

bool Graphics::contains(Point point) const {
  return std::any_of(_shapes.begin(), _shapes.end(), [&](const Shape& shape) {
    // A fill counts even with alpha 0, unlike in seen(): an invisible shape can still be hit.
    return (shape.style.inside && shape.path.contains(point)) ||
           (shape.style.outline && shape.path.passes(point, border(shape.style)));
  });
}

}  // namespace om
