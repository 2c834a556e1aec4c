/*
 * Lays an item's text out as sprites from left to right and wraps it at the style's width. Text
 * that is not marked becomes a single run, whose size is taken over as it is. Marked text is read
 * into pieces, which ItemPieces builds one by one and which are placed at a running x and y. A
 * tall piece can push its line down, with what already stands in it and its blank. The height
 * comes last, from where the last line ended up.
 */
#include "assessment/quentaUI/ItemText.hpp"

#include <algorithm>
#include <utility>

#include "assessment/quentaUI/ItemPieces.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

// Exponents and fractions reach above the first line.
double roomAbove(const std::string& text, double line) {
  if (text.find("<power>") != std::string::npos) return cut(0.3 * line);
  return text.find('/') != std::string::npos ? cut(0.15 * line) : 0;
}

double roomBelow(const std::string& text, double line) {
  const auto slash = text.find('/');
  const bool fraction = (slash != std::string::npos && slash > 0) || text.find("<f>") != std::string::npos;
  return fraction ? 0.15 * line : 0;
}

struct Line {
  std::size_t first = 0;  // child that stands in it
  double below = 0;       // free, under a tall blank
  bool hasFraction = false;
  bool hasBlank = false;
};

}  // namespace

ItemText::ItemText(const std::string& text, const ItemTextStyle& style) {
  const ItemPieces pieces(style);
  if (kindOf(text) != TextKind::Marked) {
    const auto run = pieces.run(text);
    add(run.sprite);
    _width = run.width;
    _height = run.height;
    return;
  }
  const double height = pieces.line();
  double x = 0;
  double y = cut(roomAbove(text, height));
  Line line;
  Line above;
  // The room below the old line must be added before the line is replaced. The new one starts at
  // the next child, so break before that child is added.
  const auto breakLine = [&] {
    x = 0;
    y += height + line.below;
    above = std::exchange(line, Line{.first = children().size()});
  };
  for (const Piece& piece : readPieces(text, style.answerBox > 0)) {
    if (piece.kind == Piece::Kind::LineBreak) {
      breakLine();
      continue;
    }
    // The reserved room is offered only until a blank has been found.
    const auto built = pieces.build(piece, _blank.empty() ? style.blank : Point());
    const bool blank = !built.blank.empty();
    // What ends a sentence stays at its blank.
    const bool ends = piece.kind == Piece::Kind::Text && piece.upper.size() == 1 && !_blank.empty() &&
                      std::string(".,;:!?").find(piece.upper) != std::string::npos;
    if (ends) x -= pieces.gap();
    // A piece too wide for any line stays at x 0 and does not leave an empty line before it.
    if (x > 0 && !ends && x + built.width > style.width) breakLine();
    // The line moves down for a blank, or for its first tall piece under a line that had one.
    // Sprites already placed move by the same rise, so that they stay level with the new piece.
    if (built.rise > 0 && (blank || (above.hasFraction && !line.hasFraction))) {
      for (std::size_t i = line.first; i < children().size(); ++i) children()[i]->setY(children()[i]->y() + built.rise);
      if (line.hasBlank) _blank.y += built.rise;
      y += built.rise;
      if (blank) line.below = built.rise;
    }
    line.hasFraction = line.hasFraction || built.rise > 0;
    add(built.sprite)->setPosition(x, y - built.rise);
    if (blank) _blank = {x + built.blank.x, y - built.rise + built.blank.y, built.blank.width, built.blank.height};
    line.hasBlank = line.hasBlank || blank;
    _width = std::max(_width, x + built.width);
    const bool touching = (piece.kind == Piece::Kind::Angle && piece.upper.empty()) ||
                          (piece.kind == Piece::Kind::Underlined && piece.upper.ends_with(' '));
    x = cut(x + built.width + (touching ? 0 : pieces.gap()));
  }
  _width = cut(_width + 2);
  _lastLine = y;
  _height = cut(cut(y + roomBelow(text, height)) + height + line.below);
}

}  // namespace om::assessment
