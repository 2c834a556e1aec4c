/*
 * Builds the display of a number bar task, keeps its hidden row in step with the slots, and has it
 * spoken and checked. followValues decides what the hidden row shows, the pupil's values or the
 * answer. taskCheckingSequence picks the check by task type, and onAnimationComplete closes it.
 * currentDisplay supplies the values for the spoken sentence, up to the first mistake.
 */
#include "controller/task/types/numberBars/NumberBarController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/BarSpeech.hpp"
#include "model/TaskModel.hpp"

// The display, how it is spoken and checked.
namespace om {

void NumberBarController::init() {
  // A new sentence may have its comparison labels shown as a hint again.
  _labelsShown = false;
  BarTaskController::init();
}

BarRows NumberBarController::makeRows() { return {_holder, _taskArray, _displayArray, _taskType}; }

bool NumberBarController::barsFollowNumbers() const {
  // A numbered sequence is left out, so its hidden row shows the answer even when the tray holds
  // numbers.
  return TaskModel::sliderType == "numbers" &&
         (_taskType == barType::NUMBERED_COMPARISON || _taskType == barType::NUMBERED_SUM ||
          _taskType == barType::NUMBERED_DIFFERENCE);
}

// Where it doesn't follow the pupil, it shows the answer: that is the hint.
void NumberBarController::followValues() {
  for (const auto& slot : _rows.slots()) {
    // With 5 asked for and 3 in the slot, following bars show 3 and the others 5. A right value is
    // shown as it was placed.
    const bool shown = barsFollowNumbers() || BarAnswers::right(slot.answer());
    _rows.showInHiddenRow(slot.position, shown ? slot.held() : slot.item->value(), !_hidden);
  }
}

void NumberBarController::taskCheckingSequence() {
  constexpr double LOWERING = 0.6;
  const bool correct = isCorrect();
  switch (_taskType) {
    case barType::NUMBERED_SEQUENCE:
      showHidden();
      [[fallthrough]];
    case barType::SEQUENCE:
      return _checking->showSequencingCheck(narrateDisplay());
    case barType::NUMBERED_COMPARISON:
      // After a wrong comparison the second row stays as it is and nothing is narrated; a sequence
      // reveals its row in either case.
      if (correct) showHidden();
      [[fallthrough]];
    case barType::COMPARISON:
      return _checking->showInequalitiesCheck(correct ? narrateDisplay() : 0);
    case barType::NUMBERED_SUM:
    case barType::NUMBERED_DIFFERENCE:
      // The sum waits for as long as lowerDisplay says that it needs.
      after(lowerDisplay(LOWERING), [this] { checkSum(); });
      return;
    case barType::MATCHING:
      return checkMatch();
    default:
      return checkSum();
  }
}

void NumberBarController::checkSum() { _checking->showAdditionCheck(_rows, isCorrect()); }

void NumberBarController::checkMatch() {
  // The sum may also disprove an answer, but only if the tray has both kinds, the bars are wrong
  // and the number agrees with them. Otherwise the two rows are set against each other.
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
    // Slots are compared pair by pair, and only pairs at the same position count. 6 over 6 agrees,
    // 6 over 7 does not, and a slot without a partner cannot fail.
    return std::all_of(slots.begin(), slots.end(), [&](const auto& other) {
      return other.position != slot.position || other.held() == slot.held();
    });
  });
}

void NumberBarController::onAnimationComplete() {
  const bool named =
      _taskType == barType::NUMBERED_SUM || _taskType == barType::NUMBERED_DIFFERENCE || _taskType == barType::MATCHING;
  // These types are spoken after the check, and only when right; 0 stands for no speech to wait
  // for. Sequences and comparisons were narrated with their check.
  completeCheck(named && isCorrect() ? narrateDisplay() : 0);
}

std::vector<std::string> NumberBarController::currentDisplay() {
  std::vector<std::string> values;
  for (std::size_t position = 0; position < _taskArray.size(); ++position) {
    std::string value = _taskArray[position].first();
    for (const auto& slot : _rows.slots()) {
      if (slot.position != static_cast<int>(position)) continue;
      // Stops before the first wrong slot, so that no mistake is read out: in 3 + 4 = 7 with a
      // wrong value at position 2, only "3" and "+" are returned.
      if (!BarAnswers::right(slot.answer())) return values;
      value = slot.held();
    }
    values.push_back(value);
  }
  return values;
}

std::vector<SoundCue> NumberBarController::displaySentenceAll() {
  return BarSpeech::soundsOf(_taskArray, _taskType, _fillArray);
}

std::vector<SoundCue> NumberBarController::displaySentenceCurrent() {
  return BarSpeech::sentence(currentDisplay(), _taskType, _taskArray);
}

std::vector<Ref<Sprite>> NumberBarController::picturesOf(int position) const {
  std::vector<Ref<Sprite>> pictures;
  for (const auto& item : _rows.items()) {
    // Both rows are searched, so a position can give its bars and its number; one that is not
    // shown gives an empty list.
    if (item->pos() == position) pictures.push_back(item->item());
  }
  return pictures;
}

}  // namespace om
