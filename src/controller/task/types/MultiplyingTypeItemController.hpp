#pragma once

#include "constants/Constants.hpp"
#include "controller/task/types/PlusMinusButton.hpp"
#include "controller/task/types/TypeItemController.hpp"

namespace om {

// An item with a plus and a minus button under it, for adding and removing a group. They show in multiplication mode
// and raise "SLIDER_PLUS_MINUS_CLICKED".
class MultiplyingTypeItemController : public TypeItemController {
 public:
  using TypeItemController::TypeItemController;

  void switchMode(ItemMode mode) override;  // again: places the buttons anew

 private:
  PlusMinusButtons _buttons;
};

}  // namespace om
