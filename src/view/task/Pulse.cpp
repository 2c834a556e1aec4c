/*
 * Fades a glow in and out in a filter slot of its own, on one target at a time that it doesn't
 * keep alive.
 */
#include "view/task/Pulse.hpp"

#include "platform/display/Sprite.hpp"

namespace om {

namespace {
const char* const SLOT = "pulse";
}

void Pulse::start(Sprite& target, const Filter& glow, int repeat) {
  stop();
  _target = target.weak_from_this();
  // Starts as the same glow unseen, so only alpha changes.
  Filter none = glow;
  none.alpha = 0;
  target.setFilter(SLOT, none);
  Tween& pulse = _tweens.tween(target, SECONDS).filter(SLOT, glow).backAndForth();
  if (repeat == FOREVER) {
    pulse.forever();
  } else {
    pulse.repeat(repeat);
  }
}

void Pulse::stop() {
  _tweens.release();
  if (const auto target = _target.lock()) target->removeFilter(SLOT);
  _target.reset();
}

}  // namespace om
