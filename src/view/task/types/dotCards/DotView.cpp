/*
 * Lays out a value as a row of place cards, or a blank as empty frames, and rebuilds the row on
 * each update. The parts go into _values, places splits them at the point, and each piece is put
 * at _end, which then moves on by the piece and a gap. Positions inside _card are unscaled; place
 * scales the container, shifts it to the origin and draws the box. A change of scale or options
 * therefore takes effect by calling update again.
 */
#include "view/task/types/dotCards/DotView.hpp"

#include <algorithm>
#include <optional>

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

constexpr double NORMAL_SCALE = 0.5;
constexpr double TRAY_SCALE = 0.4;
constexpr double GAP = 10;
constexpr double SIGN_SIZE = 128;
constexpr Rect FRAME{0, 0, 174, 246};

bool isZero(const std::string& part) { return part.find_first_not_of('0') == std::string::npos; }

int placesOf(std::vector<std::string> parts) {
  std::erase(parts, ".");
  const auto first = std::find_if_not(parts.begin(), parts.end(), isZero);
  // Leading zeros are not counted, and the result is at least 1: {"0", ".", "0", "5"} gives 1 and
  // {"3", ".", "4"} gives 2.
  return std::max(1, static_cast<int>(parts.end() - first));
}

// A sign, or a value that has no place card.
Ref<Sprite> makePicture(const std::string& name) { return make<Picture>("assets.types.dotCards.G" + name); }

std::optional<Place> placeAt(int index) {
  const bool known = index >= static_cast<int>(Place::Thousandths) && index <= static_cast<int>(Place::Thousands);
  return known ? std::optional(static_cast<Place>(index)) : std::nullopt;
}

}  // namespace

DotView::DotView(const std::string& symbol, DotOptions options)
    : _options(std::move(options)), _scale(_options.scale ? TRAY_SCALE : NORMAL_SCALE), _sign(!isNumber(symbol)) {
  std::vector<std::string> parts{symbol};
  if (!_sign)
    parts = _options.separateWithZeroes ? StringUtil::separateWithZeroes(symbol) : StringUtil::separate(symbol);
  // The box is measured by the whole answer first; then the answer is replaced by the single part
  // "fill", so that it is not shown.
  if (_options.isFill) {
    _itemsNo = _options.isVertical ? 1 : placesOf(parts);
    _cardW = _sign ? SIGN_SIZE : FRAME.width;
    _cardH = _sign ? SIGN_SIZE : FRAME.height;
    drawBox();
    parts = {"fill"};
  }
  DotView::update(parts);
}

void DotView::update(const std::vector<std::string>& parts) {
  _values = parts;
  addForcedPlaces();
  if (_card) remove(*_card);
  if (_comma) remove(*_comma);
  _comma = nullptr;
  _card = make<Sprite>();
  _placeCards.clear();
  _end = 0;
  const auto [whole, decimals] = places();
  for (std::size_t i = 0; i < whole.size(); ++i) addWholePlace(whole[i], static_cast<int>(whole.size() - i) - 1);
  for (std::size_t i = 0; i < decimals.size(); ++i) addDecimalPlace(decimals[i], -static_cast<int>(i) - 1);
  add(_card);
  // For a blank the count stays that of the answer, however many frames it has now. The comma is
  // no child of _card, so it is not counted.
  if (!_options.isFill) _itemsNo = static_cast<int>(_card->children().size());
  place();
}

void DotView::showEveryPlace(const std::string& number, int decimalPlaces) {
  _options.separateWithZeroes = true;
  _options.forcedDecimalPlaces = decimalPlaces;
  update(StringUtil::separateWithZeroes(number));
}

void DotView::resetToNormalScale() {
  _scale = NORMAL_SCALE;
  update(std::vector(_values));
}

std::vector<Ref<Dot>> DotView::dots(Place place) const {
  const auto found = std::find_if(_placeCards.begin(), _placeCards.end(),
                                  [place](const auto& card) { return card->place() == place && card->digit() > 0; });
  return found == _placeCards.end() ? std::vector<Ref<Dot>>{} : (*found)->dots();
}

std::vector<Ref<Dot>> DotView::dots() const {
  std::vector<Ref<Dot>> seen;
  for (const auto& card : _placeCards) {
    for (const auto& dot : card->dots()) {
      if (dot->isOpen()) {
        seen.insert(seen.end(), dot->small().begin(), dot->small().end());
      } else {
        seen.push_back(dot);
      }
    }
  }
  return seen;
}

void DotView::resetDots() {
  for (const auto& card : _placeCards) card->reset();
}

double DotView::tileW() const { return cut(_cardW * _scale); }
double DotView::tileH() const { return cut(_cardH * _scale); }

void DotView::addForcedPlaces() {
  const bool whole = std::find(_values.begin(), _values.end(), ".") == _values.end();
  // The point added here stays in _values, so that drawing the same values again at another scale
  // adds no second one.
  if (_options.forcedDecimalPlaces > 0 && whole && !_sign && !_values.empty() && _values.front() != "0") {
    _values.insert(_values.end(), {".", "0"});
  }
}

DotView::Places DotView::places() const {
  const auto point = std::find(_values.begin(), _values.end(), ".");
  Places places{{_values.begin(), point}, {}};
  if (point == _values.end()) return places;
  // 0.5 gets no card for the ones, while a plain "0", returned above, keeps its empty card.
  if (places.whole == std::vector<std::string>{"0"}) places.whole.clear();
  for (auto part = point + 1; part != _values.end(); ++part) {
    // The zeros put before a digit carry its place: in {"3", ".", "0", "5"} the 5 becomes "05",
    // whose length of 2 means hundredths. The 0 itself is kept only with separateWithZeroes.
    const std::string digit = std::string(static_cast<std::size_t>(part - point - 1), '0') + *part;
    if (_options.separateWithZeroes || !isZero(digit)) places.decimals.push_back(digit);
  }
  const auto forced = static_cast<std::size_t>(std::max(0, _options.forcedDecimalPlaces));
  // Filled up only when there is a decimal already: 3.4 with two forced places gives "4" and "0".
  if (!_options.isFill && !places.decimals.empty() && places.decimals.size() < forced) {
    places.decimals.resize(forced, "0");
  }
  return places;
}

void DotView::addWholePlace(const std::string& part, int index) {
  const bool number = part.find_first_not_of("0123456789") == std::string::npos;
  // A value shows its place by its length, 300 having index 2; a zero does not, so its position in
  // the number is used. Signs and places beyond the known ones become pictures.
  const auto place = placeAt(isZero(part) ? index : static_cast<int>(part.size()) - 1);
  if (_options.isFill) {
    addPiece(makeFrame());
  } else if (number && place) {
    addCard(*place, part.front());
  } else {
    addPiece(makePicture(StringUtil::sign(part)));
  }
  if (!_options.separateWithZeroes || _options.isFill || toInt(part) < 1000) return;
  _comma = add(make<ThousandsComma>());
  // The comma belongs to the view and not to the scaled _card, so its position is multiplied by
  // the scale and its room divided by it: 10 becomes 20 card units at a scale of 0.5.
  _comma->placeBehind((_end - GAP) * _scale, _cardH * _scale);
  _end += ThousandsComma::ROOM / _scale;
}

void DotView::addDecimalPlace(const std::string& part, int index) {
  const auto place = placeAt(isZero(part) ? index : -static_cast<int>(part.size()));
  if (_options.isFill) {
    addPiece(makeFrame());
  } else if (place) {
    addCard(*place, part.back());
  } else {
    addPiece(makePicture("d" + part));
  }
}

void DotView::addCard(Place place, char digit) {
  _placeCards.push_back(make<PlaceCard>(place, digit - '0'));
  addPiece(_placeCards.back());
}

void DotView::addPiece(const Ref<Sprite>& piece) {
  _card->add(piece);
  piece->setX(_end);
  _end = cut(_end + piece->width() + GAP);
  if (_options.isFill) return;
  _cardW = piece->width();
  _cardH = piece->height();
}

Ref<Sprite> DotView::makeFrame() const {
  const Style WHITE = fill(0xFFFFFF, 0.4);
  auto frame = make<Sprite>();
  if (_sign) {
    frame->graphics().rect({0, 0, SIGN_SIZE, SIGN_SIZE}, WHITE);
    frame->setScaleGrid(Rect{15, 15, 34, 34});
  } else {
    frame->graphics().roundRect(FRAME, 10, WHITE);
    frame->setScaleGrid(Rect{15, 15, 62, 100});
  }
  return frame;
}

void DotView::place() {
  _card->setScale(_scale);
  _card->setPosition(0, 0);
  // Measured after scaling and at 0, 0, so that the shift below comes out right. For an answer of
  // three cards at 0.5 the box is 261 wide and a single frame 87, so a centred frame starts at 87.
  const Rect content = _card->bounds();
  const bool centred = _options.isFill && _options.justified == "center";
  const double room = centred ? roundHalfUp((_itemsNo * _cardW * _scale - content.width) / 2) : 0;
  _card->setPosition(room - content.x, -content.y);
  drawBox();
}

void DotView::drawBox() {
  graphics().clear().rect({0, 0, _itemsNo * _cardW * _scale, _cardH * _scale}, fill(0xFFFFFF, 0));
}

}  // namespace om
