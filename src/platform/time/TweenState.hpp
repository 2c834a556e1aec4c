#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"
#include "platform/time/Clock.hpp"
#include "platform/time/Tween.hpp"

namespace om {

// What a tween does, for the clock that runs it. Times are in whole microseconds, so that equal times are equal.
struct Tween::State {
  using Time = long long;

  struct Change {
    What what;
    double to = 0;
    double from = 0;
    std::string slot = {};
    Filter filterTo = {};
    Filter filterFrom = {};
  };

  std::weak_ptr<const void> owner;
  std::weak_ptr<const void> targetLife;
  Sprite* target = nullptr;     // valid while targetLife is
  std::weak_ptr<Sprite> alive;  // known once the target's constructor is through
  std::vector<Change> changes;
  std::function<void(double)> set;
  double setFrom = 0;
  double setTo = 0;

  double seconds = 0;
  double delay = 0;
  int more = 0;  // runs after the first; negative: endless
  bool mirrored = false;
  Ease ease = Ease::QuadOut;
  std::vector<std::function<void()>> ends;

  Time asked = 0;
  long long order = 0;
  Time begins = 0;
  Time length = 0;
  bool scheduled = false;
  bool running = false;
  bool over = false;

  [[nodiscard]] bool gone() const;    // its owner or its object is
  [[nodiscard]] Time endsAt() const;  // meaningless when endless
  void begin();
  void moveTo(Time time);
  void finish();  // end values and end steps
  // Gives up what the other one sets; true when nothing is left.
  bool yieldTo(const State& other);

 private:
  void apply(double part);
};

}  // namespace om
