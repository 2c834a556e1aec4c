/*
 * Judges an answer, gives hints and ends the task. A press on check leads through checkAudReq to
 * the family's taskCheckingSequence; its end comes back as an event to onCheckingSequenceComplete,
 * which counts the solution or calls giveHint. A hint first empties wrong blanks, then gives the
 * family's own help or flies in a value, and either returns the controls or, when the answer has
 * become right, starts the same checking sequence. The steps are chained with `after`, each
 * waiting for the seconds that the one before returned. A path that locks the buttons has to reach
 * a step that frees them.
 */
#include <algorithm>
#include <iterator>

#include "controller/AudioController.hpp"
#include "controller/task/TaskMaster.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"

// The check, the hints, and the end of a task.
namespace om {

namespace {

constexpr double HINT_AFTER_WRONG_AUDIO = 3;
constexpr double PAUSE = 0.5;
// hearFillIn is told that the value flown in by fillIn lands after so long; the flight and this
// number have to agree, or the drop is heard too early or too late.
constexpr double FILL_IN_LANDS = 1;
constexpr double TASK_END_SOUNDS = 2.75;

}  // namespace

void AbstractType::checkButtonAction() {
  _voice.giveWay();
  showCheck(false, false);
  showSlider(false, false);
  _dispatcher.dispatchEvent(TaskEvent::HIDE_TASK_MESSAGE);
  // Asked before the buttons are locked: this way out passes none of the steps that free them.
  if (isAlreadyUsed()) return alreadyUsed();

  enableButtons(false);
  // Kept before checkAudReq runs, as that may take wrong values out; the deduction is for the
  // answer as the pupil gave it.
  const bool correct = isCorrect();
  const bool heard = checkAudReq();
  if (!correct) ++TaskModel::taskBlockDeduction;
  if (heard) {
    runTaskCheckingSequence();
  } else {
    const double said = AudioController::play({languageCue("numbersDoNotMatchAudio")});
    // The hint waits for the whole comment, but at least three seconds: a comment of 1.5 gives 3,
    // one of 4 gives 4.
    after(std::max(HINT_AFTER_WRONG_AUDIO, said), [this] { giveHint(); });  // which may speak, too
  }
}

void AbstractType::runTaskCheckingSequence() {
  // Opens the check. Without it onCheckingSequenceComplete would ignore the event, and the buttons
  // would stay locked.
  _checking = true;
  AudioController::awaitSounds({life(), [this] { taskCheckingSequence(); }});
}

void AbstractType::completeCheck(double seconds) {
  after(seconds, [this] { _dispatcher.dispatchEvent(TaskEvent::CHECKING_SEQUENCE_COMPLETE); });
}

// An answer is judged once, even if its check ends twice.
void AbstractType::onCheckingSequenceComplete() {
  // The exchange clears the flag and yields its old value: the first event finds true and goes on,
  // a second finds false until another check begins.
  if (!std::exchange(_checking, false)) return;
  if (isCorrect()) {
    // Has to come before countSolution, which may reach askForAnother; that locks the buttons
    // again until the next question stands.
    enableButtons(true);
    countSolution();
  } else {
    AudioController::playSoundFx("errorFx");
    giveHint();
  }
}

void AbstractType::countSolution() {
  ++_requiredSolutionCount;
  // With three solutions asked for and none left after the first, the count jumps from 1 to 3, so
  // the test below sees the subtask as finished. A count that is full before the last subtask
  // still goes to setUpNextSolution, where askForAnother finds it full and moves on.
  if (!hasOtherSolution()) _requiredSolutionCount = _definition.requiredSolutions;
  const bool lastSubtask = _currSubtask + 1 >= static_cast<int>(_definition.subtasks.size());
  if (_requiredSolutionCount == _definition.requiredSolutions && lastSubtask) {
    endTask();
  } else {
    setUpNextSolution();
  }
}

void AbstractType::hintButtonAction() {
  // Remembered even while the directions are running and the press does nothing else:
  // fillNextValue then flies in a value already at the first hint.
  _hintPressed = true;
  if (_voice.isDirecting()) return;
  AudioController::stop();  // the hint may speak, too
  showCheck(false, false);
  if (isAlreadyUsed()) return alreadyUsed();

  enableButtons(false);
  const bool correct = isCorrect();
  ++TaskModel::taskBlockDeduction;
  if (!correct) return giveHint();
  showSlider(false, false);  // the pupil may have raised it over the answer
  // On a right answer this button acts as a check. After a hint the full sequence is shown;
  // without one the solution is counted at once.
  if (_hintNo > 0) return runTaskCheckingSequence();
  enableButtons(true);
  countSolution();
}

void AbstractType::giveHint() {
  ++_hintNo;
  // The score and the remaining hints fall together, and only while there is a score to lose: from
  // 2, the first hint leaves 1, the second 0, and later ones cost nothing.
  if (TaskModel::score > 0) {
    --TaskModel::score;
    _dispatcher.dispatchEvent(TaskEvent::ADD_PRESERVER);
    --UserModel::hintsRemaining;
    _dispatcher.dispatchEvent(TaskEvent::SET_HINT_BUTTON_STATE);
  }
  // Whether the family has a hint is asked only when the wrong values are gone and the sounds are
  // over, so it is decided on what is left in the rows.
  after(resetFillinsWithErrors(), [this] {
    AudioController::awaitSounds({life(), [this] { hintAvailable() ? giveOwnHint() : fillNextValue(); }});
  });
}

void AbstractType::giveOwnHint() {
  after(AudioController::play({{.file = "hint"}}), [this] {
    const double seconds = giveTaskTypeHint();
    after(seconds, [this] {
      if (!checkFilledIn()) returnControls();
    });
    _voice.followHint(seconds + PAUSE, [this] { showStrategyMessage(); });
  });
}

void AbstractType::fillNextValue() {
  // After a failed check the first hint only empties the wrong blanks and may show a strategy. A
  // value comes from the second hint on, or as soon as the pupil has pressed the hint button.
  const double seconds = _hintPressed || _hintNo > 1 ? populateNextEmptyFillin() : 0;
  after(seconds + PAUSE, [this] {
    if (checkFilledIn()) return;
    showStrategyMessage();
    returnControls();
  });
}

// The hint has made the answer right.
bool AbstractType::checkFilledIn() {
  // False changes nothing, and the caller has to return the controls. True means that a check is
  // running, which takes care of them at its end.
  if (!isCorrect()) return false;
  showCheck(false, false);
  showSlider(false, false);
  runTaskCheckingSequence();
  return true;
}

void AbstractType::returnControls() {
  showCheck(allFills());
  enableButtons(true);
}

void AbstractType::showStrategyMessage() {
  const int messages = static_cast<int>(AppModel::strategySuggestions.size());
  // The comparison with the count also covers an empty list, where the remainder below would
  // divide by zero.
  if (_hintNo != 1 || UserModel::hintEncouragementToday >= messages || isCorrect()) return;
  // Goes round the list from the start index: with three messages, start 2 and one already shown,
  // (1 + 2) % 3 is 0, so the first text is shown and strategy1 is spoken.
  const int which = (UserModel::hintEncouragementToday + UserModel::hintRandomStartIdx) % messages;
  _dispatcher.dispatchEvent(TaskEvent::SHOW_TASK_MESSAGE,
                            std::string(AppModel::strategySuggestions[static_cast<std::size_t>(which)]));
  AudioController::playSoundFx("GMalert");
  AudioController::play({{.file = "strategy" + std::to_string(which + 1)}});
  ++UserModel::hintEncouragementToday;
}

std::vector<Ref<TypeItemController>> AbstractType::blanks() const {
  std::vector<Ref<TypeItemController>> found;
  for (const auto* const items : {&_fillItems, &_helpItems}) {
    std::copy_if(items->begin(), items->end(), std::back_inserter(found),
                 [](const auto& item) { return item->isFill(); });
  }
  return found;
}

std::vector<Ref<TypeItemController>> AbstractType::wrongBlanks() const {
  auto wrong = blanks();
  std::erase_if(wrong, [solution = solutionInUse()](const auto& item) {
    // Suppose the blanks take 3 and 5, or 4 and 4, and hold 3 and 4. Each is right alone, but with
    // solution 0 in use the 4 is measured against 5 and counts as wrong. A blank with a single
    // value needs no solution number.
    return isRight(*item, item->values().size() > 1 ? solution : -1);
  });
  return wrong;
}

double AbstractType::resetFillinsWithErrors() { return takeOut(wrongBlanks()); }

double AbstractType::takeOut(const std::vector<Ref<TypeItemController>>& wrong, int glows) {
  constexpr double GONE = 1;
  // Looked up before removeFill empties the items. Blanks that were empty anyway still take the
  // second, but call for no onValuesChanged.
  const bool held = std::any_of(wrong.begin(), wrong.end(), [](const auto& item) { return item->holdsValue(); });
  for (const auto& item : wrong) item->removeFill(glows);
  if (held) after(GONE, [this] { onValuesChanged(); });
  return wrong.empty() ? 0 : GONE;
}

// Several answers may be right together; those that are there already say which.
int AbstractType::solutionInUse() const {
  const auto items = blanks();
  for (int solution = 0; solution < _maxSolutions; ++solution) {
    if (areRight(items, solution)) return solution;
  }
  // No solution fits all blanks, so the first blank that is right and has several answers decides.
  // A negative number from it is read as solution 0.
  for (const auto& item : items) {
    if (isRight(*item) && item->values().size() > 1) return std::max(item->getSolutionNo(), 0);
  }
  return 0;
}

double AbstractType::hearFillIn(double seconds) {
  after(seconds, [] { AudioController::play({{.file = "dropHit"}}); });
  // For a landing after 1 second and a drop sound of 0.5, the answer is 1.75.
  return seconds + AudioController::getDropHitSoundLength() + 0.25;
}

// The lowest place first.
double AbstractType::populateNextEmptyFillin() {
  AudioController::play({{.file = "hint"}});
  auto wrong = blanks();
  std::erase_if(wrong, [](const auto& item) { return isRight(*item); });
  if (wrong.empty()) return hearFillIn(0);
  // Among blanks of equal place the first one wins, in the order of blanks(): the fill row before
  // the help row.
  const auto next = std::min_element(wrong.begin(), wrong.end(),
                                     [](const auto& a, const auto& b) { return a->placeValue() < b->placeValue(); });
  fillIn(solutionInUse(), *next);
  return hearFillIn(FILL_IN_LANDS);
}

void AbstractType::endTask() {
  enableButtons(true);
  setRowsActive(false);  // what is solved stays as it is
  _taskMaster.taskDone();
  AudioController::playSoundFx("celebrateTask");
  if (UserModel::isPreview()) {
    endPreview();
  } else {
    TaskModel::totalScore += TaskModel::score;
    _dispatcher.dispatchEvent(AppEvent::ENABLE_HOW_TO_BUTTON, false);  // until the next directions are over
    // With the full score the task completes by itself once the end sounds have had their time;
    // with less, the pupil goes on with the go button.
    if (TaskModel::score == 2) {
      _dispatcher.dispatchEvent(DataEvent::SET_TASK_SCORE);
      _taskMaster.completeTaskIn(TASK_END_SOUNDS);
    } else {
      finishTweensInside();
      _goButton.show();
      TaskModel::goButtonActive = true;
    }
  }
  _dispatcher.dispatchEvent(TaskEvent::UPDATE_SCORE);
}

void AbstractType::endPreview() {
  const std::string score = std::to_string(TaskModel::score);
  _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR, {"", "Task Solution Correct! \nScore: " + score + " out of 2", true});
  _dispatcher.dispatchEvent(TaskEvent::END_TASK_AUDIO_COMPLETE);
  _dispatcher.dispatchEvent(TaskEvent::NEXT_TASK);
}

}  // namespace om
