/*
 * Tells a subtraction as jumps and decides when the line follows the pupil's values.
 * resetFillinsWithErrors() sets _keepsJumps before the base takes wrong values away, and the next
 * onValuesChanged() uses it up, so the wrong jumps stay in view.
 */
#include "controller/task/types/numberLines/NumberLinesSubtractionController.hpp"

#include <algorithm>
#include <utility>

namespace om {

NumberLinesSubtractionController::Story NumberLinesSubtractionController::labelledStory() const {
  Story story = {{.word = "jump"}, {.number = 0, .pause = 1}};
  // Numbers between the first and the last are jumps back: only the 5 in 12 - 5 = 7.
  for (std::size_t i = 1; i + 1 < numberCount(); ++i) {
    story.push_back({.word = "then", .pause = 0.2});
    story.push_back({.word = "jumpBack"});
    story.push_back({.number = i, .pause = 1});
  }
  story.push_back({.word = "landOn"});
  story.push_back({.number = numberCount() - 1, .closing = true});
  return story;
}

double NumberLinesSubtractionController::resetFillinsWithErrors() {
  const auto wrong = wrongBlanks();
  // Needs a value to remove, or else the flag would linger and swallow the pupil's next change.
  _keepsJumps = !isHelpRowHidden() && showsSentence() &&
                std::any_of(wrong.begin(), wrong.end(), [](const auto& item) { return item->fill(); });
  return NumberLinesOperationController::resetFillinsWithErrors();
}

// Under the pupil's jumps only the pupil's difference is named.
void NumberLinesSubtractionController::onValuesChanged() {
  if (std::exchange(_keepsJumps, false)) return;
  NumberLinesOperationController::onValuesChanged();
  if (!showsSentence() || scale().style() != LineScale::Style::Numbers) return;
  // With 7 filled in on a line of 20 ticks, 0, 7 and 20 are named.
  std::set<int> named = {0, scale().lastTick()};
  const auto difference = numbersInSentence().back();
  if (const auto tick = difference ? scale().tickOf(*difference) : std::nullopt) named.insert(*tick);
  line()->showOnly(named);
}

}  // namespace om
