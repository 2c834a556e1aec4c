#include "controller/task/types/numberLines/NumberLinesAdditionController.hpp"

namespace om {

// What is still asked for shows as a jump without its number: that is the help.
std::vector<LineJump> NumberLinesAdditionController::jumps(const LineNumbers& numbers) const {
  LineNumbers known = answers();
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    if (numbers[i]) known[i] = numbers[i];
  }
  auto jumps = additionJumps(known);
  for (auto& jump : jumps) {
    if (!numbers[jump.number]) jump.label.clear();
  }
  return jumps;
}

NumberLinesAdditionController::Story NumberLinesAdditionController::labelledStory() const {
  Story story = {{.word = "jump"}, {.number = 0, .pause = 1}};
  for (std::size_t i = 1; i + 1 < numberCount(); ++i) {
    story.push_back({.word = "then"});
    story.push_back({.number = i, .pause = 1});
  }
  story.push_back({.word = "landOn"});
  story.push_back({.number = numberCount() - 1, .closing = true});
  return story;
}

}  // namespace om
