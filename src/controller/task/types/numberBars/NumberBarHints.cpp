/*
 * Gives the hints of a number bar task, one step at a time. A comparison first gets words under
 * its two sides; after that the hidden row is revealed or the tray is put in order, depending on
 * the task type and the number of the hint. _labelsShown keeps the labels from being offered
 * twice.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/NumberBarController.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "utils/TextField.hpp"

// What helps the pupil.
namespace om {

namespace {

ComparisonWords wordsFor(const Sentence& sentence, bool bars) {
  // The result is dereferenced unchecked, so the sentence must have a comparison sign;
  // showComparisonLabels looks for it first.
  return *(bars ? ComparisonWords::of(sentence, "SAME", "TALLER", "SHORTER")
                : ComparisonWords::of(sentence, "EQUAL", "GREATER", "LESS"));
}

}  // namespace

double NumberBarController::roomForLabels() const {
  constexpr double LABELS = 40;
  return compares() ? LABELS : 0;
}

// Bars and numbers that must match have no hint of their own.
bool NumberBarController::hintAvailable() {
  if (_taskType == barType::MATCHING) return false;
  return (compares() && !_labelsShown) || _hidden || isTrayShuffled();
}

double NumberBarController::giveTaskTypeHint() {
  if (compares() && !_labelsShown) {
    showComparisonLabels();
    return 1;
  }
  // A numbered sum reveals its row with hint 1, even if the tray is shuffled. A comparison has the
  // tray sorted first.
  const bool revealsFirst =
      !compares() && _taskType != barType::SUM && _taskType != barType::DIFFERENCE && _hintNo == 1;
  if (_hidden && (revealsFirst || !isTrayShuffled())) {
    showHidden();
    return 0.5;
  }
  return unshuffleSlider() + 0.5;
}

// Under the two sides. They say nothing when the sign itself is asked for.
void NumberBarController::showComparisonLabels() {
  // Set even if no label follows, or the next hint would end here again.
  _labelsShown = true;
  const auto isAsked = [this](std::size_t position) {
    return std::any_of(_rows.slots().begin(), _rows.slots().end(),
                       [&](const auto& slot) { return slot.position == static_cast<int>(position); });
  };
  const auto sign = ComparisonWords::signIn(_taskArray);
  if (!sign || isAsked(*sign)) return;
  const auto words = wordsFor(_taskArray, _taskType == barType::COMPARISON);
  const auto& row = _rows.rows().back();
  constexpr double GAP = 8;
  // Worked out before either label is added, so both stand at the same height.
  const double y = row.sprite->ownBounds().bottom() + GAP;
  const auto addUnder = [&](const Sprite& item, const std::string& text) {
    const auto label = row.sprite->add(make<TextField>(text, TextFieldStyle{.colour = 0xFFFFFF, .size = 21}));
    // Centred: an item at 100, 60 wide, puts a label 40 wide at 110.
    label->setPosition(item.x() + (item.width() - label->width()) / 2, y);
  };
  addUnder(*row.items.front(), words.before);
  addUnder(*row.items.back(), words.after);
}

}  // namespace om
