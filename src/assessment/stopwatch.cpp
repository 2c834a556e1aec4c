/*
 * Counts seconds from activate and turns the hand on each frame to match. The time comes from the
 * host's clock rather than from counted frames, so slow frames do not lose any.
 */
#include "assessment/stopwatch.hpp"

#include <cmath>

#include "platform/Platform.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr double DEGREES_A_SECOND = 6;

double now() { return Platform::current().host().time(); }  // it goes on while the program is hidden

}  // namespace

stopwatch::stopwatch() {
  setName("stopwatch");
  _hand = add(make<Picture>("stopwatch"))->find("secondshand");
}

void stopwatch::activate() {
  _start = now();
  // Puts the hand back to 0 before the first frame.
  clockHandler();
  _frames.end();
  _frames = eachFrame([this] { clockHandler(); });
}

int stopwatch::deactivate() {
  _frames.end();
  return getTimerSecs();
}

int stopwatch::getTimerSecs() const { return _start < 0 ? 0 : static_cast<int>(now() - _start); }

void stopwatch::clockHandler() {
  // After 75 seconds: 450 degrees, which leaves 90.
  if (_hand) _hand->setRotation(std::fmod(getTimerSecs() * DEGREES_A_SECOND, 360));
}

}  // namespace om::assessment
