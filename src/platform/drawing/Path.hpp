#pragma once

#include <functional>
#include <vector>

#include "platform/drawing/Geometry.hpp"

namespace om {

// Lines and curves, built up in order. Curves are kept as cubic ones.
class Path {
 public:
  enum class Kind : char { Move, Line, Curve, Close };
  struct Step {
    Kind kind = Kind::Move;
    Point control1;
    Point control2;
    Point to;
    friend bool operator==(const Step&, const Step&) = default;
  };

  Path& moveTo(double x, double y);
  Path& lineTo(double x, double y);
  Path& quadTo(double controlX, double controlY, double x, double y);
  Path& curveTo(double control1X, double control1Y, double control2X, double control2Y, double x, double y);
  // Degrees clockwise from the right; joins the arc to the present point by a line, or begins there.
  Path& arc(Point centre, double radius, double fromDegrees, double toDegrees);
  Path& close();

  Path& rect(const Rect& rect);
  // corner is the whole width and height of the ellipse of which each corner is a quarter.
  Path& roundRect(const Rect& rect, double corner);
  Path& ellipse(const Rect& around);
  Path& add(const Path& other);

  [[nodiscard]] const std::vector<Step>& steps() const { return _steps; }
  [[nodiscard]] bool empty() const { return _steps.empty(); }
  [[nodiscard]] Rect bounds() const;
  [[nodiscard]] bool isRect() const;                            // as rect() makes it
  [[nodiscard]] bool contains(Point point) const;               // by the non-zero rule
  [[nodiscard]] bool passes(Point point, double within) const;  // whether a line of it comes so near
  [[nodiscard]] Path mapped(const std::function<Point(Point)>& map) const;
  [[nodiscard]] Path mapped(const Matrix& matrix) const;
  friend bool operator==(const Path&, const Path&) = default;

 private:
  std::vector<Step> _steps;
};

}  // namespace om
