#pragma once

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// A dial around its own origin, with a hand that turns once a minute while the time is taken.
class stopwatch : public Sprite {
 public:
  stopwatch();

  void activate();  // from 0, also when it runs
  int deactivate();
  [[nodiscard]] int getTimerSecs() const;  // whole seconds since it was started; 0 before

 private:
  void clockHandler();

  Ref<Sprite> _hand;
  double _start = -1;
  Connection _frames;
};

}  // namespace om::assessment
