/*
 * Shows an orange or green point that works as a button, glows under the pointer and can be
 * crossed out. Presses and releases go out through the global dispatcher with the point itself, so
 * listeners know which one is meant.
 */
#include "controller/task/types/numberLines/OrangePointController.hpp"

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

OrangePointController::OrangePointController(bool orange)
    : _orangePoint(
          add(make<Picture>(orange ? "assets.types.numberLines.OrangePoint" : "assets.types.numberLines.GreenPoint"))),
      _orangePointX(add(make<Picture>("assets.types.numberLines.OrangePointX"))) {
  const double width = _orangePoint->width();
  const double height = _orangePoint->height();
  // Reaches from -width to width, and likewise in height, so a press just beside the point counts
  // too.
  graphics().rect({-width, -height, 2 * width, 2 * height}, fill(0, 0));
  setButton(true);
  showX(false);

  const auto tell = [this](EventName<Ref<OrangePointController>> name) {
    GlobalDispatcher::getInstance().dispatchEvent(name, ref<OrangePointController>());
  };
  on(*this, Pointer::Press, [tell] { tell(TaskEvent::ORANGE_POINT_DOWN); });
  on(*this, Pointer::Release, [tell] { tell(TaskEvent::ORANGE_POINT_UP); });
  on(*this, Pointer::RollOver, [this] { _hover.start(*_orangePoint, WRONG_GLOW); });
  on(*this, Pointer::RollOut, [this] { _hover.stop(); });
}

void OrangePointController::showX(bool show) {
  _xActive = show;
  // At 0.3 the point can still be seen faintly with the X.
  _orangePoint->setAlpha(show ? 0.3 : 1);
  _orangePointX->setAlpha(show ? 1 : 0);
}

}  // namespace om
