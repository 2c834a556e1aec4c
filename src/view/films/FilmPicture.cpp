/*
 * Turns the JSON description of one part of a film into a sprite. makeFilmPicture looks for the
 * first name in KINDS that the part has, and the function beside it builds the sprite. That same
 * member holds the main value, such as the text or the size of a panel, while members like "size",
 * "colour" and "letters" refine it. The small readers at the top supply a default where a member
 * is left out.
 */
#include "view/films/FilmPicture.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/pictures/SvgValues.hpp"
#include "utils/StringUtil.hpp"
#include "utils/TextField.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/dotCards/DotView.hpp"
#include "view/task/types/fractions/BarView.hpp"

namespace om {

namespace {

std::string text(const Json& part, const char* name) { return asText(member(part, name)); }

// "120 60"; where nothing is said, the one given.
Point pairOf(const Json& part, const char* name, Point otherwise) {
  // A single number serves for both: "40" gives (40, 40). Of more than two, the first and the last
  // count.
  const auto numbers = numberList(text(part, name));
  return numbers.empty() ? otherwise : Point{numbers.front(), numbers.back()};
}

// A colour that cannot be read is treated like one that is not given.
Colour colourOf(const Json& part, Colour otherwise) { return colourFromText(text(part, "colour")).value_or(otherwise); }

Ref<Sprite> makeText(const Json& part) {
  constexpr double SIZE = 28;
  // Without a "size" the width is 0, and the text stays on one line; with one it may break into
  // several.
  const double width = pairOf(part, "size", {}).x;
  const double size = pairOf(part, "letters", {SIZE, SIZE}).x;
  return make<TextField>(text(part, "text"), TextFieldStyle{.colour = colourOf(part, tones::INK),
                                                            .size = size,
                                                            .width = width,
                                                            .multiline = width > 0,
                                                            .align = Align::Centre});
}

// A number as bars side by side on one line, from the highest place to the lowest.
Ref<Sprite> makeBars(const Json& part) {
  auto bars = make<Sprite>();
  double end = 0;
  for (const auto& place : StringUtil::separate(text(part, "bars"))) {
    const auto bar = bars->add(make<Picture>("assets.numberbars.v.Bar" + place));
    // Bars of different heights all end at y = 0, so they stand on a common line and rise above
    // the origin.
    bar->setPosition(end, -bar->height());
    end += bar->width() + Constants::BAR_SPACER;
  }
  return bars;
}

// A fraction as a bar: "3/4" is cut into four and has three painted.
Ref<Sprite> makeParts(const Json& part) {
  const std::string fraction = text(part, "parts");
  constexpr int MOST = 100;
  const Point size = pairOf(part, "size", {160, 60});
  // For "3/4" the slash is at 1, so the text from 2 on, "4", is read. Without a slash, the min
  // picks the last character and the rest is empty rather than out of range. For an empty text
  // both values are the largest there is, and adding 1 wraps to 0.
  const int cuts = toInt(fraction.substr(std::min(fraction.find('/'), fraction.size() - 1) + 1));
  auto bar = make<fractions::BarView>(size.x, size.y);
  // The first number is read from the whole text, which relies on toInt stopping at the slash.
  // Both are capped, so that a slip in a film file cannot ask for a huge number of pieces.
  bar->updateBar(std::min(toInt(fraction), MOST), std::min(cuts, MOST));
  return bar;
}

// From (0, 0) over the line to (width, 0), as number lines have them.
Ref<Sprite> makeJump(const Json& part) {
  const Point size = pairOf(part, "jump", {});
  // A cubic curve whose two control points are equally high reaches three quarters of their
  // height. For a jump 30 high they lie at -40, and the curve peaks at -30.
  const double top = -size.y * 4 / 3;  // of the points that draw the curve up to its height
  auto jump = make<Sprite>();
  const Path arc = Path().moveTo(0, 0).curveTo(0, top, size.x, top, size.x, 0);
  jump->graphics().path(arc, line(4, tones::INK));
  jump->setFilter(glow(tones::WHITE, 1, 3, 4));  // so that it shows on dark backgrounds too
  const auto arrow = jump->add(make<Picture>("assets.types.numberLines.RightArrowhead"));
  // The middle of the arrowhead lies on the peak, which is halfway along since the curve is
  // symmetrical.
  arrow->setPosition((size.x - arrow->width()) / 2, -size.y - arrow->height() / 2);
  return jump;
}

Ref<Sprite> makeGrid(const Json& part) {
  constexpr int MOST = 20;
  const std::string size = text(part, "grid");  // "3x4"
  const double cell = pairOf(part, "size", {32, 32}).x;
  const int rows = std::clamp(toInt(size), 1, MOST);
  // Read like the cuts in makeParts: "3x4" has three rows of four columns. The clamp gives at
  // least one cell, even for numbers that are 0 or negative.
  const int columns = std::clamp(toInt(size.substr(std::min(size.find('x'), size.size() - 1) + 1)), 1, MOST);
  auto grid = make<Sprite>();
  Path cells;
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) cells.rect({column * cell, row * cell, cell, cell});
  }
  // All cells are gathered in one path and drawn with a single call.
  grid->graphics().path(cells, fill(tones::PALE).withLine(2, tones::ONES.edge));
  return grid;
}

Ref<Sprite> makePanel(const Json& part) {
  constexpr double CORNER = 24;
  const Point size = pairOf(part, "panel", {});
  auto panel = make<Sprite>();
  const Style inside = fill(colourOf(part, tones::WHITE));
  const auto edge = colourFromText(text(part, "line"));
  // The corner is never larger than the shorter side: a panel of 100 by 16 gets 16 instead of 24.
  // An edge is drawn only where "line" gives a readable colour.
  panel->graphics().roundRect({0, 0, size.x, size.y}, std::min({CORNER, size.x, size.y}),
                              edge ? inside.withLine(2, *edge) : inside);
  return panel;
}

// Where a value is to go.
Ref<Sprite> makeBlank(const Json& part) {
  constexpr double CORNER = 12;
  const Point size = pairOf(part, "blank", {});
  auto blank = make<Sprite>();
  blank->graphics().roundRect({0, 0, size.x, size.y}, CORNER, fill(tones::WHITE, 0.6));
  blank->setFilter(glow(0x91E600, 1, 20, 2, 2));
  return blank;
}

struct Kind {
  const char* name;
  Ref<Sprite> (*make)(const Json& part);
};

// The order decides when a part has several of these names: one with both "picture" and "text"
// becomes a picture. A new kind must not take a name that another kind reads as a detail, such as
// "size" or "line".
const Kind KINDS[] = {
    {"picture", [](const Json& part) -> Ref<Sprite> { return make<Picture>(text(part, "picture")); }},
    {"text", makeText},
    {"number", [](const Json& part) -> Ref<Sprite> { return make<NumberView>(text(part, "number")); }},
    {"bars", makeBars},
    {"card", [](const Json& part) -> Ref<Sprite> { return make<DotView>(text(part, "card")); }},
    {"parts", makeParts},
    {"jump", makeJump},
    {"grid", makeGrid},
    {"panel", makePanel},
    {"blank", makeBlank},
};

}  // namespace

Ref<Sprite> makeFilmPicture(const Json& part) {
  for (const auto& [name, make] : KINDS) {
    if (!member(part, name).is_null()) return make(part);
  }
  diagnostic("a film has a part of no known kind: " + jsonText(part));
  // An empty sprite rather than none, so the caller can add and move it like the others.
  return make<Sprite>();
}

}  // namespace om
