/*
 * Shows the plus and minus buttons in the mode "multiplication" and hides them in any other, after
 * the base has switched.
 */
#include "controller/task/types/numberBars/MultiplyingBarController.hpp"

namespace om {

void MultiplyingBarController::switchMode(const std::string& mode, const std::vector<Rect>& placements) {
  BarController::switchMode(mode, placements);
  if (mode == "multiplication") {
    _buttons.show(*_layer, *item(), PlusMinusButtons::Place::RightEnd);
  } else {
    _buttons.hide(*_layer);
  }
}

}  // namespace om
