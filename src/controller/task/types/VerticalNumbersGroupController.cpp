/*
 * Shows a number as a row of digit tiles and lets a blank of the same kind hold a dropped value.
 * In a blank the dropped item is kept in _fill but taken off the stage; showValue builds a second,
 * given controller of this class as _displayFill and draws the digits with it. Pressing that
 * display brings the real item back through startFillDrag. setFill and emptyFill call
 * removeDisplay before they touch _fill, since display and missing mark belong to the old value.
 */
#include "controller/task/types/VerticalNumbersGroupController.hpp"

#include <algorithm>

#include "controller/task/types/FillRules.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/DecimalPointView.hpp"
#include "view/task/types/NumberView.hpp"

namespace om {

namespace {

constexpr int NO_POINT = -1;

}  // namespace

// The base is built first, so it copies from options before they are moved into _group. A blank
// begins with a single empty tile, a given value with all its tiles.
VerticalNumbersGroupController::VerticalNumbersGroupController(std::string type, std::vector<std::string> values,
                                                               NumbersGroupOptions options)
    : TypeItemController(
          std::move(type),
          {.isFill = options.isFill, .animateFill = options.animateFill, .justified = options.justified}),
      _group(std::move(options)) {
  _values = std::move(values);
  if (isFill()) {
    _items = {add(make<NumberView>("fill", _group.gridColour))};
    _item = _items.front();
    TypeItemController::updateCard();
  } else {
    buildGiven();
  }
}

void VerticalNumbersGroupController::buildGiven() {
  const bool number = isNumber(firstAnswer());
  if (!number) {
    addTiles({firstAnswer()});
    layOut(NO_POINT);
    return;
  }
  const bool isWhole = firstAnswer().find('.') == std::string::npos;
  // If the column has decimals, a whole number gets .0, so that it too is split with a point and
  // decimal places.
  auto parts = StringUtil::separateWithZeroes(firstAnswer() + (_group.maxDecimalPlaces != 0 && isWhole ? ".0" : ""),
                                              static_cast<std::size_t>(_group.maxDecimalPlaces));
  const auto point = std::find(parts.begin(), parts.end(), ".");
  // Index of the ones tile: with the point at index 2 it is 1. Erasing the point afterwards does
  // not shift it.
  const int ones = point == parts.end() ? NO_POINT : static_cast<int>(point - parts.begin()) - 1;
  if (point != parts.end()) parts.erase(point);
  // A tile shows one character, so a part such as 10 is cut to its 1.
  for (auto& part : parts) part.resize(1);
  addTiles(parts);
  layOut(ones);
  if (ones != NO_POINT && _group.hideTrailingZeroes) hideLastZeroes(ones);
}

// Needs at least one symbol, because _item becomes the first tile.
void VerticalNumbersGroupController::addTiles(const std::vector<std::string>& symbols) {
  for (const auto& tile : _items) remove(*tile);
  _items.clear();
  for (const auto& symbol : symbols) _items.push_back(add(make<NumberView>(symbol)));
  _item = _items.front();
}

// Goes from left to right with x as the next free position. Without a point each tile moves
// _onesEnd on, so it finishes at the right end of the row.
void VerticalNumbersGroupController::layOut(int ones) {
  constexpr int MANY = 4;  // five digits before the point
  constexpr double COMMA_GAP = 5;
  double x = 0;
  for (int i = 0; i < static_cast<int>(_items.size()); ++i) {
    const auto& tile = _items[static_cast<std::size_t>(i)];
    tile->setX(x);
    x += tile->width();
    if (i == ones || ones == NO_POINT) _onesEnd = x;
    if (i == ones) x = addPoint(x);
    // In 12345.6 the ones have index 4, so the comma goes behind index 1 and three digits follow
    // it before the point.
    if (ones == MANY && i == 1) {
      x += COMMA_GAP + addCommaBehind(x, tile->height())->width() + 2 * COMMA_GAP;
    }
  }
  _width = _items.back()->x() + _items.back()->width();
  _height = _items.back()->height();
}

double VerticalNumbersGroupController::addPoint(double x) {
  const auto point = add(make<DecimalPointView>());
  point->placeBehind(x, _item->height());
  _decimalPoint = point;
  return x + DecimalPointView::ROOM;
}

// They keep their room, so that columns stay in line.
void VerticalNumbersGroupController::hideLastZeroes(int ones) {
  // With 2.50 the last 0 is hidden and the 5 stops the loop, so the point stays. With 3.00 both
  // zeros go, last reaches ones, and the point is hidden as well. layOut must have set
  // _decimalPoint before.
  auto last = static_cast<int>(_items.size()) - 1;
  for (; last > ones && _items[static_cast<std::size_t>(last)]->text() == "0"; --last) {
    _items[static_cast<std::size_t>(last)]->setVisible(false);
  }
  _decimalPoint->setVisible(last > ones);
}

void VerticalNumbersGroupController::setValues(const std::vector<std::string>& values) {
  _values = values;
  removeAll();
  // removeAll has taken the tiles off already, so the list is cleared before addTiles can remove
  // them a second time.
  _items.clear();
  addTiles(StringUtil::separate(firstAnswer()));
  layOut(NO_POINT);
  if (isFill()) glowAnimation(!completeFill());
}

void VerticalNumbersGroupController::setFill(const Ref<SliderItemController>& value) {
  const std::string held = _fill ? _fill->value() : "";
  removeDisplay();
  _fill = value;
  if (value) {
    // The item itself is not shown here; its value is, through the display.
    value->leave();
    value->setPosition(0, 0);
    const auto text = FillRules::combinedDigits(held, value->value(), firstAnswer(), _group.maxDecimalPlaces);
    if (text != value->value()) value->setValue(text);
    showValue();
  }
  glowAnimation(!completeFill());
}

void VerticalNumbersGroupController::showValue() {
  NumbersGroupOptions display = _group;
  // As a given number the display takes the buildGiven path, so no blank is nested in a blank.
  display.isFill = false;
  _displayFill = add(make<VerticalNumbersGroupController>("numbers", std::vector{_fill->value()}, display));
  _displayFill->setHandCursor(true);
  const double room = _width - _displayFill->width();
  // With 40 to spare, the display starts at 40 for right, at 0 for left and at 20 otherwise.
  _displayFill->setX(justified() == "right" ? room : justified() == "left" ? 0 : room / 2);
  on(*_displayFill, Pointer::Press, [this] { startFillDrag(); });
  markMissingDigits();
}

void VerticalNumbersGroupController::markMissingDigits() {
  const auto missing = FillRules::missingDigits(_fill->value(), firstAnswer());
  if (missing.count == 0 || FillRules::correct(_fill->value(), _values)) return;
  const double digit = _item->width();
  const double end = _displayFill->_onesEnd;
  // Measured from the end of the ones, since decimals may follow them. With tiles 50 wide, an end
  // at 150, fromRight 2 and count 1, the mark covers 50 to 100.
  markMissing(*_displayFill, {end - missing.fromRight * digit, 0, missing.count * digit, _item->height()});
}

void VerticalNumbersGroupController::removeDisplay() {
  unmarkMissing();
  if (_displayFill) remove(*_displayFill);
  _displayFill = nullptr;
}

void VerticalNumbersGroupController::startFillDrag() {
  if (!_fill || _fill->value().empty()) return;  // it is being taken out
  const auto value = _fill;
  // Read before removeDisplay, so that the real item appears where its digits were.
  value->setPosition(_displayFill->position());
  removeDisplay();
  add(value);
  value->onItemDown();
}

// Unlike in the base, the size of the number does not matter; kind and place decide.
bool VerticalNumbersGroupController::hitTest(const SliderItemController& dropped) {
  return dropped.itemType() == itemType() && dropped.boundsOnStage().overlaps(dropPlace());
}

Rect VerticalNumbersGroupController::dropPlace() const {
  const Rect written = TypeItemController::dropPlace();
  return _fullWidthFill ? written.joined(_item->invisibleBackground()->boundsOnStage()) : written;
}

bool VerticalNumbersGroupController::completeFill() const {
  return _fill && (FillRules::completeDigits(_fill->value(), firstAnswer()) || isCorrect());
}

bool VerticalNumbersGroupController::isCorrect(bool ignoreEmpty, int solutionNo) const {
  if (!isFill()) return true;
  // A value cleared by removeFill counts as empty too, so ignoreEmpty also decides while it is
  // being taken out.
  if (!_fill || _fill->value().empty()) return ignoreEmpty;
  return FillRules::correct(_fill->value(), _values, solutionNo);
}

void VerticalNumbersGroupController::emptyFill() {
  // The base returns early when there is no value, so the display is taken down separately.
  removeDisplay();
  TypeItemController::emptyFill();
}

void VerticalNumbersGroupController::setInvisibleWidth(double width) {
  _item->setInvisibleWidth(width);
  if (justified() == "left") _item->invisibleBackground()->setX(0);
  _fullWidthFill = true;
}

}  // namespace om
