/*
 * Shows the two buttons below the middle of the item's view in multiplication mode and takes them
 * away in every other mode.
 */
#include "controller/task/types/MultiplyingTypeItemController.hpp"

namespace om {

void MultiplyingTypeItemController::switchMode(ItemMode mode) {
  if (mode == ItemMode::Multiplication) {
    _buttons.show(*this, *_item, PlusMinusButtons::Place::Middle);
  } else {
    _buttons.hide(*this);
  }
}

}  // namespace om
