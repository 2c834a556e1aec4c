/*
 * Maps a path's points through the matrix and strings them into parts, cutting curves into lines
 * on the way. A move begins a part, other steps go on from its last point, and a close only marks
 * it. Curves are cut after the mapping, so zoom covers only later scaling.
 */
#include "platform/raster/Outline.hpp"

#include <algorithm>
#include <cmath>

namespace om {

namespace {

void addCurve(std::vector<Point>& points, Point control1, Point control2, Point to, double zoom, Outline::Use use) {
  constexpr double FINENESS = 15;  // keeps the lines within a twentieth of a pixel
  constexpr double MOST_LINES = 200;
  const Point from = points.back();
  const Point first = from - control1 * 2 + control2;
  const Point second = control1 - control2 * 2 + to;
  const auto square = [](Point way) { return way.x * way.x + way.y * way.y; };
  const double bend = std::sqrt(std::max(square(first), square(second)));
  // The count grows with the root of the bend: 10 at zoom 1 gives the root of 150, about 12.2, so
  // 13 lines.
  const int lines = static_cast<int>(std::clamp(std::ceil(std::sqrt(FINENESS * bend * zoom)), 1.0, MOST_LINES));
  const auto add = [&](double t) {
    const double s = 1 - t;
    points.push_back(from * (s * s * s) + control1 * (3 * s * s * t) + control2 * (3 * s * t * t) + to * (t * t * t));
  };
  constexpr double END = 0.05;  // of a line
  const bool ends = use == Outline::Use::Stroke && bend > 0;
  if (ends) add(END / lines);
  for (int line = 1; line < lines; ++line) add(static_cast<double>(line) / lines);
  if (ends) add(1 - END / lines);
  points.push_back(to);
}

}  // namespace

Outline::Outline(const Path& path, const Matrix& matrix, double zoom, Use use) {
  for (const auto& [kind, control1, control2, to] : path.steps()) {
    if (kind == Path::Kind::Move || parts.empty()) {
      parts.push_back({{matrix.map(to)}});
      continue;
    }
    // After a close the pen is back at that part's first point, so a step that is no move begins a
    // new part there.
    if (parts.back().closed) parts.push_back({{parts.back().points.front()}});
    auto& points = parts.back().points;
    if (kind == Path::Kind::Curve) {
      addCurve(points, matrix.map(control1), matrix.map(control2), matrix.map(to), zoom, use);
    } else if (kind == Path::Kind::Close) {
      parts.back().closed = true;
    } else {
      points.push_back(matrix.map(to));
    }
  }
}

}  // namespace om
