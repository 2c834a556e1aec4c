/*
 * Shows a number picture on a circle; a new value swaps the picture but keeps its transparency.
 */
#include "view/task/types/ExchangeToggleView.hpp"

#include <algorithm>

#include "platform/pictures/Picture.hpp"

namespace om {

ExchangeToggleView::ExchangeToggleView(const std::string& value) : _circle(add(make<Picture>("checkingCircleFilled"))) {
  _circle->setScale(1.5);
  setValue(value);
}

void ExchangeToggleView::setValue(const std::string& value) {
  std::string name = value;
  // Picture names have d for the point: "0.1" becomes "0d1".
  std::replace(name.begin(), name.end(), '.', 'd');
  const double alpha = _number ? _number->alpha() : 1;
  if (_number) remove(*_number);
  _number = add(make<Picture>("assets.types.fractions.echangeToggleNumber" + name));
  _number->setPosition(_circle->width() / 2 - 2, _circle->height() / 2);
  _number->setAlpha(alpha);
}

void ExchangeToggleView::fadeTo(double alpha) {
  _circle->setAlpha(alpha);
  // The number stays clearer than the circle: 0.25 gives it 0.5, and from 0.5 it is solid.
  _number->setAlpha(std::min(1.0, 2 * alpha));
}

}  // namespace om
