/*
 * Makes the plus and minus buttons and places them below an item's picture. A click goes out
 * through the global dispatcher, so the buttons know nothing of who listens.
 */
#include "controller/task/types/PlusMinusButton.hpp"

#include <utility>

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "view/task/HoverGlow.hpp"

namespace om {

PlusMinusButton::PlusMinusButton(bool plus) : Picture(plus ? "scissorsMore" : "scissorsLess") {
  setButton(true);
  on(*this, Pointer::Click,
     [plus] { GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::SLIDER_PLUS_MINUS_CLICKED, plus ? "+" : "-"); });
  glowUnderPointer(*this);
}

void PlusMinusButtons::show(Sprite& item, const Sprite& picture, Place place) {
  constexpr double HALF_GAP = 2;
  constexpr double DISTANCE = 4;
  // A repeated call keeps the buttons and only moves them.
  if (!_plus) {
    _plus = item.add(make<PlusMinusButton>(true));
    _minus = item.add(make<PlusMinusButton>(false));
  }
  item.setChildrenTakePointer(true);
  // For a picture at x 0, 100 wide, the middle is 50: the plus ends at 48 and the minus begins at
  // 52.
  const double middle = place == Place::Middle ? picture.x() + picture.width() / 2
                                               : picture.x() + picture.width() - _minus->width() / 2 - 2 * HALF_GAP;
  const double y = picture.y() + picture.height() + DISTANCE;
  _plus->setPosition(middle - _plus->width() - HALF_GAP, y);
  _minus->setPosition(middle + HALF_GAP, y);
}

void PlusMinusButtons::hide(Sprite& item) {
  item.setChildrenTakePointer(false);
  // The members are emptied before the buttons leave, so a later show makes new ones.
  for (Ref<Sprite>* const button : {&_plus, &_minus}) {
    if (const auto shown = std::exchange(*button, nullptr)) shown->leave();
  }
}

}  // namespace om
