/*
 * Gives a division its jumps, the rules for drawing them and its two spoken stories. Number 0 is
 * the whole, 1 the count of jumps and 2 their size; the stories name them by these indices.
 */
#include "controller/task/types/numberLines/NumberLinesDivisionController.hpp"

#include <utility>

namespace om {

// Of the jumps back the last one tells their length; where the pupil draws them, the first.
std::vector<LineJump> NumberLinesDivisionController::jumps(const LineNumbers& numbers) const {
  auto jumps = divisionJumps(numbers);
  // The first jump back is at index 1. With two entries it is also the last, so there is nothing
  // to exchange.
  if (isDrawn() && jumps.size() > 2) std::swap(jumps[1].spoken, jumps.back().spoken);
  return jumps;
}

std::unique_ptr<JumpRules> NumberLinesDivisionController::rules() const {
  // The count is unsigned and would wrap around for empty landings, which flaw() reports where the
  // pupil draws.
  return divisionRules(scale().lastTick(), landings(0).size() - 1);
}

std::optional<std::vector<Amount>> NumberLinesDivisionController::namedValues() const {
  std::vector<Amount> values;
  for (const auto& jump : divisionJumps(answers())) {
    if (jump.countedBy) values.push_back(jump.to);
  }
  return values;
}

NumberLinesDivisionController::Story NumberLinesDivisionController::labelledStory() const {
  constexpr double PAUSE = 0.25;
  return {{.word = "theWholeIs"},
          {.number = 0, .closing = true, .pause = PAUSE},
          {.word = "theWholeIsDividedInto", .pause = PAUSE},
          {.number = 1, .closing = true},
          {.word = "JumpsOf", .pause = PAUSE},
          {.number = 2, .closing = true, .pause = PAUSE}};
}

NumberLinesDivisionController::Story NumberLinesDivisionController::drawnStory() const {
  constexpr double PAUSE = 0.5;
  const Phrase whole{.number = 0, .pause = PAUSE};
  const Phrase count{.number = 1, .pause = PAUSE};
  const Phrase jumpsOf{.word = "JumpsOf", .pause = PAUSE};
  const Phrase size{.number = 2, .pause = PAUSE};
  // The same numbers either way: 3 jumps of 4 equal 12, or 12 equals 3 jumps of 4.
  if (resultFirst()) return {count, jumpsOf, size, {.word = "equal", .pause = PAUSE}, whole};
  return {whole, {.word = "equals", .pause = PAUSE}, count, jumpsOf, size};
}

}  // namespace om
