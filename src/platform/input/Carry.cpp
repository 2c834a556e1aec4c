/*
 * Keeps an object in the user's hand from pick-up to drop by listening to the stage. Pick-up
 * stores the rules and the starting point; each move hands the pointer, in the parent's space, to
 * the place callback; each release decides between staying and dropping. Both ways of ending a
 * carry go through abandon, and the object must have a parent while it is carried.
 */
#include "platform/input/Carry.hpp"

#include <cmath>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"

namespace om {

namespace {

Stage& stage() { return Platform::current().stage(); }
double now() { return Platform::current().clock().now(); }

}  // namespace

void Carry::begin(Sprite& object, const Ref<Sprite>& layer, Place place, std::function<void()> dropped,
                  CarryRules rules) {
  layer->add(object.ref());
  hold(object, layer, std::move(place), std::move(dropped), std::move(rules));
}

void Carry::hold(Sprite& object, const Ref<Sprite>& layer, Place place, std::function<void()> dropped,
                 CarryRules rules) {
  _object = &object;
  _place = std::move(place);
  _dropped = std::move(dropped);
  _rules = std::move(rules);
  _pressedAt = stage().pointer();
  _since = now();
  // The press that picks the object up may still be on its way to the stage; while this is false,
  // that press drops nothing.
  _stayed = false;
  _place(pointer());
  pickedUp(object);
  _catcher = layer->add(clickCatcher());
  // Also beside the stage, and while nothing on it can be pressed.
  on(stage(), Pointer::Move, [this] { _place(pointer()); });
  on(stage(), Pointer::Press, [this] { pressed(); });
  on(stage(), Pointer::Release, [this] { released(); });
  if (_rules.timeOut > 0) after(_rules.timeOut, [this] { released(); });
}

Ref<Sprite> Carry::clickCatcher() {
  constexpr Rect EVERYWHERE{-Stage::WIDTH, -Stage::HEIGHT, 3 * Stage::WIDTH, 3 * Stage::HEIGHT};
  auto catcher = make<Sprite>();
  catcher->graphics().rect(EVERYWHERE, fill(0xFFFFFF, 0));
  return catcher;
}

Point Carry::pointer() const { return _object->parent()->fromStage(stage().pointer()); }

bool Carry::staysInHand() const {
  // With a distance of 20 and seconds of 0, a release 15 across and 18 down keeps the object; 25
  // across drops it.
  if (_rules.atOnce && _rules.atOnce()) return false;
  const Point way = stage().pointer() - _pressedAt;
  const bool near = std::abs(way.x) <= _rules.distance && std::abs(way.y) <= _rules.distance;
  const bool early = now() - _since <= _rules.seconds;
  return (_rules.distance > 0 && near) || (_rules.seconds > 0 && early);
}

void Carry::pressed() {
  if (_stayed && _rules.untilPress) drop();
}

void Carry::released() {
  _stayed = staysInHand();
  if (_stayed) {
    _place(pointer());
  } else {
    drop();
  }
}

void Carry::drop() {
  if (!active()) return;
  _place(pointer());
  // Copied and called last, when the carry is over, so the callback can begin another one without
  // replacing the function that is running.
  const auto dropped = _dropped;
  abandon();
  dropped();
}

void Carry::abandon() {
  if (!active()) return;
  release();
  _object = nullptr;
  _catcher->leave();
  _catcher = nullptr;
  putDown();
}

}  // namespace om
