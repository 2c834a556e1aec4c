/*
 * Lets the pointer carry things about. `offer` gives a thing its looks and listeners; a press
 * leads to `lift`, which hands it to `_grip` along with the function that moves it. One `Hand`
 * carries one thing at a time, and `Grip` changes the looks at both ends.
 */
#include "assessment/qtypes/Hand.hpp"

#include <algorithm>

#include "assessment/quentaUI/quentaFX.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"

namespace om::assessment {

namespace {

constexpr double LIFT = 2;  // up and to the left
constexpr const char* RIM = "rim";
constexpr const char* SHADOW = "shadow";

void rest(Sprite& thing) {
  thing.setFilter(RIM, quentaFX::DRAGGABLE_HILITE);
  thing.setFilter(SHADOW, quentaFX::DRAGGABLE_SHADOW);
}

// `std::clamp` must not get an upper bound below the lower one, hence the max: a rect of negative
// width pins the thing to its left edge.
Point limited(Point point, const std::optional<Rect>& within) {
  if (!within) return point;
  return {std::clamp(point.x, within->left(), std::max(within->left(), within->right())),
          std::clamp(point.y, within->top(), std::max(within->top(), within->bottom()))};
}

}  // namespace

void Hand::offer(Sprite& thing, Rules rules) {
  thing.setButton(true);
  rest(thing);
  on(thing, Pointer::RollOver, [&thing](const PointerEvent& event) {
    if (!event.touch) thing.setFilter(RIM, quentaFX::HOVER_DRAGGABLE);
  });
  on(thing, Pointer::RollOut, [this, &thing] {
    // What is being carried keeps its look until `putDown` resets it.
    if (!isCarrying()) rest(thing);
  });
  on(thing, Pointer::Press, [this, &thing, rules = std::move(rules)] { lift(thing, rules); });
}

void Hand::lift(Sprite& thing, const Rules& rules) {
  if (isCarrying()) return;
  thing.stopTweens();  // it may still be on its way in
  thing.setAlpha(1);
  thing.toFront();
  // Keeps the thing under the pointer where it was gripped: at {100, 50} with the pointer at {110,
  // 60} the grip is {10, 10}, and the lift moves it to {98, 48}.
  const Point grip = thing.parent()->fromStage(Platform::current().stage().pointer()) - thing.position();
  const auto place = [&thing, grip, within = rules.within](Point pointer) {
    thing.setPosition(limited(pointer - grip - Point{LIFT, LIFT}, within));
  };
  const auto dropped = [run = rules.dropped] {
    if (run) run();
  };
  _grip.hold(thing, thing.parent()->ref(), place, dropped, {.timeOut = 0, .untilPress = true});
  if (rules.lifted) rules.lifted();
}

void Hand::Grip::pickedUp(Sprite& thing) {
  // Held weakly, since the thing may be gone before it is put down.
  _thing = thing.weak_from_this();
  thing.setFilter(RIM, quentaFX::HOVER);
  thing.setFilter(SHADOW, quentaFX::DRAG);
  Platform::current().stage().setPointerPicture(thing, make<Sprite>());
}

void Hand::Grip::putDown() {
  const auto thing = _thing.lock();
  if (!thing) return;
  rest(*thing);
  Platform::current().stage().setPointerPicture(*thing, nullptr);
}

}  // namespace om::assessment
