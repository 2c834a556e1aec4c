/*
 * Shows one item as a picture with an optional comma, and lets the pupil carry it. It decides
 * nothing about slots: pickUp() and drop() announce themselves through the global dispatcher, and
 * the listeners act on that. The value is the first of the symbols, so takeIn() changes both the
 * symbols and the picture. Sizes are given and returned as they appear, after the scale of the
 * picture.
 */
#include "controller/task/types/numberBars/BarController.hpp"

#include "constants/Constants.hpp"
#include "controller/AudioController.hpp"
#include "controller/task/types/FillRules.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/NumberBarEvent.hpp"
#include "event/TaskEvent.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/numberBars/BarView.hpp"

namespace om {

namespace {

constexpr double COMMA_GAP = 4;
constexpr double COMMA_DROP = 5;

}  // namespace

// makeView() runs while the members are initialised and reads the type, the symbols and the
// options, so these must stay declared before _item.
BarController::BarController(std::string type, std::vector<std::string> symbols, BarOptions options,
                             const Ref<Sprite>& dragsLayer)
    : _type(std::move(type)),
      _symbols(std::move(symbols)),
      _options(options),
      _dragsLayer(dragsLayer),
      _item(add(makeView())) {
  GlobalDispatcher::getInstance().addEventListener(NumberBarEvent::SHOW_HIDDEN, *this, &BarController::reveal);
  if (_type == "bars" && isFill()) _item->setY(Constants::BAR_FILL_BORDER);
  if (_options.addComma) {
    _comma = add(make<Picture>("assets.types.dotCards.Comma"));
    _comma->setY(BarController::height() - COMMA_DROP);
    moveComma();
  }
  setChildrenTakePointer(false);
}

Ref<AbstractTypeItemView> BarController::makeView() const {
  if (_type == "bars") {
    return make<numberBars::BarView>(isFill() ? std::vector<std::string>{"fill"} : parts(), _options.scale);
  }
  constexpr double BESIDE_BARS = 0.8;
  auto tile = make<NumberView>(isFill() ? "fill" : value());
  if (_options.scale) tile->setScale(BESIDE_BARS);
  return tile;
}

const std::string& BarController::value() const {
  // The value is returned by reference, so an item without symbols needs a text that outlives the
  // call.
  static const std::string nothing;
  return _symbols.empty() ? nothing : _symbols.front();
}

int BarController::intValue() const { return toInt(value()); }
std::vector<std::string> BarController::parts() const { return StringUtil::separate(value()); }
void BarController::setSymbols(std::vector<std::string> symbols) { _symbols = std::move(symbols); }

void BarController::takeIn(const std::string& value) {
  // The item's own value is the second argument, whose digits win. One symbol remains, so further
  // accepted answers are gone afterwards.
  _symbols = {FillRules::withDigitsOf(value, this->value())};
  _item->update(parts());
}

void BarController::enable(bool pickable) {
  // The old connection ends first, so a second call with true does not make one press pick the
  // item up twice.
  _press.end();
  setHandCursor(pickable);
  if (pickable) _press = on(*this, Pointer::Press, [this] { pickUp(); });
}

void BarController::pickUp() {
  // An item made without a layer for drags, or one whose layer is gone, stays where it is; so does
  // one that is being carried already.
  const auto layer = _dragsLayer.lock();
  if (!layer || _carry.active()) return;
  const auto self = ref<BarController>();  // whoever hears of it may let go of it
  if (const auto marker = std::exchange(_nextDigit, nullptr)) marker->leave();
  // Listeners hear of it before the carry begins, while the item is still in its old place.
  GlobalDispatcher::getInstance().dispatchEvent(NumberBarEvent::REMOVE_SYMBOL, self);
  AudioController::stop();
  AudioController::play({{.file = "pickUp"}});
  const auto centre = [this](Point pointer) { setPosition(pointer - Point{width() / 2, height() / 2}); };
  _carry.begin(*this, layer, centre, [this] { drop(); });
}

void BarController::drop() {
  removeFilters();
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::HIT_TEST, {.item = ref()});
}

void BarController::switchMode(const std::string& mode, const std::vector<Rect>& placements) {
  _item->switchMode(mode, placements);
}

void BarController::highlightTen() {
  constexpr double CORNER = 10;
  if (_nextDigit) _nextDigit->leave();
  _nextDigit = add(make<Sprite>());
  _nextDigit->graphics().roundRect({0, 0, width() / 2, height()}, CORNER, fill(0x91E600, 0.4));
  _nextDigit->setPosition(_item->x() + width() / 2, _item->y());
  _nextDigitPulse.start(*_nextDigit);
}

void BarController::reveal(bool shown) {
  constexpr double SECONDS = 0.3;
  tween(*this, shown ? SECONDS : 0).alpha(shown ? 1 : 0);
  if (!shown) setAlpha(0);
}

double BarController::yOnLine(double line) const { return roundHalfUp(line - height()) + getYAdjust(); }

double BarController::width() const {
  return _item->width() * _item->scaleX() + (_comma ? _comma->width() + COMMA_GAP : 0);
}

double BarController::height() const { return _item->height() * _item->scaleY(); }
// This sets the picture alone: 80 at a scale of 0.8 gives it 100. With a comma, width() then
// returns more than was set, and the comma waits for moveComma().
void BarController::setWidth(double width) { _item->setWidth(width / _item->scaleX()); }

void BarController::setHeight(double height) {
  _item->setHeight(height / _item->scaleY());
  _item->setY(Constants::BAR_FILL_BORDER);
  if (_comma) _comma->setY(height - COMMA_DROP);
}

void BarController::changeFillSize(double width, double height) {
  setWidth(width);
  // Unlike setHeight(), this leaves the picture and the comma at their y.
  _item->setHeight(height / _item->scaleY());
  moveComma();
}

void BarController::moveComma() {
  if (_comma) _comma->setX(_item->width() * _item->scaleX() + COMMA_GAP);
}

}  // namespace om
