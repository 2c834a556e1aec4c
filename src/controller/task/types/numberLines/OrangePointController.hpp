#pragma once

#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"

namespace om {

// A point on a tick of a number line that the pupil can pick up: the end of a jump, or a number that is marked. Its
// origin is its middle. A press and a release are told on the bus ("TaskEvent.ORANGE_POINT_DOWN" and "..._UP"); whoever
// placed it does the carrying.
class OrangePointController : public Sprite {
 public:
  explicit OrangePointController(bool orange = true);  // else green: where something starts

  void showX(bool show);  // let go now, it is taken away
  [[nodiscard]] bool isXactive() const { return _xActive; }

  // Of the picture; the area that takes a press is twice as large.
  [[nodiscard]] double width() const override { return _orangePoint->width(); }
  [[nodiscard]] double height() const override { return _orangePoint->height(); }

 private:
  Ref<Sprite> _orangePoint;
  Ref<Sprite> _orangePointX;
  bool _xActive = false;
  Pulse _hover;
};

}  // namespace om
