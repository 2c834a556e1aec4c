/*
 * Draws a number, a sign or a word as text on a background picture whose size follows the length
 * of the text. The constructor chooses between a blank square, a ready picture for a symbol, and
 * text, which goes through update: it joins the parts into one string and has draw put down
 * background and text. A later update replaces both. A blank also holds a transparent square that
 * can be widened.
 */
#include "view/task/types/NumberView.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/TileParts.hpp"

namespace om {

namespace {

std::string textOf(const std::vector<std::string>& parts) {
  if (parts.front() == "-1") return "";
  return isNumber(parts.front()) ? StringUtil::joinParts(parts) : parts.front();
}

std::string withComma(const std::string& text) {
  const auto whole = std::min(text.find('.'), text.size());
  // It takes four characters before the point and a value of at least 1000: "1234.5" becomes
  // "1,234" followed by ".5", while "0123" stays as it is.
  if (!isNumber(text) || whole < 4 || toInt(text) < 1000) return text;
  return StringUtil::addCommaToNumber(static_cast<std::uint32_t>(toInt(text))) + text.substr(whole);
}

std::string backgroundFor(std::size_t letters) {
  const std::string size = letters > 5 ? "MaxDecimal" : letters > 3 ? "1000" : letters > 2 ? "100" : "64";
  return "assets.types.dotCards.numbers.Gbck" + size;
}

}  // namespace

NumberView::NumberView(const std::string& symbol, Colour fillColour) {
  if (symbol == "fill") {
    _card = add(makeBlankTile(fillColour, 0.6));
    _invisibleBackground = add(makeBlankTile(0xFFFFFF, 0));
    _invisibleBackground->setTakesPointer(false);
  } else if (const std::string picture = symbolPicture(symbol); !picture.empty()) {
    _card = add(make<Picture>(picture));
  } else {
    NumberView::update(isNumber(symbol) ? StringUtil::separate(symbol) : std::vector{symbol});
  }
}

void NumberView::update(const std::vector<std::string>& parts) {
  if (parts.empty()) return;
  const std::string text = textOf(parts);
  _shown = withComma(text);
  // The length is taken without the comma, so 1234 counts as 4 characters and gets the "1000"
  // background.
  draw(backgroundFor(text.size()));
}

void NumberView::makeNarrow() {
  constexpr std::size_t LETTERS = 3;
  // Without _text this is a blank or a picture, which stays as it is.
  if (_text && _shown.size() > LETTERS) draw(backgroundFor(LETTERS));
}

void NumberView::draw(const std::string& background) {
  if (_card) remove(*_card);
  _card = addAt(make<Picture>(background), 0);
  if (_text) remove(*_text);
  _text = add(makeTileText(_shown, _card->width()));
  // A bracket stands without a tile, in the gap between its neighbours.
  if (StringUtil::isBracket(_shown)) {
    _card->setVisible(false);
    _card->setWidth(2 * Text::BORDER);
    _text->setX(roundHalfUp((_card->width() - _text->width()) / 2));
  }
}

void NumberView::setInvisibleWidth(double width) {
  if (!_invisibleBackground) return;
  _invisibleBackground->setX(_invisibleBackground->width() - width);
  _invisibleBackground->setWidth(width);
}

}  // namespace om
