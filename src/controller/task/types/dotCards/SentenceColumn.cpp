/*
 * Writes a sentence as a column: numbers right-aligned below each other, a bar for the equals
 * sign, operators at the left. The constructor goes down the tokens with _y as its cursor, while
 * _width grows to the widest line; operators, bar and x positions wait until that width is known.
 * A number filled digit by digit is one token but several entries of _items, so values, itemsAt
 * and itemAt translate between positions in the sentence and entries. The place geometry in
 * placeRight and middleOf serves the buttons here and what others set above the columns.
 */
#include "controller/task/types/dotCards/SentenceColumn.hpp"

#include <algorithm>

#include "controller/task/types/FillRules.hpp"
#include "controller/task/types/SentenceRow.hpp"
#include "controller/task/types/VerticalNumbersGroupController.hpp"
#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/Place.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/DecimalPointView.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/dotCards/DotView.hpp"
#include "view/task/types/dotCards/PlaceCard.hpp"
#include "view/task/types/dotCards/ThousandsComma.hpp"

namespace om {

namespace {

constexpr double LINE_GAP = 10;
constexpr double OPERATOR_GAP = 20;
constexpr double BAR_HEIGHT = 5;
constexpr double SMALL_SCALE = 0.81;  // with more than two numbers to add
constexpr double CARD_WIDTH = PlaceCard::CARD.width / 2;
constexpr double CARD_GAP = 5;
constexpr double NUMBER_WIDTH = 64;

// Counts only what stands before the point: 305.4 gives 2, and 0.25 gives 0.
int highestPlace(const std::string& value) { return static_cast<int>(value.substr(0, value.find('.')).size()) - 1; }

// A digit as a tray value: 3 at the tens is 30.
std::string valueAt(int digit, int place) {
  // A zero is "0" at every place, never "00". At place -2 a 3 becomes "0.03".
  if (digit == 0) return "0";
  if (place >= 0) return std::to_string(digit) + std::string(static_cast<std::size_t>(place), '0');
  return "0." + std::string(static_cast<std::size_t>(-place - 1), '0') + std::to_string(digit);
}

}  // namespace

SentenceColumn::SentenceColumn(const Ref<Sprite>& row, const DisplayRow& display, const Sentence& sentence,
                               Options options)
    : _row(row), _kind(display.kind), _options(options) {
  // Decimals and scale come first, because every item and line made below depends on them.
  for (const Token& token : sentence) _decimals = std::max(_decimals, StringUtil::decimalPlaces(token.first()));
  if (std::count(sentence.begin(), sentence.end(), Token("+")) > 1) _scale = SMALL_SCALE;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    const Token& token = sentence[i];
    const bool isFill = GeneralUtil::contains(display.fills, i);
    if (isFill && _options.digitByDigit) {
      addNumber(token, i);
      continue;
    }
    const auto item = makeItem(token, isFill);
    _items.push_back(item);
    if (token.first() == "=") {
      addEquals();
    } else if (token.isSign()) {
      _operators.push_back(item);
    } else {
      const int highest = highestPlace(token.first());
      // A blank for cards keeps the room that its full answer needs: for a number in the thousands
      // four cards and the comma.
      const double reserved = _kind == "cards" ? (highest + 1) * digitWidth() + commaRoom(highest) : 0;
      addLine({item, item, std::max(item->width(), reserved) * _scale}, item->height());
    }
  }
  addOperators();
  arrange();
  // Comes last, because the buttons are placed from _width, which addOperators still widens.
  if (_options.digitByDigit) addToggles(sentence);
}

Ref<TypeItemController> SentenceColumn::makeItem(const Token& token, bool isFill) const {
  if (_kind == "numbers") {
    const auto number = make<VerticalNumbersGroupController>(
        "numbers", token.values(),
        NumbersGroupOptions{.isFill = isFill, .justified = "right", .maxDecimalPlaces = _decimals});
    // 10 may be let go under the tens, though only an 8 stands there yet.
    const double point = _decimals > 0 ? DecimalPointView::ROOM : 0;
    // With the answer 12 and no decimals this is 2 * 64 = 128.
    if (isFill) number->setInvisibleWidth((highestPlace(token.first()) + 1 + _decimals) * NUMBER_WIDTH + point);
    return number;
  }
  return make<TypeItemController>(_kind, token.values(),
                                  ItemOptions{.isFill = isFill,
                                              .justified = "right",
                                              .separateWithZeroes = true,
                                              .forcedDecimalPlaces = _decimals,
                                              .isVertical = true});
}

// The width of the line is already scaled, the height is not. The x is left to arrange, as a later
// line may still be wider.
void SentenceColumn::addLine(const Line& line, double height) {
  line.sprite->setScale(_scale);
  line.sprite->setY(_y);
  _row->add(line.sprite);
  _lines.push_back(line);
  _width = std::max(_width, line.width);
  _lineHeight = height * _scale;
  _y += _lineHeight + LINE_GAP;
}

double SentenceColumn::digitWidth() const { return _kind == "cards" ? CARD_WIDTH + CARD_GAP : NUMBER_WIDTH; }

double SentenceColumn::commaRoom(int place) const {
  return _kind == "cards" && place == static_cast<int>(Place::Thousands) ? ThousandsComma::ROOM : 0;
}

// Makes one blank for each place from the highest of the first answer down to the last decimal.
// For 305 the answers are 300, 0 and 5 on cards, but 3, 0 and 5 on number tiles.
void SentenceColumn::addNumber(const Token& token, std::size_t position) {
  const bool cards = _kind == "cards";
  const auto group = make<Sprite>();
  Number number{position, {}, nullptr, nullptr};
  double x = 0;
  for (int place = highestPlace(token.first()); place >= -_decimals; --place) {
    std::vector<std::string> answers;
    for (const auto& answer : token.values()) {
      const int digit = StringUtil::digitAt(answer, static_cast<Place>(place));
      answers.push_back(cards ? valueAt(digit, place) : std::to_string(digit));
    }
    const auto slot =
        group->add(make<TypeItemController>(_kind, answers, ItemOptions{.isFill = true, .isVertical = true}));
    if (!cards) slot->reduceFills();
    slot->setPlaceValue(place);
    slot->setX(x);
    x += digitWidth() + commaRoom(place);
    number.digits[place] = slot;
    if (commaRoom(place) > 0) {
      const auto comma = group->add(make<ThousandsComma>());
      comma->placeBehind(slot->x() + CARD_WIDTH, slot->height());
      number.comma = comma;
    }
    // The point follows the ones, and only among number tiles. The x has already passed the ones
    // here, so the tenths begin behind the point.
    if (place != 0 || _decimals == 0 || cards) continue;
    const auto point = group->add(make<DecimalPointView>());
    point->placeBehind(x, slot->height());
    number.point = point;
    x += DecimalPointView::ROOM;
  }
  // The map is sorted by place, so the lowest digit comes first in _items although the highest was
  // made first.
  for (const auto& [place, slot] : number.digits) _items.push_back(slot);
  _numbers.push_back(number);
  // The last card has no neighbour, so its gap is taken off again to keep the right edges in line.
  addLine({group, nullptr, (x - (cards ? CARD_GAP : 0)) * _scale}, _items.back()->height());
}

std::vector<std::string> SentenceColumn::values() const {
  constexpr int PLACES = 3;
  std::vector<std::string> values;
  auto number = _numbers.begin();
  for (std::size_t i = 0; i < _items.size();) {
    // The size of values is the position in the sentence reached so far; it tells when the next
    // entries are the digits of one number.
    if (number == _numbers.end() || number->position != values.size()) {
      values.push_back(shownValue(*_items[i++]));
      continue;
    }
    double sum = 0;
    bool empty = true;
    for (const auto& [place, digit] : number->digits) {
      if (!digit->completeFill()) continue;
      empty = false;
      // Each filled digit counts by its place, whatever is still empty: 5 in the ones and nothing
      // in the tens gives 5. Rounding afterwards removes the small errors of adding decimal
      // fractions.
      sum += toNumber(valueAt(toInt(FillRules::leadingDigit(shownValue(*digit))), place));
    }
    values.push_back(empty ? "" : numberText(GeneralUtil::roundDecimal(sum, PLACES)));
    i += number->digits.size();
    ++number;
  }
  return values;
}

// Each earlier number filled digit by digit shifts the entries by its digits less one. After a
// blank of two digits at position 0, position 2 is found at entry 3.
std::vector<Ref<TypeItemController>> SentenceColumn::itemsAt(std::size_t position) const {
  std::size_t index = position;
  std::size_t count = 1;
  for (const Number& number : _numbers) {
    if (number.position < position) index += number.digits.size() - 1;
    if (number.position == position) count = number.digits.size();
  }
  const auto first = _items.begin() + static_cast<std::ptrdiff_t>(index);
  return {first, first + static_cast<std::ptrdiff_t>(count)};
}

// A token with a single item gives that item for any place; only a number filled digit by digit
// can answer nullptr here.
Ref<TypeItemController> SentenceColumn::itemAt(std::size_t position, Place place) const {
  for (const Number& number : _numbers) {
    if (number.position != position) continue;
    const auto digit = number.digits.find(static_cast<int>(place));
    return digit == number.digits.end() ? nullptr : digit->second;
  }
  return itemsAt(position).front();
}

Ref<Sprite> SentenceColumn::digitAt(std::size_t position, Place place) const {
  const auto item = itemAt(position, place);
  if (!item) return nullptr;
  if (_kind == "cards") {
    const auto view = shownDots(*item);
    if (!view) return nullptr;
    const auto& cards = view->cards();
    // An item with a place value other than 0 was made for one place, so its first card is the one
    // meant.
    const auto isThere = [&](const auto& card) { return card->place() == place || item->placeValue() != 0; };
    const auto card = std::find_if(cards.begin(), cards.end(), isThere);
    return card == cards.end() ? nullptr : *card;
  }
  const auto& tiles = item->items();  // the highest place first
  if (tiles.empty()) return item;
  // Counted from the right, past the decimals: in 345 the tens are at 3 - 1 - 0 - 1 = 1, in 34.5
  // the tenths at 3 - 1 - 1 + 1 = 2. A place that the number does not reach falls outside and
  // gives nullptr.
  const int index = static_cast<int>(tiles.size()) - 1 - _decimals - static_cast<int>(place);
  if (index < 0 || index >= static_cast<int>(tiles.size())) return nullptr;
  return tiles[static_cast<std::size_t>(index)];
}

std::vector<Ref<Dot>> SentenceColumn::dotsAt(std::size_t position, Place place) const {
  const auto item = itemAt(position, place);
  const auto view = item ? shownDots(*item) : nullptr;
  return view ? view->dots(place) : std::vector<Ref<Dot>>();
}

// Half a digit to the left of the right edge; the gap behind a card is not part of it. With tiles
// at scale 0.9 and no decimals, the tens lie 96 * 0.9 = 86.4 from the right.
double SentenceColumn::middleOf(Place place) const {
  return placeRight(static_cast<int>(place)) - (digitWidth() - (_kind == "cards" ? CARD_GAP : 0)) * _scale / 2;
}

// Only the place of the bar is fixed here; it is drawn in addOperators, when the width is final.
// The sentence therefore needs an equals sign.
void SentenceColumn::addEquals() {
  _equalsY = _y;
  _bar = _row->add(make<Sprite>());
  _bar->setY(_y);
  _y += BAR_HEIGHT + LINE_GAP;
}

void SentenceColumn::addOperators() {
  if (!_operators.empty()) _width += _operators.front()->width() * _scale + OPERATOR_GAP;
  for (const auto& item : _operators) {
    item->setScale(_scale);
    // All operators share the left edge and end level with the number above the bar, so with two
    // plus signs only one place is taken.
    item->setPosition(0, _equalsY - item->height() * _scale - LINE_GAP);
    _row->add(item);
  }
  _bar->graphics().rect({0, 0, _width, BAR_HEIGHT}, fill(0xFFFFFF));
}

// An item is aligned by its present width, which changes as the pupil fills it; a group of digits
// keeps the width it was given. The total width is not measured again.
void SentenceColumn::arrange() {
  for (const Line& line : _lines) {
    line.sprite->setX(_width - (line.item ? line.item->width() * _scale : line.width));
  }
}

void SentenceColumn::showDigitsUpTo(int place) {
  for (const Number& number : _numbers) {
    for (const auto& [at, slot] : number.digits) slot->setVisible(at <= place);
    if (number.point) number.point->setVisible(place >= 0);
    if (number.comma) number.comma->setVisible(place == static_cast<int>(Place::Thousands));
  }
}

// To the right of a place lie all lower ones, the decimals included, and for ones and above also
// the point. With one decimal the ones end 64 and the room of the point before the edge, times the
// scale.
double SentenceColumn::placeRight(int place) const {
  const double point = place >= 0 && _decimals > 0 && _kind == "numbers" ? DecimalPointView::ROOM : 0;
  return _width - ((place + _decimals) * digitWidth() + point + commaRoom(place)) * _scale;
}

// Above the place into which ten of the next lower one go, or, when something is taken away, into which one of the next
// higher one goes.
void SentenceColumn::addToggles(const Sentence& sentence) {
  int highest = 0;
  for (const Token& token : sentence) {
    if (!token.isSign()) highest = std::max(highest, highestPlace(token.first()));
  }
  // The lowest place cannot receive ten of a lower one: with two decimals the buttons begin at the
  // tenths, with none at the tens.
  for (int place = _options.minuendExchanges ? 1 : 1 - _decimals;
       place <= std::min(highest, static_cast<int>(Place::Thousands)); ++place) {
    const bool reduce = _kind == "numbers" && !_options.minuendExchanges;
    // Below one the leading zero is dropped, so the tenths are ".1".
    const std::string value = place < 0 ? valueAt(1, place).substr(1) : valueAt(1, place);
    const auto toggle = _row->add(make<ExchangeToggleController>(_kind, value, reduce));
    // When something is taken away, the button "100" stands above the tens, where the hundred
    // comes down.
    const double middle = middleOf(static_cast<Place>(_options.minuendExchanges ? place - 1 : place));
    toggle->setPosition(middle - toggle->width() / 2, -(toggle->height() + LINE_GAP));
    _toggles.push_back(toggle);
  }
  // A number that is asked for has no digits yet that could be opened.
  if (_options.minuendExchanges && _lines.front().item) addMinuendToggles(sentence.front());
}

// Lays an unseen button over each place of the first number except the ones, which have nothing
// lower to open into. It has the same value as the round button, by which Exchanges finds both
// together.
void SentenceColumn::addMinuendToggles(const Token& minuend) {
  const double height = _lines.front().item->height() * _scale;
  for (int place = highestPlace(minuend.first()); place > 0; --place) {
    const double width = digitWidth() * _scale;
    const auto toggle = _row->add(make<ExchangeToggleController>("invisible", valueAt(1, place), false, width, height));
    toggle->setPosition(placeRight(place) - width, 0);
    _minuendToggles.push_back(toggle);
  }
}

}  // namespace om
