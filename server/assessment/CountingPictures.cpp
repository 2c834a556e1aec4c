/*
 * Draws the pictures that go with counting, place value and money, such as rows of things, plates
 * of balls, ten frames, blocks and coins. A function outside the unnamed namespace takes a Wish,
 * finds the size of its sheet from the wished numbers or uses a fixed one, has the helpers draw on
 * the sheet and returns what its png() gives. The helpers keep nothing between calls; they get the
 * sheet and a centre or corner in its units, y growing downwards. What is drawn later lies over
 * what was drawn before, so the order of the drawing calls is part of each picture.
 */
#include <algorithm>
#include <cmath>

#include "server/assessment/PictureKinds.hpp"

namespace om::pictureKinds {

namespace {

// THING must stay below SPACE: 56 in cells of 68 leaves 12 between neighbours. The shapes with
// fixed offsets, such as the apple, don't follow THING and would have to be changed by hand.
constexpr double THING = 56;
// The side of the sheets for a counter and a single coin, and also the size above which drawCoin
// adds its inner ring and larger letters.
constexpr double COUNTER = 60;
constexpr double SPACE = 68;  // from one thing to the next
constexpr Colour CORAL = 0xF2705E;
constexpr Colour CORAL_EDGE = 0xA8382A;

// Goes round in ten steps of 36 degrees, from -90, which is straight up. Even steps lie on the
// radius and odd ones at half of it, which gives five points.
Path starAround(Point centre, double radius) {
  Path path;
  for (int i = 0; i < 10; ++i) {
    const double turn = (i * 36 - 90) * M_PI / 180;
    const double far = i % 2 == 0 ? radius : radius * 0.5;
    const Point to = centre + Point{std::cos(turn), std::sin(turn)} * far;
    i == 0 ? path.moveTo(to.x, to.y) : path.lineTo(to.x, to.y);
  }
  return path.close();
}

// The size is the diameter, not the radius, here and in the dots, balls and coins.
Path circle(Point centre, double size) {
  return Path().ellipse({centre.x - size / 2, centre.y - size / 2, size, size});
}

void drawDot(PictureSheet& sheet, Point centre, double size) {
  sheet.draw(circle(centre, size), filled(tones::ONES.face));
}

// A beach ball with three white parts, which is no dot.
void drawBall(PictureSheet& sheet, Point centre, double size) {
  // Gives a point by its angle and its share of the ball's radius: 1 is on the rim, 0.35 well
  // inside.
  const auto at = [&](double degrees, double far) {
    const double turn = degrees * M_PI / 180;
    return centre + Point{std::cos(turn), std::sin(turn)} * (far * size / 2);
  };
  // This is 1 / cos(30°): the tangents to the rim at both ends of a 60 degree part meet there, so
  // the bent edge follows the rim closely. A part of another width needs another value.
  constexpr double BEYOND = 1.155;  // where a part's edge is bent to
  // The white parts meet here, above the middle and a little to the left, so that the ball seems
  // turned.
  const Point top = at(-110, 0.35);
  sheet.draw(circle(centre, size), fill(CORAL));
  for (const double from : {0.0, 120.0, 240.0}) {
    const Point begin = at(from, 1);
    const Point bend = at(from + 30, BEYOND);
    const Point end = at(from + 60, 1);
    sheet.draw(Path().moveTo(top.x, top.y).lineTo(begin.x, begin.y).quadTo(bend.x, bend.y, end.x, end.y).close(),
               fill(tones::WHITE));
  }
  // The rim comes last, to cover the outer edges of the white parts, which only roughly follow the
  // circle.
  sheet.draw(circle(centre, size), line(PEN, CORAL_EDGE));
}

// All offsets are from the centre and keep the apple within about 28 of it, half of THING. Stem
// and leaf come first, so that the fruit lies over their lower ends.
void drawApple(PictureSheet& sheet, Point c) {
  sheet.draw(Path().moveTo(c.x, c.y - 14).quadTo(c.x, c.y - 24, c.x + 6, c.y - 28), line(4, 0x7A5230));
  sheet.draw(Path()
                 .moveTo(c.x + 3, c.y - 18)
                 .quadTo(c.x + 10, c.y - 30, c.x + 20, c.y - 24)
                 .quadTo(c.x + 14, c.y - 14, c.x + 3, c.y - 18)
                 .close(),
             fill(tones::HUNDREDS.face));
  Path fruit;
  fruit.moveTo(c.x, c.y - 13).curveTo(c.x + 14, c.y - 24, c.x + 27, c.y - 12, c.x + 24, c.y + 4);
  // The left half mirrors the right one: the same offsets in x with the other sign, in reverse
  // order. A change on one side has to be made on the other too.
  fruit.curveTo(c.x + 21, c.y + 22, c.x + 10, c.y + 28, c.x, c.y + 23);
  fruit.curveTo(c.x - 10, c.y + 28, c.x - 21, c.y + 22, c.x - 24, c.y + 4);
  fruit.curveTo(c.x - 27, c.y - 12, c.x - 14, c.y - 24, c.x, c.y - 13).close();
  sheet.draw(fruit, filled(CORAL, CORAL_EDGE));
}

// The fish looks to the left. Its tail is drawn first, because its tip at x + 12 has to vanish
// under the body, which reaches to x + 16.
void drawFish(PictureSheet& sheet, Point c) {
  sheet.draw(Path().moveTo(c.x + 12, c.y).lineTo(c.x + 28, c.y - 15).lineTo(c.x + 28, c.y + 15).close(),
             filled(tones::TENS.light, tones::TENS.edge));
  sheet.draw(Path().ellipse({c.x - 28, c.y - 17, 44, 34}), filled(tones::TENS.face, tones::TENS.edge));
  sheet.draw(Path().ellipse({c.x - 20, c.y - 7, 7, 7}), fill(LETTERS));
}

void drawLeaf(PictureSheet& sheet, Point c) {
  Path leaf;
  leaf.moveTo(c.x - 22, c.y + 22).curveTo(c.x - 30, c.y - 10, c.x - 4, c.y - 28, c.x + 24, c.y - 24);
  leaf.curveTo(c.x + 28, c.y + 4, c.x + 10, c.y + 30, c.x - 22, c.y + 22).close();
  sheet.draw(leaf, filled(tones::HUNDREDS.face, tones::HUNDREDS.edge));
  // The vein begins at (-26, 26), outside the leaf's corner at (-22, 22), and so serves as its
  // stalk as well.
  sheet.draw(Path().moveTo(c.x - 26, c.y + 26).lineTo(c.x + 10, c.y - 10), line(PEN, tones::HUNDREDS.edge));
}

// Any word that isn't known here, the empty one too, gives a ball, at 0.8 of the usual size. A new
// thing needs its line before that.
void drawThing(PictureSheet& sheet, const std::string& thing, Point centre) {
  if (thing == "apple") return drawApple(sheet, centre);
  if (thing == "fish") return drawFish(sheet, centre);
  if (thing == "leaf") return drawLeaf(sheet, centre);
  if (thing == "star") return sheet.draw(starAround(centre, THING / 2), filled(tones::SUN, tones::SUN_EDGE));
  drawBall(sheet, centre, THING * 0.8);
}

void drawPlate(PictureSheet& sheet, const Rect& around) {
  sheet.draw(Path().ellipse(around), filled(tones::WHITE));
  sheet.draw(Path().ellipse(around.grown(-around.width / 12)), fill(tones::PALE).withLine(2, tones::PALE_EDGE));
}

// Of unit blocks: 1 and 1, 1 and 10, or 10 and 10.
void drawBlock(PictureSheet& sheet, Point at, int columns, int rows, const tones::Place& look) {
  // With units of 12 a rod of ten is 120 high and a hundred 120 by 120; blocks() counts on these
  // sizes for its steps and its sheet.
  constexpr double UNIT = 12;
  const Rect whole{at.x, at.y, columns * UNIT, rows * UNIT};
  sheet.draw(Path().rect(whole), fill(look.face));
  for (int i = 1; i < columns; ++i)
    sheet.draw(Path().moveTo(at.x + i * UNIT, whole.top()).lineTo(at.x + i * UNIT, whole.bottom()), line(1, look.edge));
  for (int i = 1; i < rows; ++i)
    sheet.draw(Path().moveTo(whole.left(), at.y + i * UNIT).lineTo(whole.right(), at.y + i * UNIT), line(1, look.edge));
  // The thick outline comes after the thin lines, to cover their ends.
  sheet.draw(Path().rect(whole), line(PEN, look.edge));
}

// One cent is copper and every other value silver. The ring is for coins larger than COUNTER:
// those of coins(), from 68 up, have it, the one of coin(), at 56, doesn't and gets smaller
// letters.
void drawCoin(PictureSheet& sheet, Point centre, int cents, double size) {
  const bool isCopper = cents == 1;
  const Colour edge = isCopper ? 0x8A4E22 : 0x5B6B78;
  const Rect around{centre.x - size / 2, centre.y - size / 2, size, size};
  sheet.draw(Path().ellipse(around), filled(isCopper ? 0xE8B48A : 0xDDE4EA, edge));
  if (size > COUNTER) sheet.draw(Path().ellipse(around.grown(-7)), line(1.5, edge));
  sheet.write(std::to_string(cents) + "¢", centre, size > COUNTER ? 24 : 20, LETTERS);
}

// Asks for the largest place first, so 350 stops at hundreds. Whatever is below 10 counts as ones,
// 0 too.
const tones::Place& placeOf(int value) {
  return value >= 1000 ? tones::THOUSANDS : value >= 100 ? tones::HUNDREDS : value >= 10 ? tones::TENS : tones::ONES;
}

// Column and row of one among many.
Point cell(int index, int columns) {
  const int row = index / columns;
  return {static_cast<double>(index % columns), static_cast<double>(row)};
}

// Seven with a longest row of 5 take 5 columns and (7 + 4) / 5 = 2 rows. For none the limits still
// give one column and one row, an empty cell, and the inner max keeps clamp's upper bound from
// falling below its lower one.
std::string inRows(const Wish& wish, int longest) {
  const int columns = std::clamp(wish[0], 1, std::max(longest, 1));
  const int rows = std::max((wish[0] + columns - 1) / columns, 1);
  PictureSheet sheet(columns * SPACE, rows * SPACE, wish.density);
  // The half moves from a cell's corner to its middle: index 6 of 5 columns is cell (1, 1), so its
  // centre is (102, 102).
  for (int i = 0; i < wish[0]; ++i) drawThing(sheet, wish.word, (cell(i, columns) + Point{0.5, 0.5}) * SPACE);
  return sheet.png();
}

}  // namespace

std::string things(const Wish& wish) { return inRows(wish, 5); }

// As nearly square as whole rows allow: 7 give a root of 2.65, so 3 columns and 3 rows, the last
// with one thing.
std::string heap(const Wish& wish) { return inRows(wish, static_cast<int>(std::ceil(std::sqrt(wish[0])))); }

std::string groups(const Wish& wish) {
  constexpr double PLATE = 150;
  constexpr double BALL = 28;
  PictureSheet sheet(wish[0] * (PLATE + 16), PLATE + 8, wish.density);
  for (int group = 0; group < wish[0]; ++group) {
    const Rect around{group * (PLATE + 16) + 8, 4, PLATE, PLATE};
    drawPlate(sheet, around);
    // Rows of three are centred on the plate both ways. With 5 balls lastRow is 1 and the second
    // row holds min(5 - 3, 3) = 2, so its balls lie 17 left and right of the middle and 17 below
    // it.
    const double lastRow = cell(wish[1] - 1, 3).y;
    for (int i = 0; i < wish[1]; ++i) {
      const Point at = cell(i, 3);
      const double inRow = std::min(wish[1] - at.y * 3, 3.0);
      drawBall(sheet, around.centre() + (at - Point{(inRow - 1) / 2, lastRow / 2}) * 34, BALL);
    }
  }
  return sheet.png();
}

// The first number is the rows, the second the columns. Dots of 34 in steps of 44 keep 10 apart,
// alike in both directions.
std::string array(const Wish& wish) {
  constexpr double STEP = 44;
  PictureSheet sheet(wish[1] * STEP, wish[0] * STEP, wish.density);
  for (int row = 0; row < wish[0]; ++row)
    for (int column = 0; column < wish[1]; ++column) drawDot(sheet, {(column + 0.5) * STEP, (row + 0.5) * STEP}, 34);
  return sheet.png();
}

// A second frame comes with the eleventh dot, and more than 20 are not shown. For 13 the first
// frame is full and the second has three dots in its upper row.
std::string tenFrame(const Wish& wish) {
  constexpr double BOX = 52;
  const int frames = wish[0] > 10 ? 2 : 1;
  PictureSheet sheet(frames * (5 * BOX + 24), 2 * BOX + 8, wish.density);
  for (int i = 0; i < frames * 10; ++i) {
    // The first frame ends at 12 + 260 = 272 and the second begins at 296, which leaves 24 between
    // them and 12 at either side.
    const Point at = cell(i % 10, 5) * BOX + Point{i < 10 ? 12 : 5 * BOX + 36, 4};
    const Rect box{at.x, at.y, BOX, BOX};
    sheet.draw(Path().rect(box), filled(tones::WHITE));
    if (i < wish[0]) drawDot(sheet, box.centre(), 38);
  }
  return sheet.png();
}

// For 347 there are 3 hundreds, 4 tens and 7 ones, the ones in (7 + 4) / 5 = 2 columns, so the
// sheet is 402 + 80 + 40 + 8 = 530 wide. Hundreds are not cut at ten: 1200 gives twelve of them.
std::string blocks(const Wish& wish) {
  const int hundreds = wish[0] / 100;
  const int tens = wish[0] / 10 % 10;
  const int ones = wish[0] % 10;
  const int columnsOfOnes = (ones + 4) / 5;
  PictureSheet sheet(hundreds * 134 + tens * 20 + columnsOfOnes * 20 + 8, 128, wish.density);
  double x = 4;
  for (int i = 0; i < hundreds; ++i, x += 134) drawBlock(sheet, {x, 4}, 10, 10, tones::HUNDREDS);
  for (int i = 0; i < tens; ++i, x += 20) drawBlock(sheet, {x, 4}, 1, 10, tones::TENS);
  for (int i = 0; i < ones; ++i) {
    // Column and row are swapped: at.x climbs and at.y moves to the right. The lowest one ends at
    // 112 + 12 = 124, level with the foot of the rods.
    const Point at = cell(i, 5) * 20;  // from below, and then the next column
    drawBlock(sheet, {x + at.y, 112 - at.x}, 1, 1, tones::ONES);
  }
  return sheet.png();
}

std::string coins(const Wish& wish) {
  constexpr double STEP = 96;
  PictureSheet sheet(static_cast<double>(wish.size()) * STEP, STEP, wish.density);
  for (std::size_t i = 0; i < wish.size(); ++i) {
    // The size doesn't follow the value: a 10 falls to the last case and is smaller than a 1, as
    // with real US coins. The largest, 90, still fits into the step of 96.
    const double size = wish[i] == 25 ? 90 : wish[i] == 5 ? 80 : wish[i] == 1 ? 74 : 68;
    drawCoin(sheet, {(static_cast<double>(i) + 0.5) * STEP, STEP / 2}, wish[i], size);
  }
  return sheet.png();
}

// Unlike the dots of array() the tiles touch, so that they make up an area. The 4 more are a
// margin of 2 on each side, for the outline.
std::string tiles(const Wish& wish) {
  constexpr double BOX = 44;
  PictureSheet sheet(wish[1] * BOX + 4, wish[0] * BOX + 4, wish.density);
  for (int row = 0; row < wish[0]; ++row)
    for (int column = 0; column < wish[1]; ++column)
      sheet.draw(Path().rect({2 + column * BOX, 2 + row * BOX, BOX, BOX}), filled(tones::HUNDREDTHS.face));
  return sheet.png();
}

std::string counter(const Wish& wish) {
  PictureSheet sheet(COUNTER, COUNTER, 1);
  const auto& look = placeOf(wish[0]);
  const Rect around = Rect{0, 0, COUNTER, COUNTER}.grown(-2);
  // Only the 1 is round; the other values are rounded squares, coloured by their place. The
  // letters shrink from three digits on, to fit into the same 60.
  sheet.draw(wish[0] == 1 ? Path().ellipse(around) : Path().roundRect(around, 16), filled(look.light, look.edge));
  sheet.write(wish[0], around.centre(), wish[0] < 100 ? 26 : wish[0] < 1000 ? 24 : 20, LETTERS);
  return sheet.png();
}

std::string coin(const Wish& wish) {
  PictureSheet sheet(COUNTER, COUNTER, 1);
  drawCoin(sheet, {COUNTER / 2, COUNTER / 2}, wish[0], COUNTER - 4);
  return sheet.png();
}

// Room for three rows of four counters, the lowest of which begins at (25, 130).
std::string tray(const Wish& /*wish*/) {
  PictureSheet sheet(300, 200, 1);
  sheet.draw(Path().roundRect({2, 2, 296, 196}, 30), filled(tones::SAND, tones::SAND_EDGE));
  // Covers the middle of the shape before it, of which a rim of 8 at the sides and 6 above and
  // below stays to be seen.
  sheet.draw(Path().roundRect({10, 8, 280, 184}, 20), fill(tones::CREAM).withLine(2, tones::SAND_SHADE));
  return sheet.png();
}

}  // namespace om::pictureKinds
