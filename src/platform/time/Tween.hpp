#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/drawing/Filter.hpp"
#include "platform/time/Ease.hpp"

namespace om {

class Sprite;

// A change over time of some properties of one object. Begun through Owner::tween and told what to do in the same
// statement; it starts with the next step of the clock (or after its delay) from the values found then. From there on
// it takes those properties, and only those, from any earlier tween of the object. An earlier one left with others goes
// on and reaches its end step; one left with none ends silently.
class Tween {
 public:
  Tween(Sprite& target, double seconds, std::weak_ptr<const void> owner);
  Tween(double seconds, double from, double to, std::function<void(double)> set, std::weak_ptr<const void> owner);
  ~Tween();

  Tween& x(double to);
  Tween& y(double to);
  Tween& position(double toX, double toY) { return x(toX).y(toY); }
  Tween& scaleX(double to);
  Tween& scaleY(double to);
  Tween& scale(double to) { return scaleX(to).scaleY(to); }
  Tween& alpha(double to);
  // The filter in this slot of the object changes into `to`; where there is none, it grows from nothing.
  Tween& filter(const std::string& slot, const Filter& to);

  Tween& ease(Ease ease);
  Tween& delay(double seconds);
  // Runs this often more after the first time; back and forth, each of them counts.
  Tween& repeat(int times);
  Tween& forever();
  Tween& backAndForth();

  Tween& then(std::function<void()> run);
  Tween& thenRemove();  // from its parent

  // For the clock.
  enum class What : char { X, Y, ScaleX, ScaleY, Alpha, FilterSlot };
  struct State;

 private:
  friend class Clock;
  Tween& change(What what, double to);

  std::unique_ptr<State> _state;
};

}  // namespace om
