/*
 * Counts a round's time in fifths of a second, sets the view's mask from 0 towards 1 with each
 * step and raises ROUND_TIMEOUT after the last. PAUSE_TIMER ends or restarts the clock, while
 * _done keeps the steps already counted.
 */
#include "controller/mastery/RoundTimerController.hpp"

#include "event/MasteryEvent.hpp"
#include "view/mastery/RoundTimerView.hpp"

namespace om {
namespace {

constexpr int STEPS_A_SECOND = 5;

}  // namespace

RoundTimerController::RoundTimerController(int seconds, Ref<RoundTimerView> view)
    : _view(std::move(view)), _steps(seconds * STEPS_A_SECOND) {
  _view->setMaskWidth(0);
  _dispatcher.addEventListener(MasteryEvent::START_TIMER, *this, [this] { run(true); });
  _dispatcher.addEventListener(MasteryEvent::PAUSE_TIMER, *this, [this](bool pause) { run(!pause); });
}

// A step that is cut off by a pause begins anew.
void RoundTimerController::run(bool on) {
  if (!on) return _clock.end();
  // A start while the clock runs changes nothing. With 0 seconds it never starts, so step() never
  // divides by zero.
  if (!_clock.active() && _done < _steps) _clock = every(1.0 / STEPS_A_SECOND, [this] { step(); });
}

void RoundTimerController::step() {
  ++_done;
  _view->setMaskWidth(static_cast<double>(_done) / _steps);
  if (_done < _steps) return;
  _clock.end();
  _dispatcher.dispatchEvent(MasteryEvent::ROUND_TIMEOUT);
}

}  // namespace om
