/*
 * Shows a fraction's value as a decimal number in an item of its own. The outer item works out the
 * value and passes the check, the removal and the fading on to the inner one, which holds what the
 * pupil dropped.
 */
#include "controller/task/types/DecimalItemController.hpp"

#include "controller/task/types/FillRules.hpp"

namespace om {

DecimalItemController::DecimalItemController(std::string type, const FractionValues& values, ItemOptions options)
    : TypeItemController(std::move(type), std::move(options)) {
  if (!values.numerator.empty() && !values.denominator.empty()) {
    _correctValue = FillRules::decimalOf(values.numerator.front(), values.denominator.front());
    // Told by the length of the denominator's text: "100" has three characters, "10" has two.
    _hasHundredths = values.denominator.front().size() == 3;
  }
  ItemOptions slot = _options;
  // The comma is placed here, behind the inner item's full width; left on, it would be added
  // twice.
  slot.addComma = false;
  _decimalItem = add(make<TypeItemController>(_type, std::vector{_correctValue}, slot));
  _decimalItem->showTick(false);
  if (_options.addComma) addCommaBehind(_decimalItem->width(), _decimalItem->height());
}

bool DecimalItemController::isCorrect(bool /*ignoreEmpty*/, int /*solutionNo*/) const {
  return _decimalItem->isCorrect();
}

void DecimalItemController::removeFill(int /*repeat*/) {
  // A right value stays, even when the whole item is told to empty itself.
  if (!_decimalItem->isCorrect()) _decimalItem->removeFill();
}

void DecimalItemController::showFraction(bool show) {
  _isVisible = show;
  fade(*_decimalItem->shownTile(), show);
}

}  // namespace om
