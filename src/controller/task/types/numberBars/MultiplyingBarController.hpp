#pragma once

#include "controller/task/types/PlusMinusButton.hpp"
#include "controller/task/types/numberBars/BarController.hpp"

namespace om {

// A slot that, in the mode "multiplication", has a plus and a minus button under its right end, for one more copy of
// its value and one less. They raise "SLIDER_PLUS_MINUS_CLICKED".
class MultiplyingBarController : public BarController {
 public:
  using BarController::BarController;

  void switchMode(const std::string& mode, const std::vector<Rect>& placements = {}) override;
  // They lie above the copies, some of which reach down to them. For the row: in its place, and on top.
  [[nodiscard]] const Ref<Sprite>& buttons() const { return _layer; }

 private:
  const Ref<Sprite> _layer = make<Sprite>();
  PlusMinusButtons _buttons;
};

}  // namespace om
