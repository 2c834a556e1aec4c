#pragma once

#include "event/GlobalDispatcher.hpp"
#include "platform/display/Ref.hpp"

namespace om {

class RoundTimerView;

// The clock of a mastery round: counts the time in which the round goes on, shows it, and raises
// "MasteryEvent.ROUND_TIMEOUT" once when it is used up. It ends with its destruction.
class RoundTimerController : public Owner {
 public:
  // Without a limit there is no clock, and the bar stays full.
  RoundTimerController(int seconds, Ref<RoundTimerView> view);

 private:
  void run(bool on);
  void step();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<RoundTimerView> _view;
  Connection _clock;
  int _steps = 0;  // in all
  int _done = 0;
};

}  // namespace om
