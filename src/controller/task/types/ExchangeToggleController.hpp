#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

class ExchangeToggleView;
class TypeItemController;

// The button that exchanges ten of one place for one of the next, or back. Each press turns it on or off and raises
// "EXCHANGE_TOGGLE_CLICKED" with its name.
class ExchangeToggleController : public Sprite {
 public:
  // type "cards": a circle with a dot card that shows while it is on; "numbers": the circle; "invisible": a transparent
  // button of the given size. reduce: shows a 1 whatever its value.
  ExchangeToggleController(const std::string& type, std::string value, bool reduce, double invisibleButtonW = 0,
                           double invisibleButtonH = 0);

  void setToggle(bool on);  // raises nothing
  void setCurrentValue(const std::string& value);
  [[nodiscard]] const std::string& value() const { return _value; }
  [[nodiscard]] const std::string& getCurrentValue() const { return _currentValue; }

 private:
  void build(const std::string& shown, bool withCard);
  void press();

  std::string _value;
  std::string _currentValue;
  bool _on = false;
  Ref<TypeItemController> _card;
  Ref<ExchangeToggleView> _view;
};

}  // namespace om
