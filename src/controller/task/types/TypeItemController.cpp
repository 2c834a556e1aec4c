/*
 * Builds the view for an item's type and keeps its size, comma, word and glow in step with it.
 * After new values, the view is redrawn first, and updateCard then measures the tile and sets the
 * glow by whether the blank is complete. mostCovered chooses among several blanks for a dropped
 * value.
 */
#include "controller/task/types/TypeItemController.hpp"

#include <algorithm>
#include <iterator>

#include "controller/task/types/FillRules.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"
#include "utils/TextField.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/TileParts.hpp"
#include "view/task/types/dotCards/DotView.hpp"
#include "view/task/types/numberLines/NumberLinesView.hpp"

namespace om {

namespace {

constexpr double COMMA_GAP = 5;
constexpr double COMMA_ROOM = 10;  // that it takes besides its width

// Changes only a to z. The bytes of other UTF-8 letters stay as they are, so "für" becomes "FüR"
// and remains valid text.
std::string upperCase(std::string word) {
  std::transform(word.begin(), word.end(), word.begin(),
                 [](char letter) { return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 32) : letter; });
  return word;
}

}  // namespace

TypeItemController::TypeItemController(std::string type, std::vector<std::string> values, ItemOptions options)
    : _type(std::move(type)), _values(std::move(values)), _options(std::move(options)) {
  _item = makeView();
  // Another type has no view; card() is then nullptr and the size stays 0.
  if (!_item) return;
  add(_item);
  if (isFill() && _type == "numbers" && _options.highContrastFillGlow) {
    _fillBorder = makeBlankTile(0xFFFFFF, 1);  // seen only by the outline of its glow
    _fillBorder->setTakesPointer(false);
  }
  // Measures the tile, so the view must have been added. The comma and the word come after it,
  // since the word is centred on the width including the comma.
  TypeItemController::updateCard();
  if (_options.addComma) {
    _comma = addCommaBehind(_item->width(), _item->height());
    moveComma();
  }
  if (!_options.word.empty()) addWord();
}

// Number and number line blanks are drawn from the word "fill", but a card blank still gets its
// first answer, together with isFill.
Ref<AbstractTypeItemView> TypeItemController::makeView() const {
  if (_type == "numbers") return make<NumberView>(isFill() ? "fill" : firstAnswer());
  if (_type == "numberLine") return make<NumberLinesView>(isFill() ? "fill" : firstAnswer());
  if (_type != "cards") return nullptr;
  return make<DotView>(firstAnswer(), DotOptions{.isFill = isFill(),
                                                 .justified = _options.justified,
                                                 .separateWithZeroes = _options.separateWithZeroes,
                                                 .forcedDecimalPlaces = _options.forcedDecimalPlaces,
                                                 .isVertical = _options.isVertical});
}

void TypeItemController::addWord() {
  constexpr double GAP = 10;
  _wordTextField = add(make<TextField>(upperCase(_options.word), TextFieldStyle{.colour = 0xFFFFFF, .size = 24}));
  // Under an item 100 wide, a word 60 wide starts at x 20. It stays transparent until showWord.
  _wordTextField->setPosition(roundHalfUp((width() - _wordTextField->width()) / 2), height() + GAP);
  _wordTextField->setAlpha(0);
}

Ref<Sprite> TypeItemController::addCommaBehind(double width, double height) {
  const auto comma = add(make<Picture>("assets.types.dotCards.Comma"));
  comma->setPosition(width + COMMA_GAP, height - COMMA_GAP);
  return comma;
}

// A blank for several cards stands in the middle of their room.
void TypeItemController::moveComma() {
  if (_comma) _comma->setX(card()->boundsIn(*this).x + _item->width() + COMMA_GAP);
}

Ref<Sprite> TypeItemController::card() const { return item() ? item()->card() : nullptr; }
double TypeItemController::tileW() const { return item() ? item()->tileW() : 0; }
// An item 40 wide with a comma 6 wide counts as 56.
double TypeItemController::width() const { return _width + (_comma ? _comma->width() + COMMA_ROOM : 0); }
double TypeItemController::height() const { return _height; }

// Needs a view. The comma is moved after the update, because the card's place and width may have
// changed.
void TypeItemController::setValues(const std::vector<std::string>& values) {
  _values = values;
  _item->update(values);
  moveComma();
  updateCard();
}

// Keeps all values but draws only the first, split by separateWithZeroes.
void TypeItemController::setValuesWithZeroes(const std::vector<std::string>& values) {
  _values = values;
  _item->update(StringUtil::separateWithZeroes(firstAnswer()));
  updateCard();
}

void TypeItemController::updateCard() {
  measure();
  if (!isFill()) return;
  // The border lies beside the view and not in it, so it has to copy the view's scale and
  // position.
  if (_fillBorder) {
    _fillBorder->setScale(_item->scaleX());
    _fillBorder->setPosition(_item->position());
  }
  glowAnimation(!completeFill());
}

// Takes the margin before the tile as the margin behind it too: a tile 40 wide at x 5 gives a
// width of 50. Needs a card.
void TypeItemController::measure() {
  const Rect tile = card()->boundsIn(*this);
  _width = tile.width + 2 * tile.x;
  _height = tile.height + 2 * tile.y;
}

// Two ways to say "fill me": a still filter on the tile, or pulses on the tile and its border. The
// still one removes all filters first, so that repeated calls don't add up.
void TypeItemController::glowAnimation(bool on) {
  constexpr Filter STILL{.colour = 0x91E600, .alpha = 0.5, .blurX = 20, .blurY = 20, .quality = 2};
  constexpr Filter BORDER{.colour = 0xFFCC33, .knockout = true};
  const auto tile = card();
  if (!tile) return;
  if (!_options.animateFill) {
    tile->removeFilters();
    if (on) tile->setFilter(STILL);
    return;
  }
  if (!on) {
    _tilePulse.stop();
    _borderPulse.stop();
    // Only taken off the display; the member keeps the border, and the next start adds it again.
    if (_fillBorder) remove(*_fillBorder);
    return;
  }
  _tilePulse.start(*tile);
  if (_fillBorder) _borderPulse.start(*add(_fillBorder), BORDER);
}

void TypeItemController::highlightFill(bool show) {
  if (!card()) return;
  card()->removeFilter();
  // Comes before the spoken glow is set, because without animation glowAnimation clears every
  // filter of the tile. With show false it brings the "fill me" glow back.
  glowAnimation(!show);
  if (show) card()->setFilter(SPOKEN_GLOW);
}

bool TypeItemController::showWord() {
  // A word that is still fading in already counts as visible, so a second call returns false.
  if (!_wordTextField || wordVisible()) return false;
  tween(*_wordTextField, 0.5).alpha(1);
  return true;
}

bool TypeItemController::wordVisible() const { return _wordTextField && _wordTextField->alpha() > 0; }

void TypeItemController::showTile(bool show, double seconds) {
  const auto tile = card();
  tween(*tile, seconds).alpha(show ? 1 : 0);  // also ends a fade the other way
  // Sets the value directly as well, so that showsTile is right straight after the call.
  if (seconds == 0) tile->setAlpha(show ? 1 : 0);
}

bool TypeItemController::showsTile() const { return card() && card()->alpha() > 0; }

void TypeItemController::hideFillPermanently(bool showTick) {
  _item->showTile(false);
  if (_wordTextField) _wordTextField->setVisible(false);
  // The parameter hides the method of the same name, hence this->.
  if (!showTick) this->showTick(false);
}

void TypeItemController::showTick(bool show) {
  if (_item && _type == "numberLine") _item->showTick(show);
}

void TypeItemController::moveTickX(double amount) {
  if (_item) _item->moveTickX(amount);
}

double TypeItemController::getFillY() const { return _item && _type == "numberLine" ? _item->getFillY() : 0; }

void TypeItemController::resetScale(double scale) {
  if (_item) _item->resetScale(scale);
}

Ref<TypeItemController> mostCovered(const std::vector<Ref<TypeItemController>>& blanks,
                                    const SliderItemController& value) {
  std::vector<Ref<TypeItemController>> takers;
  std::copy_if(blanks.begin(), blanks.end(), std::back_inserter(takers),
               [&](const auto& blank) { return blank->isFill() && blank->hitTest(value); });
  // Runs parallel to takers, so an index into one fits the other. If only the second and third
  // blanks are hit, index 0 means the second blank.
  std::vector<Rect> places;
  std::transform(takers.begin(), takers.end(), std::back_inserter(places),
                 [](const auto& taker) { return taker->dropPlace(); });
  const auto hit = FillRules::blankUnder(value.card()->boundsOnStage(), places);
  return hit ? takers[*hit] : nullptr;
}

}  // namespace om
