/*
 * Draws parts of a whole, number lines and bar charts. Each function reads its numbers from the
 * Wish by position, turns them into places on a sheet of fixed or derived size and returns the
 * picture from png(). Numbers that are divided by are first raised to at least 1, so that a 0
 * gives one part instead of a division by zero. The places are worked out in double, so parts that
 * don't divide the width evenly still end where the next begins.
 */
#include <algorithm>

#include "platform/Numbers.hpp"
#include "server/assessment/PictureKinds.hpp"

namespace om::pictureKinds {

namespace {

// Half the length of a tick, which reaches as far above the line as below it.
constexpr double TICK = 12;

void drawTick(PictureSheet& sheet, double x, double y) {
  sheet.draw(Path().moveTo(x, y - TICK).lineTo(x, y + TICK), line(PEN, EDGE));
}

}  // namespace

// The first number is the coloured parts, the second all parts. They go clockwise from the top,
// hence the -90: of 4 parts the first runs from -90 to 0 degrees. More coloured ones than there
// are parts just fill the pie.
std::string pie(const Wish& wish) {
  constexpr double SIZE = 200;
  const int parts = std::max(wish[1], 1);
  PictureSheet sheet(SIZE, SIZE, wish.density);
  const Point centre{SIZE / 2, SIZE / 2};
  const double radius = SIZE / 2 - PEN;
  for (int i = 0; i < parts; ++i) {
    Path part;
    part.moveTo(centre.x, centre.y).arc(centre, radius, 360.0 * i / parts - 90, 360.0 * (i + 1) / parts - 90).close();
    // As a sector, a single part would show a line from the centre to the rim, so a whole circle
    // takes its place.
    if (parts == 1) part = Path().ellipse({PEN, PEN, 2 * radius, 2 * radius});
    sheet.draw(part, filled(i < wish[0] ? tones::TENS.face : tones::WHITE));
  }
  return sheet.png();
}

std::string bar(const Wish& wish) {
  constexpr double WIDTH = 360;
  constexpr double HEIGHT = 80;
  const int parts = std::max(wish[1], 1);
  PictureSheet sheet(WIDTH + 4, HEIGHT + 4, wish.density);
  for (int i = 0; i < parts; ++i)
    sheet.draw(Path().rect({2 + WIDTH * i / parts, 2, WIDTH / parts, HEIGHT}),
               filled(i < wish[0] ? tones::TENS.face : tones::WHITE));
  return sheet.png();
}

// Takes the labels of both ends, the number of parts and the tick that is asked for. With 10
// parts, tick 7 lies at 44 + 860 * 7 / 10 = 646.
std::string numberLine(const Wish& wish) {
  constexpr double WIDTH = 860;
  constexpr double MARGIN = 44;
  constexpr double Y = 66;
  const int parts = std::max(wish[2], 1);
  PictureSheet sheet(WIDTH + 2 * MARGIN, 130, wish.density);
  const auto at = [&](int tick) { return MARGIN + WIDTH * tick / parts; };
  sheet.draw(Path().moveTo(at(0), Y).lineTo(at(parts), Y), line(PEN, EDGE));
  for (int i = 0; i <= parts; ++i) drawTick(sheet, at(i), Y);
  sheet.write(wish[0], {at(0), Y + 38}, 28, LETTERS);
  sheet.write(wish[1], {at(parts), Y + 38}, 28, LETTERS);
  // A tick beyond the last is put on the end of the line, so that the mark stays on it.
  const double x = at(std::min(wish[3], parts));
  sheet.draw(Path().ellipse({x - 9, Y - 9, 18, 18}), filled(tones::SUN));
  sheet.write("?", {x, Y - 38}, 32, LETTERS);
  return sheet.png();
}

// Lies on the columns of a grid of 60, its ticks on the lines between them; what is marked lies on its axis. The white
// beneath takes a press that misses the axis.
std::string axis(const Wish& wish) {
  constexpr double COLUMN = 60;
  constexpr double EDGE_OF_GRID = 2;  // pictures begin so far before it
  constexpr double Y = EDGE_OF_GRID + COLUMN;
  // Two columns are the least that have a line between them, and so a tick.
  const int columns = std::max(wish[0], 2);
  const auto at = [](double column) { return EDGE_OF_GRID + column * COLUMN; };
  const bool isSmall = columns > 12;  // then the grid's cells are half as large
  PictureSheet sheet(at(columns) + EDGE_OF_GRID, 100, isSmall ? 0.5 : 1);
  sheet.draw(Path().moveTo(at(0.5), Y).lineTo(at(columns - 0.5), Y), line(PEN, EDGE));
  for (int i = 1; i < columns; ++i) {
    sheet.draw(Path().moveTo(at(i), Y - 16).lineTo(at(i), Y), line(PEN, EDGE));
    // Every tick is drawn, but only each wish[3]th gets a number, from the first on. For 11, 0, 5,
    // 2 there are ten ticks, and 0, 10, 20, 30 and 40 are written.
    if ((i - 1) % std::max(wish[3], 1) != 0) continue;
    // The larger letters make up in part for the halved density.
    sheet.write(wish[1] + (i - 1) * wish[2], {at(i), 22}, isSmall ? 30 : 24, LETTERS);
  }
  return sheet.png();
}

std::string chart(const Wish& wish) {
  constexpr double UNIT = 19;
  // Leaves 18 above the line for 10, the top of the scale. A bar of 7 is 133 high and begins at
  // 208 - 133 = 75.
  constexpr double BOTTOM = 10 * UNIT + 18;
  constexpr double LEFT = 44;
  constexpr double STEP = 76;
  static constexpr std::array<Colour, 4> COLOURS = {tones::ONES.face, tones::TENS.face, tones::HUNDREDS.face,
                                                    tones::THOUSANDS.face};
  const double right = LEFT + STEP * static_cast<double>(wish.size()) + 10;
  PictureSheet sheet(right + 4, BOTTOM + 40, wish.density);
  for (int i = 0; i <= 10; i += 2) {
    sheet.draw(Path().moveTo(LEFT, BOTTOM - i * UNIT).lineTo(right, BOTTOM - i * UNIT), line(1.5, tones::PALE_EDGE));
    sheet.write(i, {LEFT - 22, BOTTOM - i * UNIT}, 24, LETTERS);
  }
  for (std::size_t i = 0; i < wish.size(); ++i) {
    const double x = LEFT + STEP * static_cast<double>(i) + 16;
    // The colours begin again after the fourth bar, while the letters below go on from A.
    sheet.draw(Path().rect({x, BOTTOM - wish[i] * UNIT, 50, wish[i] * UNIT}), filled(COLOURS[i % COLOURS.size()]));
    sheet.write(std::string(1, static_cast<char>('A' + i)), {x + 25, BOTTOM + 20}, 26, LETTERS);
  }
  // The axes come last, over the feet of the bars and the ends of the scale's lines.
  sheet.draw(Path().moveTo(LEFT, 8).lineTo(LEFT, BOTTOM).lineTo(right, BOTTOM), line(PEN, EDGE));
  return sheet.png();
}

}  // namespace om::pictureKinds
