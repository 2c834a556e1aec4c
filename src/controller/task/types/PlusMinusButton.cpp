#include "controller/task/types/PlusMinusButton.hpp"

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"

namespace om {

PlusMinusButton::PlusMinusButton(bool plus) : Picture(plus ? "scissorsMore" : "scissorsLess") {
  static constexpr Filter HOVER_GLOW{.colour = 0xFFFFFF, .blurX = 16, .blurY = 16, .quality = 3};
  setButton(true);
  on(*this, Pointer::Click,
     [plus] { GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::SLIDER_PLUS_MINUS_CLICKED, plus ? "+" : "-"); });
  on(*this, Pointer::RollOver, [this] { setFilter(HOVER_GLOW); });
  on(*this, Pointer::RollOut, [this] { removeFilter(); });
}

}  // namespace om
