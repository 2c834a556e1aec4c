#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "controller/mastery/KeypadController.hpp"
#include "controller/mastery/MasteryRun.hpp"
#include "controller/mastery/RoundTimerController.hpp"
#include "controller/mastery/TypedAnswers.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// One mastery round: asks its questions in the grid of boxes, judges what is typed on the keypad, and tells the server
// and the screen how it ended.
//
// Whoever offers a round makes this, raises "MasteryEvent.LOAD_ROUND" and then "MasteryEvent.START_ROUND", hears
// "MasteryEvent.END_ROUND", and lets this go before the ThreeDController that it was given.
class MasteryController : public Owner {
 public:
  explicit MasteryController(bool isDemo = false);  // the demonstration saves nothing
  ~MasteryController() override;

  void selfDestruct();  // takes everything of the round off the screen; it can't be used again

 private:
  enum class Keypad : char { In, Out, Done };

  void loadMasteryRound(const RoundToLoad& round);
  void hear();
  void addKeypad(Sprite& screen);
  void buildGrid();
  Sequence startMasteryRound();

  void nextQuestion();
  void startNextQuestion();
  void playQuestionAudio();
  void unlockInput();
  void animateKeypad(Keypad move);

  void keyHit(const KeyHit& hit);
  void judgeEntry();
  void questionTimedOut();
  void displayAsCorrect();
  void displayAsIncorrect();
  void updateStatus(bool correct);
  void showProgress();

  void roundTimedOut();
  bool beginEnding();  // false when the round is ending already
  void finishTimedOut(double delay);
  void finishMastered();
  void wrap();
  void gameOver();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  const bool _isDemo;
  ThreeDController* _threeD = nullptr;  // while a round is loaded
  Ref<RoundTimerView> _timerView;
  Ref<KeypadView> _keypadView;
  std::unique_ptr<KeypadController> _keypad;
  std::unique_ptr<RoundTimerController> _timer;
  std::string _keypadID;

  std::optional<MasteryRun> _run;
  MasteryQuestion _question;  // as it is asked: read when it should be heard but can't
  TypedAnswers _typed;
  bool _inputOpen = false;
  Owner _steps;  // what is still to come of the present question
  Connection _judgement;
  Connection _keypadMove;
  bool _started = false;
  bool _roundTimedOut = false;  // a champion goes on until the next miss
  bool _ending = false;
};

}  // namespace om
