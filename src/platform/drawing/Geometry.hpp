#pragma once

#include <algorithm>

namespace om {

struct Point {
  double x = 0;
  double y = 0;

  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  friend Point operator*(Point a, double factor) { return {a.x * factor, a.y * factor}; }
  friend bool operator==(Point, Point) = default;
};

struct Rect {
  double x = 0;
  double y = 0;
  double width = 0;
  double height = 0;

  [[nodiscard]] double left() const { return x; }
  [[nodiscard]] double top() const { return y; }
  [[nodiscard]] double right() const { return x + width; }
  [[nodiscard]] double bottom() const { return y + height; }
  [[nodiscard]] Point centre() const { return {x + width / 2, y + height / 2}; }
  [[nodiscard]] bool empty() const { return !(width > 0 && height > 0); }  // also when they are no numbers
  [[nodiscard]] bool contains(Point point) const {
    return point.x >= x && point.x < right() && point.y >= y && point.y < bottom();
  }
  // Touching edges do not overlap.
  [[nodiscard]] bool overlaps(const Rect& other) const {
    return x < other.right() && other.x < right() && y < other.bottom() && other.y < bottom();
  }
  // The common part; empty (0 x 0) when there is none.
  [[nodiscard]] Rect common(const Rect& other) const;
  // The smallest rectangle around both; an empty one adds nothing.
  [[nodiscard]] Rect joined(const Rect& other) const;
  [[nodiscard]] Rect grown(double by) const { return {x - by, y - by, width + 2 * by, height + 2 * by}; }
  friend bool operator==(const Rect&, const Rect&) = default;
};

// An affine map: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
  double a = 1;
  double b = 0;
  double c = 0;
  double d = 1;
  double tx = 0;
  double ty = 0;

  static Matrix translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
  static Matrix scale(double x, double y) { return {x, 0, 0, y, 0, 0}; }
  static Matrix rotation(double degrees);

  [[nodiscard]] Point map(Point point) const {
    return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty};
  }
  // The upright rectangle around the mapped one.
  [[nodiscard]] Rect map(const Rect& rect) const;
  // A map without inverse (scale 0) gives the identity.
  [[nodiscard]] Matrix inverse() const;
  // (outer * inner).map(p) == outer.map(inner.map(p))
  friend Matrix operator*(const Matrix& outer, const Matrix& inner);
  friend bool operator==(const Matrix&, const Matrix&) = default;
};

}  // namespace om
