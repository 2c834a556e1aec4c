#include "pictures/NumberBars.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

using namespace tones;
using namespace barMeasures;

namespace {

// The same on each unit of a column.
Path onUnits(Point at, int first, int end, const Rect& part, double corner) {
  Path parts;
  for (int unit = first; unit < end; ++unit) {
    parts.roundRect({at.x + part.x, at.y + FRAME + unit * UNIT + part.y, part.width, part.height}, corner);
  }
  return parts;
}

void drawUnits(Graphics& graphics, Point at, int first, int end, const Place& place) {
  // An edge that is filled takes half the time of a line.
  const Rect all{FRAME, 1, WIDTH - 2 * FRAME, UNIT - 2};
  graphics.path(onUnits(at, first, end, all, 10), fill(place.edge));
  graphics.path(onUnits(at, first, end, all.grown(-2), 6), fill(place.face));
  graphics.path(onUnits(at, first, end, {all.x + 4, 2, all.width - 8, 6}, 8), fill(place.light));
}

// A column of units, seen from the front.
void drawFront(Graphics& graphics, Point at, int units, const Place& place) {
  graphics.roundRect({at.x, at.y, WIDTH, units * UNIT + 2 * FRAME}, 14, fill(WHITE));
  if (units == 0) graphics.roundRect({at.x + FRAME, at.y + 2, WIDTH - 2 * FRAME, 4}, 4, fill(place.edge));
  drawUnits(graphics, at, 0, units, place);
}

// From the first of so many tens to the front one.
Point depthOf(int tens) { return NEXT_TEN * (tens - 1); }

constexpr int HUNDRED = 10;  // tens

// The white beneath hundreds that stand beside each other.
Path backOf(int hundreds) {
  const Point depth = depthOf(HUNDRED);
  const Point step = depth * (NEXT_HUNDRED.y / depth.y);  // along a slope, to where the next hundred begins
  Path back;
  back.moveTo(0, 0);
  for (int hundred = 0; hundred < hundreds; ++hundred) {
    const Point corner = NEXT_HUNDRED * hundred + Point{WIDTH, 0};
    const Point end = corner + (hundred + 1 < hundreds ? step : depth);
    back.lineTo(corner.x, corner.y).lineTo(end.x, end.y);
  }
  for (int hundred = hundreds - 1; hundred >= 0; --hundred) {
    const Point foot = NEXT_HUNDRED * hundred + depth + Point{0, TEN_HEIGHT};
    if (hundred + 1 == hundreds) back.lineTo(foot.x + WIDTH / 2, foot.y);  // the front one has round corners
    const Point end = foot - (hundred > 0 ? step : depth);
    back.lineTo(foot.x, foot.y).lineTo(end.x, end.y);
  }
  return back.close();
}

constexpr double LINE = 1.8;  // of white, between the tens

// The left sides of all tens of a hundred but the front one.
void drawSides(Graphics& graphics, Point at, const Place& place) {
  Path sides;
  for (int ten = 0; ten + 1 < HUNDRED; ++ten) {
    const Point from = at + NEXT_TEN * ten;
    const Point to = from + NEXT_TEN;
    sides.moveTo(from.x + LINE, from.y + LINE).lineTo(to.x, to.y).lineTo(to.x, to.y + TEN_HEIGHT - LINE);
    sides.lineTo(from.x + LINE, from.y + TEN_HEIGHT - LINE).close();
  }
  graphics.path(sides, fill(place.edge));
}

// Their tops, as far as they are seen.
void drawTops(Graphics& graphics, Point at, const Place& place, double end) {
  Path tops;
  for (int ten = 0; ten + 1 < HUNDRED; ++ten) {
    const Point from = at + NEXT_TEN * ten;
    const Point to = from + NEXT_TEN;
    tops.moveTo(from.x + LINE, from.y + LINE).lineTo(std::min(from.x + WIDTH - LINE, end), from.y + LINE);
    tops.lineTo(std::min(to.x + WIDTH - LINE, end), to.y).lineTo(to.x, to.y).close();
  }
  graphics.path(tops, fill(place.face));
}

// Of those behind the front one a strip is seen, by which a child counts them: light and dark in turn. White would look
// like the gaps between them, and be lost on the tray.
void drawTens(Graphics& graphics, int tens) {
  for (int ten = 0; ten + 1 < tens; ++ten) {
    const bool dark = (tens - ten) % 2 == 0;
    const Point at = NEXT_TEN * ten;
    graphics.roundRect({at.x, at.y, WIDTH, TEN_HEIGHT}, 14, fill(dark ? TENS.edge : TENS.face));
  }
  drawFront(graphics, depthOf(tens), 10, TENS);
}

// Of the units in front, the next hundred leaves the lowest ones, and of these a corner.
void drawCoveredUnits(Graphics& graphics, Point at, const Place& place) {
  constexpr int HIDDEN = 8;
  const Point depth = depthOf(HUNDRED);
  drawUnits(graphics, at + depth, HIDDEN, 10, place);
  const Point next = at + NEXT_HUNDRED;
  Path cover;
  cover.moveTo(next.x, next.y + TEN_HEIGHT).lineTo(next.x + depth.x, next.y + depth.y + TEN_HEIGHT);
  const double top = at.y + depth.y + FRAME + HIDDEN * UNIT;
  cover.lineTo(next.x + depth.x, top).lineTo(next.x, top).close();
  graphics.path(cover, fill(WHITE));
}

// Of a thousand behind another hardly more than its left side is seen.
void drawHundreds(Graphics& graphics, int hundreds, const Place& place, bool behind) {
  graphics.path(backOf(hundreds), fill(WHITE));
  for (int hundred = 0; hundred < hundreds; ++hundred) {
    const Point at = NEXT_HUNDRED * hundred;
    const bool last = hundred + 1 == hundreds;
    const bool seen = !behind || hundred == 0;
    if (!last && seen) drawCoveredUnits(graphics, at, place);
    if (seen) drawSides(graphics, at, place);
    drawTops(graphics, at, place, at.x + (last ? WIDTH + depthOf(HUNDRED).x : NEXT_HUNDRED.x));
    if (last && seen) drawFront(graphics, at + depthOf(HUNDRED), 10, place);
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
    drawTens(graphics, number / 10);
  } else {
    drawHundreds(graphics, number / 100, number < 1000 ? HUNDREDS : THOUSANDS, behind);
  }
}

}  // namespace om
