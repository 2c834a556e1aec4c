/*
 * Switches what of an object takes the pointer, and hands dragging to the stage's pointer part and
 * tweens to the platform's clock.
 */
#include "platform/Platform.hpp"
#include "platform/display/StageParts.hpp"

namespace om {

void Sprite::reachChanged() {
  // An object off the stage is not within the pointer's reach, so there is nothing to forget.
  if (Stage* const on = stage()) on->_parts->pointer.forget();
}

void Sprite::setTakesPointer(bool takes) {
  if (_takesPointer == takes) return;
  _takesPointer = takes;
  reachChanged();
}

void Sprite::setChildrenTakePointer(bool take) {
  if (_childrenTakePointer == take) return;
  _childrenTakePointer = take;
  reachChanged();
}

void Sprite::setHandCursor(bool hand) { _handCursor = hand; }

void Sprite::setButton(bool on) {
  setTakesPointer(on);
  // False for off as well, so that the children do not take the pointer in the button's place.
  setChildrenTakePointer(false);
  setHandCursor(on);
}

void Sprite::startDrag(bool centred, std::optional<Rect> within) {
  Platform::current().stage()._parts->pointer.startDrag(ref(), centred, within);
}

void Sprite::stopDrag() { Platform::current().stage()._parts->pointer.stopDrag(*this); }

void Sprite::stopTweens() { Platform::current().clock().stopTweens(*this); }
void Sprite::finishTweensInside() { Platform::current().clock().finishTweensInside(*this); }

}  // namespace om
