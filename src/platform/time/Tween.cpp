/*
 * Collects what a tween is told to do and carries it out for the clock. The chained setters only
 * fill the state; begin then reads the starting values, moveTo turns a time into a run and a part
 * of that run, and apply eases the part and writes the mixed values. finish writes the final
 * values and then calls the end steps. Once scheduled, the sprite is reached through a weak
 * pointer that is locked for each use, so the tween does not keep its object alive.
 */
#include "platform/time/Tween.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Platform.hpp"
#include "platform/time/TweenState.hpp"

namespace om {

namespace {

using What = Tween::What;

double mix(double from, double to, double part) { return from + (to - from) * part; }

Filter mixFilters(const Filter& from, const Filter& to, double part) {
  // Whatever is not mixed below comes from the target filter, from the first step on.
  Filter mixed = to;
  mixed.colour = mixColours(from.colour, to.colour, part);
  mixed.alpha = mix(from.alpha, to.alpha, part);
  mixed.blurX = mix(from.blurX, to.blurX, part);
  mixed.blurY = mix(from.blurY, to.blurY, part);
  mixed.strength = mix(from.strength, to.strength, part);
  mixed.distance = mix(from.distance, to.distance, part);
  mixed.angle = mix(from.angle, to.angle, part);
  return mixed;
}

double read(const Sprite& sprite, What what) {
  switch (what) {
    case What::X:
      return sprite.x();
    case What::Y:
      return sprite.y();
    case What::ScaleX:
      return sprite.scaleX();
    case What::ScaleY:
      return sprite.scaleY();
    case What::Alpha:
      return sprite.alpha();
    case What::FilterSlot:
      return 0;
  }
  return 0;
}

void write(Sprite& sprite, What what, double value) {
  switch (what) {
    case What::X:
      return sprite.setX(value);
    case What::Y:
      return sprite.setY(value);
    case What::ScaleX:
      return sprite.setScaleX(value);
    case What::ScaleY:
      return sprite.setScaleY(value);
    case What::Alpha:
      return sprite.setAlpha(value);
    case What::FilterSlot:
      return;
  }
}

}  // namespace

Tween::Tween(Sprite& target, double seconds, std::weak_ptr<const void> owner) : _state(std::make_unique<State>()) {
  _state->target = &target;
  // Serves until schedule has set alive, so that gone can answer from the start.
  _state->targetLife = target.life();
  _state->seconds = seconds;
  _state->owner = std::move(owner);
}

Tween::Tween(double seconds, double from, double to, std::function<void(double)> set, std::weak_ptr<const void> owner)
    : _state(std::make_unique<State>()) {
  _state->seconds = seconds;
  _state->setFrom = from;
  _state->setTo = to;
  _state->set = std::move(set);
  _state->owner = std::move(owner);
}

Tween::~Tween() = default;

Tween& Tween::x(double to) { return change(What::X, to); }
Tween& Tween::y(double to) { return change(What::Y, to); }
Tween& Tween::scaleX(double to) { return change(What::ScaleX, to); }
Tween& Tween::scaleY(double to) { return change(What::ScaleY, to); }
Tween& Tween::alpha(double to) { return change(What::Alpha, to); }

Tween& Tween::change(What what, double to) {
  _state->changes.push_back({.what = what, .to = to});
  return *this;
}

Tween& Tween::filter(const std::string& slot, const Filter& to) {
  _state->changes.push_back({.what = What::FilterSlot, .slot = slot, .filterTo = to});
  return *this;
}

Tween& Tween::ease(Ease ease) {
  _state->ease = ease;
  return *this;
}
Tween& Tween::delay(double seconds) {
  _state->delay = seconds;
  return *this;
}
Tween& Tween::repeat(int times) {
  // A negative number would mean endless, so it is raised to 0.
  _state->more = std::max(times, 0);
  return *this;
}
Tween& Tween::forever() {
  _state->more = -1;
  return *this;
}
Tween& Tween::backAndForth() {
  _state->mirrored = true;
  return *this;
}
Tween& Tween::then(std::function<void()> run) {
  if (run) _state->ends.push_back(std::move(run));
  return *this;
}
Tween& Tween::thenRemove() {
  // The step is stored in the very state it points to, so it does not need to own it.
  return then([state = _state.get()] {
    if (const auto target = state->alive.lock()) target->leave();
  });
}

bool Tween::State::gone() const {
  if (owner.expired()) return true;
  if (!target) return false;
  // Before scheduling, alive is still empty and would look expired.
  return scheduled ? alive.expired() : targetLife.expired();
}

// With a length of 300000 and more at 2, the end lies 900000 after begins.
Tween::State::Time Tween::State::endsAt() const { return begins + length * (more + 1); }

void Tween::State::begin() {
  running = true;
  const auto object = alive.lock();
  if (!object) return;
  for (auto& change : changes) {
    if (change.what != What::FilterSlot) {
      change.from = read(*object, change.what);
      continue;
    }
    // For an empty slot the start is the target filter without alpha and blur. It is set at once,
    // because apply drops the change when it finds nothing in the slot.
    Filter nothing = change.filterTo;
    nothing.alpha = nothing.blurX = nothing.blurY = 0;
    change.filterFrom = object->filter(change.slot).value_or(nothing);
    object->setFilter(change.slot, change.filterFrom);
  }
}

void Tween::State::moveTo(Time time) {
  if (length <= 0) return apply(1);
  const Time passed = std::max<Time>(time - begins, 0);
  auto run = passed / length;
  double part = static_cast<double>(passed % length) / static_cast<double>(length);
  // At the very end the division already begins a new run: 300000 of 300000 gives run 1, part 0.
  // Without holding it at the last run and part 1, the values would jump back.
  if (more >= 0 && run > more) {
    run = more;
    part = 1;
  }
  // Every second run goes backwards: with a length of 300000, 375000 is run 1 at part 0.25 and
  // shows 0.75.
  apply(mirrored && run % 2 == 1 ? 1 - part : part);
}

void Tween::State::apply(double part) {
  const double way = eased(ease, part);
  if (set) Platform::current().guard([&] { set(mix(setFrom, setTo, way)); });
  if (const auto object = alive.lock()) {
    // A filter that was taken away meanwhile is not brought back.
    const auto dropped = std::erase_if(
        changes, [&](const Change& change) { return change.what == What::FilterSlot && !object->filter(change.slot); });
    // An endless tween with nothing left to change has no end to wait for; one with an end goes on
    // to its end steps.
    if (dropped > 0 && changes.empty() && more < 0) over = true;
    for (const auto& change : changes) {
      if (change.what == What::FilterSlot) {
        object->setFilter(change.slot, mixFilters(change.filterFrom, change.filterTo, way));
      } else {
        write(*object, change.what, mix(change.from, change.to, way));
      }
    }
  }
}

void Tween::State::finish() {
  // Set before the end steps run, so that one calling finishTweensInside does not finish this
  // tween again.
  over = true;
  // Back and forth with more at 1 ends where it began, with 2 at the far end.
  apply(mirrored && more % 2 != 0 ? 0 : 1);
  for (const auto& end : ends) {
    // Asked anew before each step, as the one before may have released the owner or the object.
    if (!gone()) Platform::current().guard(end);
  }
}

bool Tween::State::yieldTo(const State& other) {
  // A tween with no changes, such as one that only waits to run its end steps, has nothing to give
  // up and is not ended by another.
  if (!target || target != other.target || changes.empty()) return false;
  std::erase_if(changes, [&](const Change& mine) {
    // Plain properties have an empty slot, so there what decides alone; two filters clash only in
    // the same slot.
    return std::any_of(other.changes.begin(), other.changes.end(),
                       [&](const Change& theirs) { return theirs.what == mine.what && theirs.slot == mine.slot; });
  });
  return changes.empty();
}

}  // namespace om
