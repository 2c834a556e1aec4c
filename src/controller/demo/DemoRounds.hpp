#pragma once

#include <memory>
#include <string>

#include "controller/task/types/GoButton.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Ref.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

class DemoView;
class MasteryController;
class RoundTimerView;
class ThreeDController;

// The mastery rounds of the demonstration, which are played behind its menu: that slides away for them.
class DemoRounds : public Owner {
 public:
  DemoRounds();
  ~DemoRounds() override;

  void useView(const Ref<DemoView>& view);
  void enter();  // the demonstration
  void leave();

  void ask(int level);  // for its round, which begins when it arrives
  [[nodiscard]] bool running() const { return _running; }
  void cutShort();  // and back to the menu

 private:
  void onRound(const Json& definition);
  void onError();
  void end(double menuDelay);
  void reset();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<DemoView> _view;
  Ref<RoundTimerView> _timerView;
  std::unique_ptr<GoButton> _goButton;
  std::unique_ptr<ThreeDController> _space;
  std::unique_ptr<MasteryController> _round;
  Owner _steps;  // of the present round, until all of it is gone
  bool _asked = false;
  bool _running = false;
};

}  // namespace om
