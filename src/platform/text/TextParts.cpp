/*
 * Lays a field's text out on demand, scrolls it and draws selection and caret. laidOut keeps its
 * result until relayout drops it, so a change to what it is made from must be followed by
 * relayout. Places here are those of the text; origin moves them into the field.
 */
#include "platform/text/TextParts.hpp"

#include <algorithm>

#include "platform/Platform.hpp"

namespace om {

namespace {

constexpr char32_t MASK = U'•';
constexpr double CARET_WIDTH = 2;
constexpr Colour SELECTION = 0x61A6E2;
constexpr double SELECTION_ALPHA = 0.4;

// The least shift, from the present one, at which a stretch of the text lies within a length.
double shiftFor(double shift, double from, double to, double textLength, double length) {
  // For a caret from 150 to 152 in a length of 100, a shift of 0 becomes 52. If the stretch is
  // longer than the length, its beginning wins.
  shift = std::clamp(shift, std::min(to - length, from), from);
  // Text that has become shorter is drawn back, leaving no needless gap at its end.
  return std::clamp(shift, 0.0, std::max(0.0, textLength - length));
}

}  // namespace

const TextLayout& Text::Parts::laidOut() {
  if (!layout) {
    const auto inside = width > 0 ? std::optional(std::max(0.0, width - 2 * BORDER)) : std::nullopt;
    layout.emplace(shown(), Platform::current().fonts(), inside, wraps);
  }
  return *layout;
}

StyledText Text::Parts::shown() const {
  StyledText copy = content;
  // The number of letters stays, so caret and spans still fit; line ends become dots too.
  if (masked) std::fill(copy.letters.begin(), copy.letters.end(), MASK);
  return copy;
}

Point Text::Parts::size() {
  return {width > 0 ? width : laidOut().width() + 2 * BORDER, height > 0 ? height : laidOut().height() + 2 * BORDER};
}

Rect Text::Parts::caretPlace() {
  Rect place = laidOut().letter(editing.caret());
  place.width = CARET_WIDTH;
  return place;
}

void Text::Parts::showCaret() {
  const Rect caret = caretPlace();
  const Point inside = size() - Point{2 * BORDER, 2 * BORDER};
  // The caret behind the last letter needs room of its own.
  scroll.x = shiftFor(scroll.x, caret.left(), caret.right(), laidOut().width() + CARET_WIDTH, inside.x);
  scroll.y = shiftFor(scroll.y, caret.top(), caret.bottom(), laidOut().height(), inside.y);
}

void Text::Parts::drawSelection(Canvas& canvas) {
  Path path;
  for (const auto& line : laidOut().lines()) {
    const std::size_t begin = std::max(line.begin, editing.selectionBegin());
    const std::size_t end = std::min(line.end, editing.selectionEnd());
    if (begin >= end) continue;
    const double left = laidOut().letter(begin).left();
    // The place at the end may already belong to the next line, so the right edge is taken from
    // the last selected letter.
    path.rect({left, line.top, laidOut().letter(end - 1).right() - left, line.height});
  }
  if (!path.empty()) canvas.fill(path, {SELECTION, SELECTION_ALPHA});
}

void Text::Parts::drawCaret(Canvas& canvas) { canvas.fill(Path().rect(caretPlace()), {format.colour}); }

}  // namespace om
