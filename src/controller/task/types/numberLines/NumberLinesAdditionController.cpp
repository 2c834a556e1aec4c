/*
 * Tells an addition as spoken words and numbers: a jump for the first number, "then" for each
 * further one, and "landOn" for the last.
 */
#include "controller/task/types/numberLines/NumberLinesAdditionController.hpp"

namespace om {

NumberLinesAdditionController::Story NumberLinesAdditionController::labelledStory() const {
  Story story = {{.word = "jump"}, {.number = 0, .pause = 1}};
  // Leaves out the last number: 3 + 4 = 7 runs only for i = 1.
  for (std::size_t i = 1; i + 1 < numberCount(); ++i) {
    story.push_back({.word = "then"});
    story.push_back({.number = i, .pause = 1});
  }
  story.push_back({.word = "landOn"});
  story.push_back({.number = numberCount() - 1, .closing = true});
  return story;
}

}  // namespace om
