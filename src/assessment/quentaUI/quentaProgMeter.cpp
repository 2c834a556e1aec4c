/*
 * Shows how far a wait has come, as a fill that widens inside a bar. show and hide slide and fade
 * the whole meter, while setPcent and setMessage change its content at any time, in sight or not.
 */
#include "assessment/quentaUI/quentaProgMeter.hpp"

#include <algorithm>

#include "assessment/Area.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr Point BORDER{16, 11};  // of the bar around its fill
constexpr double SECONDS = 0.3;
constexpr double SLIDE = 6;
constexpr double TEXT_SIZE = 14;

}  // namespace

quentaProgMeter::quentaProgMeter() {
  const auto bar = add(make<Picture>("quenta_progbar"));
  _fill = add(make<Picture>("quenta_progfill"));
  _fill->setPosition(BORDER);
  _full = cut(bar->width() - 2 * BORDER.x);
  setX((area::WIDTH - _full) / 2);
  setAlpha(0);
  setTakesPointer(false);
  setChildrenTakePointer(false);
  setPcent(0);
}

void quentaProgMeter::show() {
  if (_displayed) return;
  _displayed = true;
  // Also stops a hide still under way, whose end would empty the bar.
  stopTweens();
  setY(0);
  setAlpha(0);
  toFront();
  tween(*this, SECONDS).alpha(1).y(area::TOP + SLIDE).ease(Ease::ExpoOut);
}

void quentaProgMeter::hide() {
  _displayed = false;
  stopTweens();
  // Emptied only after the fade, so the fill is not seen dropping back.
  tween(*this, SECONDS).alpha(0).y(area::TOP).ease(Ease::ExpoOut).then([this] { setPcent(0); });
}

void quentaProgMeter::setMessage(const std::string& text) {
  if (_message) _message->leave();
  const double width = _full + 2 * BORDER.x;
  const auto message =
      quentaTools::makeText(text, {.width = width, .size = TEXT_SIZE, .align = Align::Centre, .colour = tones::INK});
  // The first child is the bar, added first in the constructor; the text hangs from its foot.
  message->setY(children().front()->height() - 3);
  _message = add(message);
}

void quentaProgMeter::setPcent(double fraction) {
  // Values outside 0 to 1 are held at the ends. At width 0 the fill is hidden and its width left
  // alone.
  const double width = cut(_full * std::clamp(fraction, 0.0, 1.0));
  _fill->setVisible(width > 0);
  if (width > 0) _fill->setWidth(width);
}

}  // namespace om::assessment
