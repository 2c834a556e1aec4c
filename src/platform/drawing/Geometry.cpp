/*
 * Holds the longer arithmetic of rectangles and affine maps. Rectangles without area count as
 * nothing: common() returns a plain 0 x 0 for them and joined() passes over them.
 */
#include "platform/drawing/Geometry.hpp"

#include <cmath>
#include <numbers>

namespace om {

Rect Rect::common(const Rect& other) const {
  const double left = std::max(x, other.x);
  const double top = std::max(y, other.y);
  const Rect both{left, top, std::min(right(), other.right()) - left, std::min(bottom(), other.bottom()) - top};
  // Rectangles that lie apart would give negative sides here.
  return both.empty() ? Rect{} : both;
}

Rect Rect::joined(const Rect& other) const {
  if (other.empty()) return *this;
  if (empty()) return other;
  const double left = std::min(x, other.x);
  const double top = std::min(y, other.y);
  return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

Matrix Matrix::rotation(double degrees) {
  // Quarter turns are exact, so that upright things stay upright.
  const double quarters = degrees / 90;
  if (quarters == std::floor(quarters)) {
    // fmod keeps the sign, so 4 is added before the remainder is taken: -90 degrees gives -1, then
    // 3, and a sine of -1.
    const int turn = static_cast<int>(std::fmod(quarters, 4) + 4) % 4;
    const double cosine = turn == 0 ? 1 : (turn == 2 ? -1 : 0);
    const double sine = turn == 1 ? 1 : (turn == 3 ? -1 : 0);
    return {cosine, sine, -sine, cosine, 0, 0};
  }
  const double radians = degrees * std::numbers::pi / 180;
  return {std::cos(radians), std::sin(radians), -std::sin(radians), std::cos(radians), 0, 0};
}

// Maps one corner and the two sides apart; what a side runs to the left or upwards moves the
// corner. A quarter turn of 10 x 20 at the origin gives x -20, y 0, 20 wide and 10 high.
Rect Matrix::map(const Rect& rect) const {
  const double xAcross = a * rect.width;
  const double xDown = c * rect.height;
  const double yAcross = b * rect.width;
  const double yDown = d * rect.height;
  const Point corner = map(Point{rect.x, rect.y});
  return {corner.x + std::min(xAcross, 0.0) + std::min(xDown, 0.0),
          corner.y + std::min(yAcross, 0.0) + std::min(yDown, 0.0), std::abs(xAcross) + std::abs(xDown),
          std::abs(yAcross) + std::abs(yDown)};
}

Matrix Matrix::inverse() const {
  const double determinant = a * d - b * c;
  if (determinant == 0 || !std::isfinite(determinant)) return {};
  // Undoes the shift as well: scale 2 with tx 10 becomes scale 0.5 with tx -5.
  return {d / determinant,
          -b / determinant,
          -c / determinant,
          a / determinant,
          (c * ty - d * tx) / determinant,
          (b * tx - a * ty) / determinant};
}

Matrix operator*(const Matrix& outer, const Matrix& inner) {
  return {outer.a * inner.a + outer.c * inner.b,
          outer.b * inner.a + outer.d * inner.b,
          outer.a * inner.c + outer.c * inner.d,
          outer.b * inner.c + outer.d * inner.d,
          outer.a * inner.tx + outer.c * inner.ty + outer.tx,
          outer.b * inner.tx + outer.d * inner.ty + outer.ty};
}

}  // namespace om
