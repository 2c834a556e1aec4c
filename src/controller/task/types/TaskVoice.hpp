#pragma once

#include <functional>
#include <vector>

#include "model/SoundCue.hpp"
#include "platform/Owner.hpp"

namespace om {

// What is said beside a task: its directions, and a message that follows a hint. Both give way to whatever the pupil
// asks for, so that there is one voice at a time. What belongs to a state ends with it.
class TaskVoice : public Owner {
 public:
  // `directed` runs when the directions are over, also when they gave way. The first time it is the pupil's turn.
  TaskVoice(std::vector<SoundCue> directions, std::function<void(bool first)> directed);

  [[nodiscard]] const std::vector<SoundCue>& directions() const { return _directions; }
  [[nodiscard]] bool isAwaited() const { return _state == State::Awaited; }
  [[nodiscard]] bool isDirecting() const;  // or about to: hints wait

  void begin();              // the directions come, unless they gave way before
  void narrateDirections();  // once more; while they are spoken, that ends them
  // What is shown along with the directions takes so long: they are not over before.
  void accompany(double seconds);
  void followHint(double seconds, std::function<void()> message);
  void giveWay();  // to a check or a film

 private:
  enum class State : char { Awaited, Introducing, Quiet, Repeating, FollowingHint };
  void enter(State state);
  void narrate(State state);
  void endDirections();

  std::vector<SoundCue> _directions;
  std::function<void(bool)> _directed;
  State _state = State::Awaited;
  double _shownUntil = 0;
};

}  // namespace om
