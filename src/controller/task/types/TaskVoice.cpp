/*
 * Runs the spoken directions as a small state machine. Every change of state goes through enter,
 * which first releases what the old state owned, such as a pending delay. The directions end
 * through endDirections, which waits for anything still shown, and then giveWay reports it.
 */
#include "controller/task/types/TaskVoice.hpp"

#include <utility>

#include "controller/AudioController.hpp"
#include "platform/Platform.hpp"

namespace om {

namespace {

constexpr double BEFORE_DIRECTIONS = 0.4;

}  // namespace

TaskVoice::TaskVoice(std::vector<SoundCue> directions, std::function<void(bool)> directed)
    : _directions(std::move(directions)), _directed(std::move(directed)) {}

bool TaskVoice::isDirecting() const { return _state != State::Quiet && _state != State::FollowingHint; }

void TaskVoice::begin() {
  // The state stays Awaited during this pause, so a giveWay in it cancels the directions before
  // they are heard.
  if (isAwaited()) after(BEFORE_DIRECTIONS, [this] { narrate(State::Introducing); });
}

// Before they have begun they will come by themselves.
void TaskVoice::narrateDirections() {
  if (isAwaited()) return;
  if (!isDirecting()) return narrate(State::Repeating);
  AudioController::stop();
  endDirections();
}

void TaskVoice::accompany(double seconds) { _shownUntil = Platform::current().clock().now() + seconds; }

void TaskVoice::followHint(double seconds, std::function<void()> message) {
  enter(State::FollowingHint);
  after(seconds, [this, message = std::move(message)] {
    enter(State::Quiet);
    message();
  });
}

void TaskVoice::giveWay() {
  // Both are read before enter overwrites the state. Giving way while Awaited or Introducing
  // counts as the first time, a repetition doesn't, and in the other states nothing is reported.
  const bool directing = isDirecting();
  const bool first = _state != State::Repeating;
  enter(State::Quiet);
  if (directing) _directed(first);
}

void TaskVoice::enter(State state) {
  release();
  _state = state;
}

void TaskVoice::narrate(State state) {
  enter(state);
  // life() is taken after enter, so the end of the sound counts for this state only.
  AudioController::play(_directions, {.done = {life(), [this] { endDirections(); }}, .interruptable = true});
}

void TaskVoice::endDirections() {
  // With accompany(5) called at 10, speech that ends at 12 leaves 3 seconds to wait.
  const double shown = _shownUntil - Platform::current().clock().now();
  if (shown <= 0) return giveWay();
  // Entering the same state again drops what was pending but keeps isDirecting true and the first
  // time known.
  enter(_state);
  after(shown, [this] { giveWay(); });
}

}  // namespace om
