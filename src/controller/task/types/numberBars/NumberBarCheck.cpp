/*
 * Judges the pupil's answers, picks the check to show for each task type, and prepares the search
 * for another solution. taskCheckingSequence starts a check, and onAnimationComplete ends it, with
 * the sentence spoken for some types. isCorrect also sets _solved, which alreadyUsed and
 * setUpNextSolution clear again before the pupil goes on.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/BarSpeech.hpp"
#include "controller/task/types/numberBars/NumberBarController.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"

// Whether the answer is right, how it is checked, and what comes after a right one.
namespace om {

bool NumberBarController::allFills(bool /*checkHelpItems*/) {
  const auto slots = _rows.answers();
  // all_of is true for an empty list, so a display without slots has to be ruled out first.
  return !slots.empty() && std::all_of(slots.begin(), slots.end(), BarAnswers::complete);
}

bool NumberBarController::isCorrect(bool /*checkHelpItems*/) {
  const auto slots = _rows.answers();
  const bool correct = !slots.empty() && BarAnswers::judge(slots).correct();
  // Only ever set here, not cleared: a wrong answer leaves _solved as it was.
  if (correct) _solved = true;
  return correct;
}

bool NumberBarController::checkAudReq() {
  const auto met = [this](const BarRows::Slot& slot) {
    // Slots that the directions do not name pass, whatever they hold; with no names at all the
    // check goes on.
    const bool named = std::find(_audReqArray.begin(), _audReqArray.end(), slot.position) != _audReqArray.end();
    return !named || BarAnswers::right(slot.answer());
  };
  if (std::all_of(_rows.slots().begin(), _rows.slots().end(), met)) return true;
  AudioController::play({languageCue("numbersDoNotMatchAudio")});
  resetFillinsWithErrors();
  return false;
}

bool NumberBarController::isAlreadyUsed() { return _solutions->has(BarAnswers::solutionOf(_rows.answers())); }

void NumberBarController::alreadyUsed() {
  // isCorrect set this for an answer that is right but was given before.
  _solved = false;
  refuseSolution([this] {
    takeAllOut();
    valuesChanged();
  });
}

void NumberBarController::taskCheckingSequence() {
  const bool correct = isCorrect();
  switch (_taskType) {
    case 2:
      showHidden();
      [[fallthrough]];
    case 1:
      return _checking->showSequencingCheck(AudioController::play(displaySentenceCurrent()));
    case 4:
      // A wrong comparison keeps the second picture hidden and gets no speech, hence the 0 below.
      // Type 2 reveals it either way.
      if (correct) showHidden();
      [[fallthrough]];
    case 3:
      return _checking->showInequalitiesCheck(correct ? AudioController::play(displaySentenceCurrent()) : 0);
    case 6:
    case 8:
      return checkHiddenSum();
    case 9:
      return checkMatch();
    default:
      return checkSum();
  }
}

void NumberBarController::checkSum() { _checking->showAdditionCheck(_rows, isCorrect()); }

void NumberBarController::checkHiddenSum() {
  constexpr double SECONDS = 0.6;
  // Read before the display is lowered: a raised one needs the 0.6 seconds to come down, another
  // is checked at once.
  const double wait = _raised ? SECONDS : 0;
  lowerDisplay(SECONDS);
  after(wait, [this] { checkSum(); });
}

void NumberBarController::checkMatch() {
  // If 4 is right and both rows hold 5, the sum shows the mistake. If only the number is wrong,
  // the bars are compared with it instead.
  const auto& slots = _rows.slots();
  const bool barsWrong = std::any_of(slots.begin(), slots.end(), [](const BarRows::Slot& slot) {
    return slot.item->type() == "bars" && !BarAnswers::right(slot.answer());
  });
  // Right bars would seem to prove a wrong number right.
  if (isCorrect() || (TaskModel::sliderType == "barsnumbers" && barsWrong && barsMatchNumbers())) {
    checkSum();
  } else {
    _checking->showMatchingCheck(AudioController::play({languageCue("matchBars")}));
  }
}

// Where both rows have a slot, the same lies in them.
bool NumberBarController::barsMatchNumbers() const {
  const auto& slots = _rows.slots();
  return std::all_of(slots.begin(), slots.end(), [&](const auto& slot) {
    return std::all_of(slots.begin(), slots.end(), [&](const auto& other) {
      // A slot alone at its position passes, as it meets only itself. Two slots at position 2
      // holding 4 and 5 fail.
      return other.position != slot.position || other.held() == slot.held();
    });
  });
}

void NumberBarController::onAnimationComplete() {
  const bool named = _taskType == 6 || _taskType == 8 || _taskType == 9;
  completeCheck(named && isCorrect() ? AudioController::play(displaySentenceCurrent()) : 0);
}

void NumberBarController::setUpNextSolution() {
  // The check may have left its own picture in place of the display.
  constexpr double FADE = 0.3;
  tween(*_overlay, FADE).alpha(0);
  tween(*_holder, FADE).alpha(1);
  // Taken before takeAllOut empties the slots, and captured by value for the callback.
  const auto solution = BarAnswers::solutionOf(_rows.answers());
  askForAnother(*_holder, solution, [this, solution](bool newSubtask) {
    _solved = false;
    takeAllOut();
    if (newSubtask) return init();
    std::vector<BarAnswers::Answers> open;
    // What each slot still accepts; the solution just found is then taken out, so that it does not
    // count again.
    for (const auto& slot : _rows.slots()) open.push_back(slot.item->symbols());
    _rows.setAnswers(BarAnswers::withoutSolution(std::move(open), solution));
    updateHiddenRow();
    _rows.arrange();
  });
}

}  // namespace om
