#include "pictures/NumberBars.hpp"

#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

using namespace tones;
using namespace barMeasures;

namespace {

// The first ones may lie hidden.
Path unitCells(Point at, int hidden, int units, double inset, double height) {
  Path cells;
  for (int unit = hidden; unit < units; ++unit) {
    cells.roundRect({at.x + inset, at.y + FRAME + unit * UNIT + 2, WIDTH - 2 * inset, height}, 8);
  }
  return cells;
}

// A column of units, seen from the front.
void drawFront(Graphics& graphics, Point at, int units, const Place& place, int hidden = 0) {
  graphics.roundRect({at.x, at.y, WIDTH, units * UNIT + 2 * FRAME}, 14, fill(WHITE));
  if (units == 0) graphics.roundRect({at.x + FRAME, at.y + 2, WIDTH - 2 * FRAME, 4}, 4, fill(place.edge));
  graphics.path(unitCells(at, hidden, units, FRAME + 1, UNIT - 4), fill(place.face).withLine(2, place.edge));
  graphics.path(unitCells(at, hidden, units, FRAME + 4, 6), fill(place.light));
}

// Tens one behind the other: the front one whole, of the others the left side and the top, each a stripe of its own.
void drawTens(Graphics& graphics, Point at, int tens, const Place& place, int hidden = 0, bool sidesSeen = true) {
  constexpr double LINE = 1.8;
  Path sides;
  Path tops;
  for (int ten = 0; ten + 1 < tens; ++ten) {
    const Point from = at + NEXT_TEN * ten;
    const Point to = from + NEXT_TEN;
    sides.moveTo(from.x + LINE, from.y + LINE).lineTo(to.x, to.y).lineTo(to.x, to.y + TEN_HEIGHT - LINE);
    sides.lineTo(from.x + LINE, from.y + TEN_HEIGHT - LINE).close();
    tops.moveTo(from.x + LINE, from.y + LINE).lineTo(from.x + WIDTH - LINE, from.y + LINE);
    tops.lineTo(to.x + WIDTH - LINE, to.y).lineTo(to.x, to.y).close();
  }
  const Point front = at + NEXT_TEN * (tens - 1);
  Path back;
  back.moveTo(at.x, at.y)
      .lineTo(at.x + WIDTH, at.y)
      .lineTo(front.x + WIDTH, front.y)
      .lineTo(front.x + WIDTH / 2, front.y + TEN_HEIGHT);
  back.lineTo(front.x, front.y + TEN_HEIGHT).lineTo(at.x, at.y + TEN_HEIGHT).close();
  if (tens > 1) {
    graphics.path(back, fill(WHITE));
    if (sidesSeen) graphics.path(sides, fill(place.face));
    graphics.path(tops, fill(place.light));
  }
  drawFront(graphics, front, 10, place, hidden);
}

// Of all but the front one, only what is not hidden; of a thousand behind another, hardly more than its left side.
void drawHundreds(Graphics& graphics, int hundreds, const Place& place, bool behind) {
  constexpr int HIDDEN = 8;  // units that the next hundred covers
  for (int hundred = 0; hundred < hundreds; ++hundred) {
    const bool covered = behind && hundred > 0;
    const int hidden = covered ? 10 : behind || hundred + 1 < hundreds ? HIDDEN : 0;
    drawTens(graphics, NEXT_HUNDRED * hundred, 10, place, hidden, !covered);
  }
}

}  // namespace

void drawNumberBar(Sprite& picture, const std::string& value) {
  const bool behind = value == "1000Behind";  // the next thousand
  const int number = behind ? 1000 : toInt(value);
  Graphics& graphics = picture.graphics();
  if (number < 10) {
    drawFront(graphics, {}, number, ONES);
  } else if (number < 100) {
    drawTens(graphics, {}, number / 10, TENS);
  } else {
    drawHundreds(graphics, number / 100, number < 1000 ? HUNDREDS : THOUSANDS, behind);
  }
}

}  // namespace om
