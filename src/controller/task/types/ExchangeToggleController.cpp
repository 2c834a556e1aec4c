/*
 * Builds a press button in one of three looks and keeps its on/off state. A press switches the
 * state and the look first and then tells the global dispatcher. The invisible look has neither
 * view nor card, so the setters check both for null.
 */
#include "controller/task/types/ExchangeToggleController.hpp"

#include "controller/task/types/TypeItemController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "view/task/types/ExchangeToggleView.hpp"

namespace om {

// The argument is moved into _value, so _currentValue copies the member, which must stay declared
// first.
ExchangeToggleController::ExchangeToggleController(const std::string& type, std::string value, bool reduce,
                                                   double invisibleButtonW, double invisibleButtonH)
    : _value(std::move(value)), _currentValue(_value) {
  setHandCursor(true);
  if (type == "invisible") {
    graphics().rect({0, 0, invisibleButtonW, invisibleButtonH}, fill(0xFFFFFF, 0));
  } else {
    build(reduce ? "1" : _value, type == "cards");
  }
  // Comes after build() so that the new view and card take on the off look.
  setToggle(false);
  on(*this, Pointer::Press, [this] { press(); });
}

void ExchangeToggleController::build(const std::string& shown, bool withCard) {
  constexpr double CARD_SCALE = 0.5;
  _view = add(make<ExchangeToggleView>(shown));
  _view->setTakesPointer(false);
  if (!withCard) return;
  _card = add(make<TypeItemController>("cards", std::vector{shown}));
  _card->setScale(CARD_SCALE);
  // Centres the circle on the half-size card and lines up their lower edges.
  _view->setPosition((_card->width() * CARD_SCALE - _view->width()) / 2,
                     _card->height() * CARD_SCALE - _view->height());
}

void ExchangeToggleController::setToggle(bool on) {
  constexpr double OFF_ALPHA = 0.3;
  _on = on;
  if (_view) _view->fadeTo(on ? 1 : OFF_ALPHA);
  if (_card) _card->setVisible(on);
}

void ExchangeToggleController::setCurrentValue(const std::string& value) {
  _currentValue = value;
  if (_view) _view->setValue(value);
  if (_card) _card->setValues({value});
}

void ExchangeToggleController::press() {
  setToggle(!_on);
  // Sends the state after the switch, and _value even when setCurrentValue() has changed what is
  // shown.
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::EXCHANGE_TOGGLE_CLICKED,
                                                {.id = name(), .value = _value, .show = _on});
}

}  // namespace om
