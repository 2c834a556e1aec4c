/*
 * Brings a button up from below the stage, lets it blink until it is pointed at, and takes it away
 * on a click before calling back. Rising, hovering and blinking share the button's position and
 * _hovered, which decide when blinking may start.
 */
#include "controller/task/types/GoButton.hpp"

#include "model/AppModel.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr double HIDDEN_Y = Stage::HEIGHT + 100;
constexpr double OVER_TASK_Y = Stage::HEIGHT - 80;
constexpr double OVER_BOARD_Y = Stage::HEIGHT - 60;
constexpr double OVER_DEMONSTRATION_Y = Stage::HEIGHT - 45;
constexpr double TOP_BAR = 50;
constexpr double RISE = 1.5;
constexpr double BLINK = 0.5;

double shownY(GoButton::Over over) {
  switch (over) {
    case GoButton::Over::Task:
      return OVER_TASK_Y;
    case GoButton::Over::Board:
      return OVER_BOARD_Y;
    default:
      return OVER_DEMONSTRATION_Y;
  }
}

}  // namespace

GoButton::GoButton(Ref<Sprite> layer, std::function<void()> pressed, Over over)
    : _layer(std::move(layer)),
      _pressed(std::move(pressed)),
      _shownY(shownY(over)),
      _button(make<Picture>("goButton")),
      _blocker(make<Sprite>()) {
  // Only over a task does the blocker get an area: a transparent one that leaves the top 50 free.
  if (over == Over::Task) {
    _blocker->graphics().rect({0, TOP_BAR, Stage::WIDTH, Stage::HEIGHT - TOP_BAR}, fill(0, 0));
  }
  _button->setPosition(Stage::WIDTH / 2, HIDDEN_Y);
  _button->setButton(true);
  on(*_button, Pointer::Over, [this] { hover(true); });
  on(*_button, Pointer::Out, [this] { hover(false); });
  on(*_button, Pointer::Click, [this] {
    // Comes before the callback, so that a show() called in there is not undone.
    takeAway();
    _pressed();
  });
}

void GoButton::show() {
  // A button already in place is not raised again.
  const bool shown = _button->parent() != nullptr;
  _layer->add(_blocker);
  _layer->add(_button);
  if (!shown) tween(*_button, RISE).y(_shownY).then([this] { blink(); });
}

void GoButton::enable(bool enable) { _button->setButton(enable); }

void GoButton::takeAway() {
  // Reset here so that an earlier hover cannot keep the next show from blinking.
  _hovered = false;
  _button->stopTweens();
  _button->removeFilters();
  _button->setAlpha(1);
  _button->setY(HIDDEN_Y);
  _button->leave();
  _blocker->leave();
}

void GoButton::blink() {
  // While rising or hovered it does not blink; the end of the rise or of the hover calls this
  // again.
  if (_hovered || _button->y() != _shownY) return;
  _blinking.tween(*_button, BLINK).alpha(0.8).backAndForth().forever();
  _blinking.tween(*_button, BLINK).filter("blink", AppModel::btnGlow).delay(BLINK).backAndForth().forever();
}

void GoButton::hover(bool over) {
  _hovered = over;
  // Ends only the blinking, so a rise under way goes on. The blink may stop halfway, so alpha and
  // glow are set anew below.
  _blinking.release();
  _button->setAlpha(over ? 0.9 : 1);
  if (over) {
    _button->setFilter("blink", AppModel::btnGlow);
  } else {
    _button->removeFilter("blink");
    blink();
  }
}

}  // namespace om
