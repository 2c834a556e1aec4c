/*
 * Turns each piece of an item's text into a sprite with its measures. build chooses by kind;
 * letters come from run, and what is put together grows in a Group, which keeps the size. Parts
 * that may hold marks of their own go through nested, which sets them as a text again, smaller if
 * asked. Signs scale with _line and _gap, which the constructor measures from the style. Besides
 * its size a result carries its rise and, where room is kept for an answer, the place of that
 * room.
 */
#include "assessment/quentaUI/ItemPieces.hpp"

#include <algorithm>

#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Utf8.hpp"

namespace om::assessment {

namespace {

constexpr double NUDGE = 4;    // letters are this much wider than they measure
constexpr double OVERLAP = 3;  // of parts that belong closely together
constexpr double PEN = 2;
constexpr double PART = 0.7;  // the size of what stands above and below a fraction's bar

// Puts parts beside each other and measures what they make.
class Group {
 public:
  Group() : _sprite(make<Sprite>()) {}

  void put(const ItemPieces::Built& part, double x, double y) {
    _sprite->add(part.sprite)->setPosition(x, y);
    // Only the right and lower edges count. A part put at a negative y sticks out at the top
    // without adding to the height.
    reach(x + part.width, y + part.height);
  }
  void draw(const Path& path, const Style& pen) {
    _sprite->graphics().path(path, pen);
    reach(path.bounds().x + path.bounds().width, path.bounds().y + path.bounds().height);
  }
  [[nodiscard]] double width() const { return _width; }
  [[nodiscard]] double height() const { return _height; }
  [[nodiscard]] ItemPieces::Built built(double rise = 0) const { return {_sprite, _width, _height, rise}; }

 private:
  void reach(double x, double y) {
    _width = std::max(_width, x);
    _height = std::max(_height, y);
  }

  Ref<Sprite> _sprite;
  double _width = 0;
  double _height = 0;
};

Path straight(Point from, Point to) { return Path().moveTo(from.x, from.y).lineTo(to.x, to.y); }

}  // namespace

ItemPieces::ItemPieces(const ItemTextStyle& style) : _style(style) {
  // run needs only the style, so it can be used here before _line and _gap have their values.
  _line = run("Ay").height;
  _gap = cut(0.8 * quentaTools::makeText(" ", {.size = style.size, .reading = style.reading})->textWidth());
}

Style ItemPieces::pen() const { return om::line(PEN, _style.colour); }

ItemPieces::Built ItemPieces::build(const Piece& piece, Point blank) const {
  using Kind = Piece::Kind;
  switch (piece.kind) {
    case Kind::Fraction:
      return fraction(piece, blank);
    case Kind::Repeating:
      return barred(piece, 1);
    case Kind::Power:
      return power(piece);
    case Kind::Root:
    case Kind::CubeRoot:
      return root(piece, piece.kind == Kind::CubeRoot);
    case Kind::Angle:
      return angle(piece.upper);
    case Kind::Segment:
      return segment(piece.upper);
    case Kind::Line:
      return straightLine(piece.upper);
    case Kind::Triangle:
      return triangle(piece.upper);
    case Kind::Underlined:
      // The bar lies one pen's width above the foot of the line: at 28 in a line of 30. Repeating
      // digits have theirs at 1, near the top.
      return barred(piece, _line - PEN);
    case Kind::EmptyBox:
      // The empty sprite is centred on the line: room 50 high in a line of 30 has a rise of 10, so
      // 10 above and 10 below. A blank without width means that the box is drawn.
      if (blank.x > 0) return {make<Sprite>(), blank.x, blank.y, (blank.y - _line) / 2, {0, 0, blank.x, blank.y}};
      return emptyBox(_line, _line);
    case Kind::AnswerBox:
      return answerBox();
    case Kind::Pi:
      return sign("pisymbol");
    case Kind::GreaterEqual:
      return sign("greaterequal");
    case Kind::LessEqual:
      return sign("lessequal");
    case Kind::Text:
    case Kind::LineBreak:
      break;
  }
  return run(piece.upper);
}

ItemPieces::Built ItemPieces::run(const std::string& text, double factor, bool italic) const {
  // Ends after one step, as the parts that withItalics hands back no longer hold the mark.
  if (text.find("<i>") != std::string::npos) return withItalics(text, factor);
  // Made at the style's full width first, so that lines() can tell whether the text wraps. One
  // line then gets the field width 0, several get that of their text, but no more than the style
  // allows.
  const auto field = quentaTools::makeText(text, {.width = _style.width,
                                                  .size = cut(_style.size * factor),
                                                  .colour = _style.colour,
                                                  .italic = italic,
                                                  .reading = _style.reading});
  // What is centred or laid out measures by its lines.
  field->setFieldWidth(field->lines() <= 1 ? 0 : std::min(_style.width, cut(field->textWidth() + 1) + NUDGE));
  const double nudge = quentaTools::isPassageHTML(text) ? 30 : NUDGE;
  return {field, cut(field->textWidth() + nudge), cut(field->height())};
}

ItemPieces::Built ItemPieces::withItalics(const std::string& text, double factor) const {
  const std::string mark = "<i>";
  Group group;
  const auto put = [&](const std::string& part, bool italic) {
    if (part.empty()) return;
    // run has added NUDGE to each width; going back by OVERLAP leaves 1 of these 4 between the
    // parts.
    const double x = group.width() > 0 ? cut(group.width() - OVERLAP) : 0;
    group.put(run(part, factor, italic), x, 0);
  };
  std::size_t at = text.find(mark);
  put(text.substr(0, at), false);
  while (at != std::string::npos) {
    const std::size_t from = at + mark.size();
    at = text.find(mark, from);
    // Counted in letters and not in bytes, so that a letter of several bytes is not cut in two.
    // "2<i>x+1" becomes an upright 2, an italic x and an upright "+1".
    const std::u32string letters = toLetters(text.substr(from, at == std::string::npos ? at : at - from));
    put(fromLetters(letters.substr(0, 1)), true);
    if (letters.size() > 1) put(fromLetters(letters.substr(1)), false);
  }
  return group.built();
}

ItemPieces::Built ItemPieces::nested(const std::string& text, double factor, int answerBox) const {
  ItemTextStyle style = _style;
  style.size = cut(style.size * factor);
  style.answerBox = answerBox;
  // Room for an answer is kept in one place only; boxes further in must not claim it as well.
  style.blank = {};
  const auto made = make<ItemText>(text, style);
  return {made, made->width(), made->height(), made->lastLine()};
}

ItemPieces::Built ItemPieces::fraction(const Piece& piece, Point blank) const {
  const std::string box = "<emptybox>";
  const bool fillsUpper = blank.x > 0 && piece.upper == box;
  // If both parts are boxes, the upper one takes the room and the lower one is drawn.
  const bool fillsLower = blank.x > 0 && !fillsUpper && piece.lower == box;
  double apart = -2;
  double bar = 0;
  Built upper;
  if (piece.upper == box) {
    upper = fillsUpper ? Built{make<Sprite>(), blank.x, blank.y} : emptyBox(0.75 * _line, 0.5 * _line);
    apart = cut(0.05 * _line);
    bar = cut(upper.height + 0.13 * _line);
  } else {
    upper = nested(piece.upper, PART, 1);
    // Letters come close to the bar: with an upper part 20 high the bar lies at 18, and as `apart`
    // is -2, a lower part of letters begins at 20 - 4 = 16.
    bar = upper.height - 2;
  }
  if (piece.upper == "?") {  // its box must not cover the bar
    apart = cut(0.05 * _line);
    bar = cut(upper.height + 0.13 * _line);
  }
  Built lower;
  if (piece.lower == box) {
    lower = fillsLower ? Built{make<Sprite>(), blank.x, blank.y} : emptyBox(0.75 * _line, 0.55 * _line);
    apart = 0;
  } else {
    lower = nested(piece.lower, PART, 1);
  }

  const bool answers = piece.upper == "?" || piece.lower == "?" || fillsUpper || fillsLower;
  // With an answer in it the bar spans the wider part. Otherwise it follows the part whose text is
  // longer as written, marks included, which need not be the wider one.
  const double wide = 1.05 * (answers ? std::max(upper.width, lower.width)
                                      : (piece.upper.size() > piece.lower.size() ? upper : lower).width);
  const Built before = piece.before.empty() ? Built() : nested(piece.before);
  // Makes up for a part that is wider than the bar. With an upper part of 60 and a bar of 42, left
  // moves on by 9, and the upper part, centred on the bar, begins at 0 instead of reaching back
  // over what stands before.
  const double left = before.width + std::max(0.0, (std::max(upper.width, lower.width) - wide) / 2);
  Group group;
  group.put(upper, left + (wide - upper.width) / 2, 0);
  group.draw(straight({left, bar}, {left + wide, bar}), pen());
  const double foot = upper.height + 2 * apart;
  const bool boxBelow = piece.lower == box || piece.lower == "?";
  // A box must begin below the bar. With a line of 100 and two drawn boxes the upper is 50 high,
  // the bar lies at 63 and foot is 50, so the lower box goes to 65.
  const double lowerY = boxBelow ? std::max(foot, bar + PEN) : foot;
  group.put(lower, left + (wide - lower.width) / 2, lowerY);
  // Half of what the fraction has beyond one line. Taken before the neighbours are added, as they
  // could change the height; both are put this far down, level with the fraction's middle.
  const double rise = cut((group.height() - _line) / 2);
  if (before.sprite) group.put(before, 0, rise);
  // The bars of two fractions must not become one.
  const double gap = piece.after.starts_with("<f>") ? _gap : 0;
  if (!piece.after.empty()) group.put(nested(piece.after), group.width() + gap, rise);
  Built built = group.built(rise);
  // The same place that the empty sprite got above, counted from the corner of the whole fraction.
  if (fillsUpper || fillsLower) built.blank = {left + (wide - blank.x) / 2, fillsUpper ? 0 : lowerY, blank.x, blank.y};
  return built;
}

ItemPieces::Built ItemPieces::barred(const Piece& piece, double y) const {
  Group group;
  if (!piece.before.empty()) group.put(nested(piece.before), 0, 0);
  const double left = group.width();
  const Built inside = nested(piece.upper);
  // Lifted by its rise, so that its line and not its top edge lies at 0, from where y is counted.
  group.put(inside, left, -inside.rise);
  group.draw(straight({left, y}, {left + inside.width, y}), pen());
  if (!piece.after.empty()) group.put(nested(piece.after), left + inside.width, 0);
  return group.built();
}

ItemPieces::Built ItemPieces::power(const Piece& piece) const {
  Group group;
  group.put(run(piece.lower), 0, 0);
  // Both begin at the top; being smaller, the exponent ends higher than the base and so looks
  // raised.
  group.put(run(piece.upper, 0.6), group.width() - OVERLAP, 0);
  const double height = group.height();
  if (!piece.after.empty()) {
    // The rest may begin lower, for a power of its own.
    const Built after = nested(piece.after);
    // Set by its foot: what follows ends where base and exponent end, and a taller one reaches up
    // above 0.
    group.put(after, group.width() - OVERLAP, height - after.height);
  }
  return group.built(cut((height - _line) / 2));
}

ItemPieces::Built ItemPieces::root(const Piece& piece, bool cube) const {
  Group group;
  // One gap stays free on the left, so that the small 3 of a cube root, 0.6 of a gap further left,
  // still begins right of 0.
  double left = _gap;
  if (!piece.before.empty()) {
    group.put(run(piece.before), 0, 0);
    left += group.width() + _gap;
  }
  // The wider stroke of a cube root makes room for its 3. With a gap of 10 and nothing before, a
  // square root has its foot at 19 and its top at 25, a cube root at 23 and 33.
  const double stroke = (cube ? 1.0 : 0.6) * _gap;
  const double foot = left + 0.3 * _gap + stroke;
  const double top = foot + stroke;
  // run, not nested: of all marks only the one for italics works under a root.
  const Built radicand = run(piece.upper, 0.9);
  group.put(radicand, top, 0.05 * _line);
  // A short level start, down to the foot, up to the top, then the bar, which ends one gap beyond
  // the radicand.
  group.draw(Path()
                 .moveTo(left, 0.5 * _line)
                 .lineTo(left + 0.3 * _gap, 0.5 * _line)
                 .lineTo(foot, 0.8 * _line)
                 .lineTo(top, 0.1 * _line)
                 .lineTo(top + radicand.width + _gap, 0.1 * _line),
             pen());
  if (cube) group.put(run("3", 0.5), left - 0.6 * _gap, 0);
  return group.built();
}

ItemPieces::Built ItemPieces::angle(const std::string& label) const {
  const double foot = cut(0.75 * _line);
  const double left = label.empty() ? 0 : 0.5 * _gap;
  Group group;
  // One stroke from the lower right to the corner and back up to the right. With a gap of 10 and a
  // label it spans 5 to 20, and the letters begin at 25.
  group.draw(Path().moveTo(2 * _gap, foot).lineTo(left, foot).lineTo(2 * _gap, 0.25 * foot), pen());
  if (!label.empty()) group.put(run(label, 1, true), 2.5 * _gap, 0);
  return group.built();
}

ItemPieces::Built ItemPieces::segment(std::string label) const {
  std::string mark;
  // One closing mark is taken off, so that the bar covers only the letters: "AB," has its bar
  // above AB, and the comma follows. The test for an empty label comes first because back() needs
  // a character.
  if (!label.empty() && std::string("?,.!:;").find(label.back()) != std::string::npos) {
    mark = label.back();
    label.pop_back();
  }
  Group group;
  const Built letters = run(label, 0.9, true);
  group.put(letters, 0, 0.05 * _line);
  const double left = cut(0.5 * _gap);
  group.draw(straight({left, 0.1 * _line}, {left + letters.width, 0.1 * _line}), pen());
  if (!mark.empty()) group.put(run(mark), group.width(), 0);
  return group.built();
}

ItemPieces::Built ItemPieces::straightLine(const std::string& label) const {
  Group group;
  const Built letters = run(label, 0.9, true);
  group.put(letters, 0, 0.05 * _line);
  const double head = cut(0.6 * _gap);
  const double y = 0.1 * _line;
  // The tip lies on the line, the two barbs start at `back`. Whether that is right or left of the
  // tip decides which way the arrow points.
  const auto arrow = [&](double tip, double back) {
    group.draw(Path().moveTo(back, 0.05 * _line).lineTo(tip, y).lineTo(back, 0.15 * _line), pen());
  };
  group.draw(straight({head, y}, {letters.width, y}), pen());
  arrow(head, 2 * head);
  arrow(letters.width, letters.width - head);
  return group.built();
}

ItemPieces::Built ItemPieces::triangle(const std::string& label) const {
  const double left = 0.5 * _gap;
  Group group;
  group.draw(Path()
                 .moveTo(left, 0.8 * _line)
                 .lineTo(left + 0.4 * _line, 0.2 * _line)
                 .lineTo(left + 0.8 * _line, 0.8 * _line)
                 .close(),
             pen());
  // The letters begin at the triangle's right corner: with a line of 30 and a gap of 10 it spans 5
  // to 29, and the label starts at 29.
  group.put(run(label, 1, true), 0.8 * _line + left, 0);
  return group.built();
}

ItemPieces::Built ItemPieces::sign(const std::string& picture) const {
  const auto made = make<Picture>(picture);
  made->setTint(_style.colour);
  // Negative for a picture lower than the line, which moves it down to the middle: 20 high in a
  // line of 30 gives -5.
  return {made, made->width(), made->height(), cut(-(_line - made->height()) / 2)};
}

ItemPieces::Built ItemPieces::emptyBox(double width, double height) const {
  const auto made = make<Sprite>();
  // Half the pen lies outside the path, so the path is drawn in by that much on each side and the
  // stroke keeps within width and height.
  made->graphics().rect({PEN / 2, PEN / 2, width - PEN, height - PEN}, pen());
  return {made, width, height};
}

ItemPieces::Built ItemPieces::answerBox() const {
  const auto made = make<Picture>("fillinbck");
  // answerBox is a factor: 2 doubles the picture's width, and 0, which nested passes unless told
  // otherwise, leaves none. The height is that of the line in any case.
  made->setWidth(made->width() * _style.answerBox);
  made->setHeight(_line);
  return {made, made->width(), _line};
}

}  // namespace om::assessment
