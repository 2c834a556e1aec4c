/*
 * Draws shapes, solids, angles, clocks and things to be measured, each from the numbers or the
 * word of a Wish. Every public function makes a PictureSheet, lays its parts on it from back to
 * front and returns the PNG bytes. They index their numbers unchecked, so the Wish must already
 * have as many as they read. Directions come from turned(), where y grows downwards.
 */
#include <algorithm>
#include <cmath>
#include <map>

#include "server/assessment/PictureKinds.hpp"

namespace om::pictureKinds {

namespace {

constexpr double SHAPE = 180;

// 0 degrees points right, 90 down and -90 up, so growing angles go clockwise.
Point turned(double degrees, double length) {
  return Point{std::cos(degrees * M_PI / 180), std::sin(degrees * M_PI / 180)} * length;
}

Path polygon(const std::vector<Point>& corners) {
  Path path;
  for (std::size_t i = 0; i < corners.size(); ++i)
    i == 0 ? path.moveTo(corners[i].x, corners[i].y) : path.lineTo(corners[i].x, corners[i].y);
  return path.close();
}

Path regular(int corners) {
  std::vector<Point> points;
  points.reserve(static_cast<std::size_t>(corners));
  // Begins at the top, hence the -90. The radius is 84, so the first corner is at (90, 6), and the
  // 6 units left over make room for the outline.
  for (int i = 0; i < corners; ++i)
    points.push_back(Point{SHAPE / 2, SHAPE / 2} + turned(360.0 * i / corners - 90, SHAPE / 2 - 6));
  return polygon(points);
}

const std::map<std::string, Path>& flatShapes() {
  static const std::map<std::string, Path> SHAPES = {
      {"triangle", polygon({{90, 18}, {172, 160}, {8, 160}})},
      {"square", Path().rect({20, 20, 140, 140})},
      {"rectangle", Path().rect({6, 42, 168, 96})},
      {"circle", Path().ellipse({10, 10, 160, 160})},
      {"rhombus", polygon({{90, 6}, {150, 90}, {90, 174}, {30, 90}})},
      {"trapezoid", polygon({{52, 40}, {128, 40}, {174, 140}, {6, 140}})},
      {"parallelogram", polygon({{50, 44}, {176, 44}, {130, 136}, {4, 136}})},
      {"pentagon", regular(5)},
      {"hexagon", regular(6)},
      {"octagon", regular(8)},
  };
  return SHAPES;
}

// False for an unknown name, before anything is drawn.
bool drawSolid(PictureSheet& sheet, const std::string& name) {
  const Style face = filled(tones::ONES.face);
  const Style light = filled(tones::ONES.light);
  if (name == "cube") {
    sheet.draw(Path().rect({16, 56, 108, 108}), face);
    sheet.draw(polygon({{16, 56}, {56, 18}, {164, 18}, {124, 56}}), light);
    sheet.draw(polygon({{124, 56}, {164, 18}, {164, 126}, {124, 164}}), filled(0x4A8CC8));
  } else if (name == "cylinder") {
    sheet.draw(Path().moveTo(34, 36).lineTo(34, 144).curveTo(34, 176, 146, 176, 146, 144).lineTo(146, 36).close(),
               face);
    // Its middle is at y 36, where the body ends, so it covers the body's straight upper edge.
    sheet.draw(Path().ellipse({34, 14, 112, 44}), light);
  } else if (name == "cone") {
    // The lower edge bulges towards the viewer; the curve drawn next is the far side of the base
    // and has no inside, so the body shows through.
    sheet.draw(Path().moveTo(90, 10).lineTo(24, 142).curveTo(24, 178, 156, 178, 156, 142).close(), face);
    sheet.draw(Path().moveTo(24, 142).curveTo(24, 112, 156, 112, 156, 142),
               Style{std::nullopt, Pen{2, {EDGE, 0.6}, {8, 7}}});
  } else if (name == "sphere") {
    sheet.draw(Path().ellipse({12, 12, 156, 156}), face);
    sheet.draw(Path().ellipse({42, 32, 56, 40}), fill(tones::ONES.light));
  } else {
    return false;
  }
  return true;
}

// One unit cube seen from above its corner; `at` is the front corner of its top.
void drawUnitCube(PictureSheet& sheet, Point at) {
  constexpr double X = 26;
  constexpr double Y = 15;
  constexpr double Z = 30;
  // The top is a rhombus 52 wide and 30 high. X, Y and Z are also the steps between cubes in
  // cubes(); if one changes without the other, the cubes no longer meet.
  const Point back = at - Point{0, 2 * Y};
  const Point left = at - Point{X, Y};
  const Point right = at + Point{X, -Y};
  const Point down{0, Z};
  sheet.draw(polygon({at, left, back, right}), fill(tones::ONES.light).withLine(2, EDGE));
  sheet.draw(polygon({at, left, left + down, at + down}), fill(tones::ONES.face).withLine(2, EDGE));
  sheet.draw(polygon({at, right, right + down, at + down}), fill(0x4A8CC8).withLine(2, EDGE));
}

}  // namespace

std::string shape(const Wish& wish) {
  PictureSheet sheet(SHAPE, SHAPE, wish.density);
  if (const auto flat = flatShapes().find(wish.word); flat != flatShapes().end()) {
    sheet.draw(flat->second, filled(tones::TENS.face, tones::TENS.edge));
    return sheet.png();
  }
  // The empty string makes drawNamed() return nothing.
  return drawSolid(sheet, wish.word) ? sheet.png() : "";
}

std::string sides(const Wish& wish) {
  // The longer side gets 230 units: for sides-5-3 a unit is 46 and the rectangle 230 by 138. The 1
  // prevents a division by zero when both are 0.
  const double unit = 230.0 / std::max({wish[0], wish[1], 1});
  const double width = std::max(wish[0] * unit, 60.0);
  // Keeps room for the text, at the cost of the proportions: sides-3-5 would be 230 high and is
  // cut to 160.
  const double height = std::max(std::min(wish[1] * unit, 160.0), 50.0);
  PictureSheet sheet(width + 170, height + 50, wish.density);
  sheet.draw(Path().rect({85, 40, width, height}), filled(tones::HUNDREDTHS.face));
  sheet.write(std::to_string(wish[0]) + " cm", {85 + width / 2, 18}, 26, LETTERS);
  sheet.write(std::to_string(wish[1]) + " cm", {85 + width + 42, 40 + height / 2}, 26, LETTERS);
  return sheet.png();
}

std::string angle(const Wish& wish) {
  constexpr double ARM = 170;
  PictureSheet sheet(2 * ARM + 20, ARM + 30, wish.density);
  // An arm's length is free on both sides, because at 180 degrees the turned arm points left.
  const Point corner{ARM + 10, ARM + 14};
  // Negative, so that the angle opens upwards from the arm on the right: angle-60 ends 85 to the
  // right of the corner and about 147 above it.
  const Point end = corner + turned(-wish[0], ARM);
  Path opening;
  opening.moveTo(corner.x, corner.y).arc(corner, 44, -wish[0], 0).close();
  // A right angle gets a square instead of the arc.
  if (wish[0] == 90) opening = Path().rect({corner.x, corner.y - 30, 30, 30});
  sheet.draw(opening, fill(tones::TENTHS.face).withLine(2, tones::TENS.edge));
  sheet.draw(Path().moveTo(end.x, end.y).lineTo(corner.x, corner.y).lineTo(corner.x + ARM, corner.y), line(5, EDGE));
  return sheet.png();
}

std::string cubes(const Wish& wish) {
  const auto [length, width, height] = std::array{wish[0], wish[1], wish[2]};
  // The 26, 15 and 30 are the steps of drawUnitCube(), and 4 units stay free on each side:
  // cubes-4-3-2 needs 190 by 173.
  PictureSheet sheet((length + width) * 26 + 8, (length + width) * 15 + height * 30 + 8, wish.density);
  // The order matters, as later cubes cover earlier ones: from the lowest layer up, and in each
  // layer from the back to the front. A larger x lies further right and nearer, a larger y further
  // left and nearer.
  for (int z = 0; z < height; ++z) {
    for (int y = 0; y < width; ++y) {
      for (int x = 0; x < length; ++x)
        drawUnitCube(sheet, {width * 26 + 4 + (x - y) * 26.0, 34 + (x + y) * 15.0 + (height - 1 - z) * 30.0});
    }
  }
  return sheet.png();
}

std::string clock(const Wish& wish) {
  constexpr double SIZE = 240;
  PictureSheet sheet(SIZE, SIZE, wish.density);
  const Point centre{SIZE / 2, SIZE / 2};
  sheet.draw(Path().ellipse({4, 4, SIZE - 8, SIZE - 8}), fill(tones::WHITE).withLine(6, EDGE));
  // Counts from 1 to 60 rather than from 0, so that the top gets 12. Every fifth mark is longer
  // and thicker and has a number.
  for (int i = 1; i <= 60; ++i) {
    const Point from = centre + turned(i * 6 - 90, 108);
    const Point to = centre + turned(i * 6 - 90, i % 5 == 0 ? 100 : 104);
    sheet.draw(Path().moveTo(from.x, from.y).lineTo(to.x, to.y), line(i % 5 == 0 ? 4 : 2, EDGE));
    if (i % 5 == 0) sheet.write(i / 5, centre + turned(i * 6 - 90, 83), 24, LETTERS);
  }
  // The hour hand moves on with the minutes: at 7:30 it stands at 7.5 * 30 - 90 = 135 degrees,
  // halfway between 7 and 8, and the minute hand at 90, straight down.
  const Point hour = centre + turned((wish[0] % 12 + wish[1] / 60.0) * 30 - 90, 44);
  const Point minute = centre + turned(wish[1] * 6 - 90, 67);
  sheet.draw(Path().moveTo(centre.x, centre.y).lineTo(hour.x, hour.y), line(10, LETTERS));
  sheet.draw(Path().moveTo(centre.x, centre.y).lineTo(minute.x, minute.y), line(5, 0xC2452F));
  // Comes last to cover the ends of both hands.
  sheet.draw(Path().ellipse({centre.x - 8, centre.y - 8, 16, 16}), fill(LETTERS));
  return sheet.png();
}

// strip() and ruler() must share this, and both keep to density 1, or strip-5 wouldn't reach from
// 0 to 5 on the ruler.
constexpr double MEASURED_CM = 40;  // of what is measured with the ruler that the pupil moves

std::string strip(const Wish& wish) {
  PictureSheet sheet(wish[0] * MEASURED_CM, 44, 1);
  // The outline is 3 wide, so an inset of 1.5 lets it end exactly at the border of the sheet.
  sheet.draw(Path().rect({1.5, 1.5, wish[0] * MEASURED_CM - 3, 41}),
             filled(tones::HUNDREDS.face, tones::HUNDREDS.edge));
  return sheet.png();
}

std::string ruler(const Wish& wish) {
  // Leaves space at both ends for the numbers, which are centred on their marks.
  constexpr double MARGIN = 16;
  const double right = wish[0] * MEASURED_CM + 2 * MARGIN;
  PictureSheet sheet(right, 64, 1);
  sheet.draw(Path().rect({1.5, 1.5, right - 3, 61}), filled(tones::CREAM, tones::SAND_EDGE));
  for (int i = 0; i <= wish[0]; ++i) {
    const double x = MARGIN + i * MEASURED_CM;
    sheet.draw(Path().moveTo(x, 2).lineTo(x, 20), line(PEN, LETTERS));
    sheet.write(i, {x, 40}, 24, LETTERS);
  }
  return sheet.png();
}

std::string pencil(const Wish& wish) {
  constexpr double CM = 64;
  constexpr double LEFT = 20;
  // The ruler goes at least one centimetre beyond the tip and is never shorter than 6: pencil-2-7
  // gets 8.
  const int length = std::max(wish[1] + 1, 6);
  PictureSheet sheet(length * CM + 2 * LEFT, 150, wish.density);
  // For pencil-2-7 the pencil goes from 148 to 468. min() keeps the start from lying behind the
  // tip.
  const double from = LEFT + std::min(wish[0], wish[1]) * CM;
  const double to = LEFT + wish[1] * CM;
  // The last 34 units belong to the wooden tip; the 2.0 keeps a width above zero when start and
  // end are the same.
  sheet.draw(Path().rect({from, 18, std::max(to - from - 34, 2.0), 36}), filled(tones::SUN, tones::SUN_EDGE));
  sheet.draw(Path().rect({from, 18, 14, 36}), filled(0xF2705E, 0xA8382A));
  sheet.draw(polygon({{to - 34, 18}, {to, 36}, {to - 34, 54}}), filled(tones::SAND, tones::SAND_EDGE));
  // Ends at the same point as the wood, exactly above the mark that is to be read.
  sheet.draw(polygon({{to - 11, 30}, {to, 36}, {to - 11, 42}}), fill(LETTERS));
  sheet.draw(Path().rect({2, 66, length * CM + 2 * LEFT - 4, 80}), filled(tones::CREAM, tones::SAND_EDGE));
  for (int i = 0; i <= length; ++i) {
    sheet.draw(Path().moveTo(LEFT + i * CM, 66).lineTo(LEFT + i * CM, 88), line(PEN, LETTERS));
    // Half centimetres get a shorter mark, but there is none after the last number.
    if (i < length)
      sheet.draw(Path().moveTo(LEFT + (i + 0.5) * CM, 66).lineTo(LEFT + (i + 0.5) * CM, 78), line(2, LETTERS));
    sheet.write(i, {LEFT + i * CM, 108}, 26, LETTERS);
  }
  return sheet.png();
}

}  // namespace om::pictureKinds
