/*
 * Maps window points to stage units and passes them on as one pointer. A mouse goes straight
 * through; a finger is remembered from press to lift, and moves and releases of other fingers are
 * dropped. The size has to be set before points arrive and again after a resize, as the mapping is
 * worked out there.
 */
#include "platform/input/WindowInput.hpp"

#include <cmath>

#include "platform/display/StageFit.hpp"

namespace om {

namespace {

constexpr double SWIPE_LENGTH = 80;  // units
constexpr double SWIPE_TIME = 0.5;
constexpr double SWIPE_SLANT = 0.5;  // sideways to onwards
constexpr double STILL = 20;         // units within which a finger has not moved
constexpr Point OUTSIDE = {-Stage::WIDTH, -Stage::HEIGHT};

}  // namespace

Point swipeDirection(Point way, double seconds) {
  const double across = std::abs(way.x);
  const double along = std::abs(way.y);
  if (seconds > SWIPE_TIME || std::max(across, along) < SWIPE_LENGTH) return {};
  // Within 0.3 seconds, (100, 30) is a swipe to the right, since 30 is at most 50; (100, 60) is
  // too slanted either way.
  if (along <= across * SWIPE_SLANT) return {way.x < 0 ? -1.0 : 1.0, 0};
  if (across <= along * SWIPE_SLANT) return {0, way.y < 0 ? -1.0 : 1.0};
  return {};
}

void WindowInput::setSize(double width, double height) { _toStage = stageToWindow(width, height).inverse(); }

void WindowInput::mouseMoved(Point at) { _stage->pointerMoved(onStage(at)); }
void WindowInput::mousePressed(Point at) { _stage->pointerPressed(onStage(at)); }
void WindowInput::mouseReleased(Point at) { _stage->pointerReleased(onStage(at)); }
void WindowInput::mouseLeft() { _stage->pointerLeft(); }

void WindowInput::fingerPressed(std::int64_t finger, Point at, double seconds) {
  if (_finger && _finger->idle) fingerLost(_finger->id);
  if (_finger && !_stage->holdsButton()) return;
  // The finger on a button is lifted where the pointer is, not outside, so the button can still
  // get its click before the new press.
  if (_finger) lift(_stage->pointer());
  _finger = Finger{finger, onStage(at), seconds};
  _stage->pointerPressed(_finger->from, true);
  // A listener to the press may have ended this finger already.
  if (_finger) _finger->idle = !_stage->wantsHandCursor();
}

void WindowInput::fingerMoved(std::int64_t finger, Point at) {
  if (!follows(finger)) return;
  const Point to = onStage(at);
  const Point way = to - _finger->from;
  // Measured from the press; once past 20 units the finger no longer counts as idle, even when it
  // comes back.
  if (std::hypot(way.x, way.y) > STILL) _finger->idle = false;
  _stage->pointerMoved(to, true);
}

void WindowInput::fingerReleased(std::int64_t finger, Point at, double seconds) {
  if (!follows(finger)) return;
  const Point to = onStage(at);
  const Point swipe = swipeDirection(to - _finger->from, seconds - _finger->since);
  _finger.reset();
  // The swipe comes first, while what was pressed still counts as dragged.
  if (swipe != Point{}) _stage->swiped(swipe);
  lift(to);
}

// Nothing is clicked, and what was carried is dropped nowhere.
void WindowInput::fingerLost(std::int64_t finger) {
  if (!follows(finger)) return;
  _finger.reset();
  lift(OUTSIDE);
}

void WindowInput::lift(Point from) {
  _stage->pointerReleased(from, true);
  _stage->pointerLeft();
}

}  // namespace om
