#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/Connection.hpp"

namespace om {

class Sprite;
class Tween;

// The one clock behind frames, delayed calls, timers and tweens. The program advances it by the time that has passed,
// a test by whatever it likes. Everything due runs at its exact time, in order of time; what falls on the same time
// runs in the order in which it was asked for. A tween's end counts as a call at its end time.
class Clock {
 public:
  static constexpr double FRAME = 1.0 / 60;

  Clock();
  ~Clock();

  [[nodiscard]] double now() const;  // seconds since the start
  void advance(double seconds);
  // Seconds until something is due; negative when nothing is.
  [[nodiscard]] double untilNext() const;

  // Through Owner, mostly.
  Connection call(double seconds, const std::weak_ptr<const void>& life, std::function<void()> run);
  Connection repeat(double seconds, int times, const std::weak_ptr<const void>& life, std::function<void()> run);
  Connection eachFrame(const std::weak_ptr<const void>& life, std::function<void()> run);
  Tween& add(std::unique_ptr<Tween> tween);

  void stopTweens(const Sprite& target);
  // Every running tween of the object and of all that stands inside it jumps to its end, end steps included.
  void finishTweensInside(const Sprite& container);

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace om
