#include "controller/task/types/MultiplyingTypeItemController.hpp"

#include "controller/task/types/PlusMinusButton.hpp"

namespace om {

void MultiplyingTypeItemController::switchMode(ItemMode mode) {
  const bool multiplying = mode == ItemMode::Multiplication;
  setChildrenTakePointer(multiplying);
  if (multiplying) {
    if (!_plus) {
      _plus = add(make<PlusMinusButton>(true));
      _minus = add(make<PlusMinusButton>(false));
    }
    placeButtons();
  } else if (_plus) {
    remove(*_plus);
    remove(*_minus);
    _plus = _minus = nullptr;
  }
}

void MultiplyingTypeItemController::placeButtons() {
  constexpr double HALF_GAP = 2;
  constexpr double DISTANCE = 4;
  const double middle = _item->x() + _item->width() / 2;
  const double y = _item->y() + _item->height() + DISTANCE;
  _plus->setPosition(middle - _plus->width() - HALF_GAP, y);
  _minus->setPosition(middle + HALF_GAP, y);
}

}  // namespace om
