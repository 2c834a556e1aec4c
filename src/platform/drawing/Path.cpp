/*
 * Keeps an outline as a flat list of steps and answers questions about it. A step stores only
 * where it ends, so each walk over the list carries the last end point along as the start of the
 * next step. Builders that need a start put a move first when the list is empty, and the
 * ready-made shapes are chains of the basic builders. Bounds come from the exact turning places of
 * curves, while the tests against a point run over the straight pieces that forEachLine cuts.
 */
#include "platform/drawing/Path.hpp"

#include <cmath>
#include <limits>
#include <numbers>

namespace om {

namespace {

// How far the handles of a curve stand out that draws a quarter of a unit circle.
constexpr double QUARTER = 0.5522847498;

Point mix(Point from, Point to, double part) { return from + (to - from) * part; }

// Grows a box around points.
struct Extent {
  // The box starts inside out, so that the first point sets all four sides. If none is added, left
  // stays greater than right, and rect() gives the default one.
  double left = std::numeric_limits<double>::infinity();
  double top = left;
  double right = -left;
  double bottom = -left;

  void add(Point point) {
    left = std::min(left, point.x);
    top = std::min(top, point.y);
    right = std::max(right, point.x);
    bottom = std::max(bottom, point.y);
  }
  [[nodiscard]] Rect rect() const { return left > right ? Rect{} : Rect{left, top, right - left, bottom - top}; }
};

double bezier(double p0, double p1, double p2, double p3, double t) {
  const double s = 1 - t;
  return s * s * s * p0 + 3 * s * s * t * p1 + 3 * s * t * t * p2 + t * t * t * p3;
}

Point curvePoint(Point from, const Path::Step& curve, double t) {
  return {bezier(from.x, curve.control1.x, curve.control2.x, curve.to.x, t),
          bezier(from.y, curve.control1.y, curve.control2.y, curve.to.y, t)};
}

// Calls `turn` with each place between 0 and 1 where the curve turns back along one axis.
template <class Turn>
void forEachTurn(double p0, double p1, double p2, double p3, Turn turn) {
  // These are the parts of the curve's slope, a*t*t + b*t + c, without the common factor 3, which
  // does not move its zeros.
  const double a = p3 - 3 * p2 + 3 * p1 - p0;
  const double b = 2 * (p2 - 2 * p1 + p0);
  const double c = p1 - p0;
  const auto report = [&](double t) {
    if (t > 0 && t < 1) turn(t);
  };
  // Dividing by so small an a would give nonsense, so the slope is taken as a straight line. The
  // values 0, 1, 1, 0 give a = 0, b = -2 and c = 1, hence a turn at 0.5.
  if (std::abs(a) < 1e-9) {
    if (b != 0) report(-c / b);
    return;
  }
  const double root = b * b - 4 * a * c;
  if (root < 0) return;
  report((-b + std::sqrt(root)) / (2 * a));
  report((-b - std::sqrt(root)) / (2 * a));
}

// How often, and in which direction, the line from `from` to `to` passes to the right of the point.
int crossing(Point point, Point from, Point to) {
  // Only one end counts as level with the point, so a corner shared by two pieces is not counted
  // twice, and level pieces count for nothing.
  if ((from.y <= point.y) == (to.y <= point.y)) return 0;
  // The sign tells on which side of the line the point lies. For the point (1, 1), a line from (2,
  // 0) to (2, 2) gives 2 and counts 1; the other way round it gives -2 and counts -1.
  const double side = (to.x - from.x) * (point.y - from.y) - (point.x - from.x) * (to.y - from.y);
  if (from.y <= point.y) return side > 0 ? 1 : 0;
  return side < 0 ? -1 : 0;
}

double distance(Point point, Point from, Point to) {
  const Point along = to - from;
  const double length = along.x * along.x + along.y * along.y;
  const Point off = point - from;
  // Held between 0 and 1, so that beyond an end the distance is measured to that end. A piece
  // without length is measured as a point.
  const double part = length == 0 ? 0 : std::clamp((off.x * along.x + off.y * along.y) / length, 0.0, 1.0);
  const Point gap = off - along * part;
  return std::hypot(gap.x, gap.y);
}

// Calls `line` with the two ends of every straight piece, curves cut into some.
template <class Line>
void forEachLine(const std::vector<Path::Step>& steps, bool closeAll, Line line) {
  constexpr int CURVE_PARTS = 16;
  Point at;
  Point start;
  for (const Path::Step& step : steps) {
    if (step.kind == Path::Kind::Move) {
      // An outline left open is closed before the next begins. Where it was closed already, this
      // piece has no length and changes no count.
      if (closeAll) line(at, start);
      start = step.to;
    } else if (step.kind == Path::Kind::Curve) {
      Point before = at;
      for (int part = 1; part <= CURVE_PARTS; ++part) {
        const Point next = curvePoint(at, step, static_cast<double>(part) / CURVE_PARTS);
        line(before, next);
        before = next;
      }
    } else {
      // Close steps come here too, as they carry the start of their outline as their end.
      line(at, step.to);
    }
    // Must wait until the step is done, as all parts of a curve are reckoned from its beginning.
    at = step.to;
  }
  if (closeAll) line(at, start);
}

}  // namespace

Path& Path::moveTo(double x, double y) {
  _steps.push_back({Kind::Move, {}, {}, {x, y}});
  return *this;
}

Path& Path::lineTo(double x, double y) {
  if (empty()) return moveTo(x, y);
  _steps.push_back({Kind::Line, {}, {}, {x, y}});
  return *this;
}

Path& Path::quadTo(double controlX, double controlY, double x, double y) {
  if (empty()) moveTo(controlX, controlY);
  const Point control{controlX, controlY};
  const Point to{x, y};
  // A quadratic curve is the cubic one whose handles lie two thirds of the way from each end to
  // the single control point: 0, 3, 6 becomes 0, 2, 4, 6.
  _steps.push_back({Kind::Curve, mix(_steps.back().to, control, 2.0 / 3), mix(to, control, 2.0 / 3), to});
  return *this;
}

Path& Path::curveTo(double control1X, double control1Y, double control2X, double control2Y, double x, double y) {
  if (empty()) moveTo(control1X, control1Y);
  _steps.push_back({Kind::Curve, {control1X, control1Y}, {control2X, control2Y}, {x, y}});
  return *this;
}

Path& Path::arc(Point centre, double radius, double fromDegrees, double toDegrees) {
  constexpr double DEGREE = std::numbers::pi / 180;
  double sweep = toDegrees - fromDegrees;
  if (!std::isfinite(sweep)) return *this;
  // Further turns would only draw the same circle again.
  if (std::abs(sweep) > 720) sweep = std::fmod(sweep, 360) + std::copysign(360, sweep);
  // No part spans more than a quarter turn. The small amount taken off keeps a rounding error from
  // splitting 90 degrees in two, and a sweep of 0 still has one part to divide by.
  const int parts = std::max(1, static_cast<int>(std::ceil(std::abs(sweep) / 90 - 1e-9)));
  const double step = sweep / parts * DEGREE;
  // Has the sign of the step, so the handles point the right way in either direction. For 90
  // degrees and radius 1 it is about 0.5523, the same as QUARTER.
  const double handle = 4.0 / 3 * std::tan(step / 4) * radius;
  const auto at = [&](double angle) { return centre + Point{std::cos(angle), std::sin(angle)} * radius; };
  double angle = fromDegrees * DEGREE;
  lineTo(at(angle).x, at(angle).y);
  for (int part = 0; part < parts; ++part, angle += step) {
    const double end = angle + step;
    const Point control1 = at(angle) + Point{-std::sin(angle), std::cos(angle)} * handle;
    const Point control2 = at(end) - Point{-std::sin(end), std::cos(end)} * handle;
    curveTo(control1.x, control1.y, control2.x, control2.y, at(end).x, at(end).y);
  }
  return *this;
}

Path& Path::close() {
  if (empty()) return *this;
  // The present point is again where this outline began.
  const auto begin =
      std::find_if(_steps.rbegin(), _steps.rend(), [](const Step& step) { return step.kind == Kind::Move; });
  const Point start = (begin != _steps.rend() ? *begin : _steps.front()).to;
  _steps.push_back({Kind::Close, {}, {}, start});
  return *this;
}

Path& Path::rect(const Rect& rect) {
  return moveTo(rect.left(), rect.top())
      .lineTo(rect.right(), rect.top())
      .lineTo(rect.right(), rect.bottom())
      .lineTo(rect.left(), rect.bottom())
      .close();
}

Path& Path::roundRect(const Rect& rect, double corner) {
  // Halved, as the corner is a whole ellipse, and limited to each side by itself: a corner of 20
  // on a rectangle of 100 by 10 reaches 10 across and 5 down.
  const double across = std::min(corner, rect.width) / 2;
  const double down = std::min(corner, rect.height) / 2;
  if (across <= 0 || down <= 0) return this->rect(rect);
  const double dx = across * (1 - QUARTER);
  const double dy = down * (1 - QUARTER);
  const double l = rect.left();
  const double t = rect.top();
  const double r = rect.right();
  const double b = rect.bottom();
  return moveTo(l + across, t)
      .lineTo(r - across, t)
      .curveTo(r - dx, t, r, t + dy, r, t + down)
      .lineTo(r, b - down)
      .curveTo(r, b - dy, r - dx, b, r - across, b)
      .lineTo(l + across, b)
      .curveTo(l + dx, b, l, b - dy, l, b - down)
      .lineTo(l, t + down)
      .curveTo(l, t + dy, l + dx, t, l + across, t)
      .close();
}

// So large a corner is cut to the full width and height, and the straight lines between the
// quarters shrink to nothing.
Path& Path::ellipse(const Rect& around) { return roundRect(around, std::max(around.width, around.height)); }

Rect Path::bounds() const {
  Extent extent;
  Point at;
  for (const Step& step : _steps) {
    // A move that draws nothing counts all the same, as the point it is.
    extent.add(step.to);
    if (step.kind == Kind::Curve) {
      // The whole point may be added though only one axis turns there, since it lies on the curve.
      const auto turn = [&](double t) { extent.add(curvePoint(at, step, t)); };
      forEachTurn(at.x, step.control1.x, step.control2.x, step.to.x, turn);
      forEachTurn(at.y, step.control1.y, step.control2.y, step.to.y, turn);
    }
    at = step.to;
  }
  return extent.rect();
}

// The exact comparison also fixes the order: the same rectangle begun at another corner or left
// unclosed does not count.
bool Path::isRect() const { return _steps.size() == 5 && _steps == Path().rect(bounds())._steps; }

bool Path::contains(Point point) const {
  int turns = 0;
  forEachLine(_steps, true, [&](Point from, Point to) { turns += crossing(point, from, to); });
  return turns != 0;
}

bool Path::passes(Point point, double within) const {
  bool near = false;
  forEachLine(_steps, false, [&](Point from, Point to) { near = near || distance(point, from, to) <= within; });
  return near;
}

Path& Path::add(const Path& other) {
  _steps.insert(_steps.end(), other._steps.begin(), other._steps.end());
  return *this;
}

Path Path::mapped(const std::function<Point(Point)>& map) const {
  Path path = *this;
  // For a matrix this is exact, as moving the handles moves the whole curve alike; under a map
  // that bends, only the ends are sure to land where it puts them.
  for (Step& step : path._steps) step = {step.kind, map(step.control1), map(step.control2), map(step.to)};
  return path;
}

Path Path::mapped(const Matrix& matrix) const {
  return mapped([&](Point point) { return matrix.map(point); });
}

}  // namespace om
