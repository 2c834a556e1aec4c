/*
 * Turns the lines of an outline into shapes that, when filled, look like the stroke of a pen. Each
 * part is first cut into dashes if the pen has usable ones, and every piece then goes through the
 * same Stroker. It walks along the left side, reverses its points and walks along the left side
 * again, which is now the other one. An open piece becomes one shape with both ends; a closed one
 * becomes two rings in opposite directions, which cancel out in the middle under the non-zero
 * rule.
 */
#include "platform/raster/Stroke.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace om {

namespace {

double lengthOf(Point way) { return std::sqrt(way.x * way.x + way.y * way.y); }

class Stroker {
 public:
  Stroker(const Pen& pen, double zoom) : _half(pen.width / 2), _round(pen.roundEnds), _zoom(zoom) {
    constexpr double OFF = 0.1;  // pixels between an arc and its lines
    constexpr double WIDEST = 1e4;
    // An arc of this angle stands off its chord by OFF pixels. For a radius of 10 pixels it is
    // about 0.283 radians.
    _turn = 2 * std::acos(1 - OFF / std::clamp(_half * zoom, OFF, WIDEST));
  }

  void add(Outline& result, const Outline::Part& way) {
    takeWay(way);
    if (_points.size() < 2) {
      // All points fell together: a round pen leaves a dot, as for a dash of length 0, but a lone
      // move leaves nothing.
      if (_round && (way.closed || way.points.size() > 1)) result.parts.push_back({dot(_points.front()), true});
      return;
    }
    std::vector<Point> around;
    addSide(around);
    if (_closed) {
      result.parts.push_back({std::exchange(around, {}), true});
    } else {
      addEnd(around);
    }
    // Only now, since the first side and its end read the points in their old order. Afterwards
    // addEnd finds the former beginning at the back.
    turnBack();
    addSide(around);
    if (!_closed) addEnd(around);
    result.parts.push_back({std::move(around), true});
  }

 private:
  // Without points that lie upon each other.
  void takeWay(const Outline::Part& way) {
    constexpr double NEAR = 1e-3;  // pixels
    _points.clear();
    for (const Point point : way.points) {
      if (_points.empty() || lengthOf(point - _points.back()) * _zoom > NEAR) _points.push_back(point);
    }
    if (way.closed && _points.size() > 1 && lengthOf(_points.front() - _points.back()) * _zoom <= NEAR) {
      _points.pop_back();
    }
    _closed = way.closed && _points.size() > 2;
    // Two points enclose nothing, so the way there and back is drawn as an open one with three
    // points.
    if (way.closed && _points.size() == 2) _points.push_back(_points.front());
    findLines();
  }

  void turnBack() {
    std::reverse(_points.begin(), _points.end());
    findLines();
  }

  void findLines() {
    _lines.clear();
    for (std::size_t index = 0; index < _points.size(); ++index) {
      // The last line leads back to the first point. It counts only for closed ways; open ones end
      // with the line before it.
      const Point way = _points[(index + 1) % _points.size()] - _points[index];
      const double length = lengthOf(way);
      _lines.push_back({length > 0 ? way * (1 / length) : Point{}, length});
    }
  }

  struct Line {
    Point way;  // of length 1
    double length;
  };

  // From the middle to the edge at the left hand.
  [[nodiscard]] Point aside(Point way) const { return Point{way.y, -way.x} * _half; }

  void addSide(std::vector<Point>& around) const {
    const std::size_t last = _points.size() - 1;
    if (!_closed) around.push_back(_points.front() + aside(_lines.front().way));
    for (std::size_t index = _closed ? 0 : 1; index < (_closed ? last + 1 : last); ++index) {
      addJoint(around, _points[index], _lines[index == 0 ? last : index - 1], _lines[index]);
    }
    if (!_closed) around.push_back(_points.back() + aside(_lines[last - 1].way));
  }

  void addJoint(std::vector<Point>& around, Point at, const Line& before, const Line& after) const {
    constexpr double LONGEST_TIP = 10;  // widths of the pen
    constexpr double SMOOTH = 0.05;     // pixels that a tip may stand out where no corner is to be seen
    const double cross = before.way.x * after.way.y - before.way.y * after.way.x;
    const double along = before.way.x * after.way.x + before.way.y * after.way.y;
    const Point from = aside(before.way);
    const Point to = aside(after.way);
    // How far the corner's tip lies from the point, in halves of the pen's width: 1 straight on,
    // about 1.41 at a right angle, endless where the line turns back.
    const double tip = along > -1 ? std::sqrt(2 / (1 + along)) : HUGE_VAL;
    const bool inside = cross < 0;
    const bool smooth = (tip - 1) * _half * _zoom < SMOOTH;
    // The inner corner lies this far back along both lines, and each joint may use only half of a
    // line. At a right angle with a half width of 5, both must be at least 10 long.
    const bool fits = _half * std::sqrt(tip * tip - 1) <= std::min(before.length, after.length) / 2;
    if (smooth || (inside ? fits : !_round && tip <= LONGEST_TIP)) {
      // Both sides meet in one point. From (1, 0) to (0, 1) with a half width of 5, the asides (0,
      // -5) and (5, 0) add up to (5, -5).
      around.push_back(at + (from + to) * (1 / (1 + along)));
      return;
    }
    around.push_back(at + from);
    if (inside) {
      // Where the inner corner does not fit, going over the point itself lets both lines keep
      // their full width up to the joint.
      around.push_back(at);
    } else if (_round) {
      // Where the line turns straight back, the sign of 0 says nothing.
      addArc(around, at, from, std::abs(std::atan2(cross, along)));
    }
    around.push_back(at + to);
  }

  void addEnd(std::vector<Point>& around) const {
    if (_round) addArc(around, _points.back(), aside(_lines[_points.size() - 2].way), std::numbers::pi);
  }

  // What lies between the two ends of the arc.
  void addArc(std::vector<Point>& around, Point centre, Point from, double angle) const {
    // A half circle with a radius of 10 pixels takes 12 parts, and so 11 points between its ends,
    // which the callers add.
    const int parts = static_cast<int>(std::ceil(std::abs(angle) / _turn));
    const double cos = std::cos(angle / parts);
    const double sin = std::sin(angle / parts);
    for (int part = 1; part < parts; ++part) {
      from = {from.x * cos - from.y * sin, from.x * sin + from.y * cos};
      around.push_back(centre + from);
    }
  }

  [[nodiscard]] std::vector<Point> dot(Point centre) const {
    std::vector<Point> around{centre + Point{_half, 0}};
    addArc(around, centre, {_half, 0}, 2 * std::numbers::pi);
    return around;
  }

  double _half;
  bool _round;
  double _zoom;
  double _turn;  // between two points of an arc
  std::vector<Point> _points;
  std::vector<Line> _lines;  // from each point to the next
  bool _closed = false;
};

// The pieces that are drawn.
std::vector<Outline::Part> dashed(const Outline::Part& way, const std::vector<double>& dashes) {
  std::vector<Outline::Part> result;
  std::vector<Point> points = way.points;
  if (way.closed) points.push_back(points.front());
  // Counts on without starting over, even numbers being drawn. With an odd number of lengths,
  // dashes and gaps therefore change places each round.
  std::size_t dash = 0;
  double left = dashes.front();
  const auto drawn = [&] { return dash % 2 == 0; };
  if (drawn()) result.push_back({{points.front()}});
  for (std::size_t index = 1; index < points.size(); ++index) {
    const Point from = points[index - 1];
    const Point line = points[index] - from;
    const double length = lengthOf(line);
    double at = 0;
    // With dashes of 4 and 2, a line of 10 is drawn from 0 to 4 and from 6 to 10. A dash ending
    // just at the corner is finished on the next line.
    while (at + left < length) {
      at += left;
      const Point edge = from + line * (at / length);
      if (drawn()) result.back().points.push_back(edge);
      ++dash;
      left = dashes[dash % dashes.size()];
      if (drawn()) result.push_back({{edge}});
    }
    // The rest is carried over, so that the pattern runs on around corners.
    left -= length - at;
    if (drawn()) result.back().points.push_back(points[index]);
  }
  return result;
}

bool usable(const std::vector<double>& dashes, double zoom) {
  constexpr double SHORTEST = 0.05;  // pixels to a round of dashes
  double sum = 0;
  for (const double length : dashes) {
    // Written this way round, it also turns away NaN.
    if (!(length >= 0)) return false;
    sum += length;
  }
  // A sum of 0 would keep dashed going round forever. An empty list fails here too, before its
  // front is read.
  return sum * zoom > SHORTEST;
}

}  // namespace

Outline stroked(const Outline& way, const Pen& pen, double zoom) {
  Outline result;
  Stroker stroker(pen, zoom);
  const bool dashes = usable(pen.dashes, zoom);
  for (const auto& part : way.parts) {
    if (!dashes) {
      stroker.add(result, part);
      continue;
    }
    for (const auto& piece : dashed(part, pen.dashes)) stroker.add(result, piece);
  }
  return result;
}

}  // namespace om
