/*
 * Works out where remembered objects and their bitmaps lie in pixels, whether a bitmap can be used
 * again, and which ones to drop. Exact reuse allows only a shift by whole pixels, while an object
 * marked as stretched accepts a moderate change of size.
 */
#include "platform/drawing/Shown.hpp"

#include <cmath>

namespace om {

// One pixel for soft edges, one for being off the exact place.
static constexpr double MARGIN = 2;

std::optional<Matrix> Kept::wayTo(const Matrix& now) const {
  constexpr double NEAR = 0.02;
  if (now.a != place.a || now.b != place.b || now.c != place.c || now.d != place.d) return std::nullopt;
  const Point way{now.tx - place.tx, now.ty - place.ty};
  const Point pixels{std::round(way.x), std::round(way.y)};
  // A way of 3.01 pixels passes as 3, but one of 3.4 would blur the bitmap.
  if (std::abs(way.x - pixels.x) > NEAR || std::abs(way.y - pixels.y) > NEAR) return std::nullopt;
  // Any move would bring parts into sight that a cut bitmap does not hold.
  if (cut && pixels != Point{}) return std::nullopt;
  return Matrix::translation(pixels.x, pixels.y);
}

std::optional<Matrix> Kept::roughWayTo(const Matrix& now) const { return cut ? std::nullopt : roughWay(place, now); }

std::optional<Matrix> roughWay(const Matrix& from, const Matrix& to) {
  constexpr double MOST = 1.4;
  const Matrix way = to * from.inverse();
  // The lengths to which one pixel grows along each axis; both must stay between about 0.71 and
  // 1.4.
  const double across = std::hypot(way.a, way.b);
  const double down = std::hypot(way.c, way.d);
  if (from.a * from.d == from.b * from.c) return std::nullopt;  // drawn at no size
  if (std::max(across, down) > MOST || std::min(across, down) < 1 / MOST) return std::nullopt;
  return way;
}

Matrix Renderer::Shown::placeIn(const Matrix& container) const {
  Matrix place = container * matrix;
  // Added after the multiplication, since the shift is in pixels and must not be scaled by the
  // container.
  place.tx += shift.x;
  place.ty += shift.y;
  return place;
}

Rect Renderer::Shown::coverIn(const Matrix& container) const {
  if (hidden() || inside.empty()) return {};
  const Rect cover = placeIn(container).map(inside).grown(reach + MARGIN);
  // The window lies in the container's space, so it is mapped without the object's own matrix.
  return look && look->window ? cover.common(container.map(*look->window).grown(1)) : cover;
}

Rect Renderer::Shown::insideAt(const Matrix& place) const { return place.map(inside).grown(insideReach + MARGIN); }

std::optional<Matrix> Renderer::Shown::wayOfWholeTo(const Matrix& place) const {
  if (!bitmaps || !bitmaps->whole) return std::nullopt;
  return stretched ? bitmaps->whole->roughWayTo(place) : bitmaps->whole->wayTo(place);
}

Renderer::Shown::Bitmaps& Renderer::Shown::keep() {
  if (!bitmaps) bitmaps = std::make_unique<Bitmaps>();
  return *bitmaps;
}

std::size_t Renderer::Shown::sweep(unsigned before) {
  std::size_t used = 0;
  if (bitmaps) {
    // Dropping comes before counting, so the sum holds only what is left. A bitmap used exactly at
    // `before` stays.
    if (bitmaps->drawing && bitmaps->drawing->usedAt < before) bitmaps->drawing.reset();
    if (bitmaps->whole && bitmaps->whole->usedAt < before) bitmaps->dropWhole();
    if (bitmaps->drawing) used += bitmaps->drawing->bytes();
    // The source for filters is counted as being as large as the bitmap itself.
    if (bitmaps->whole) used += bitmaps->whole->bytes() * (bitmaps->filterSource ? 2 : 1);
  }
  for (Shown& child : children) used += child.sweep(before);
  return used;
}

}  // namespace om
