/*
 * Supplies what is particular to a product on the number line: the rules for drawn jumps, the
 * named ticks and the spoken stories. Numbers are indexed as count 0, size 1 and product 2,
 * whatever the order in which the sentence writes them.
 */
#include "controller/task/types/numberLines/NumberLinesMultiplicationController.hpp"

namespace om {

std::unique_ptr<JumpRules> NumberLinesMultiplicationController::rules() const {
  // The high jump over all the others is no landing, so 3 x 4 gives a count of three.
  return multiplicationRules(scale().lastTick(), landings(0).size());
}

std::optional<std::vector<Amount>> NumberLinesMultiplicationController::namedValues() const {
  if (writesFractions()) return std::nullopt;
  std::vector<Amount> values;
  // Only the starts are named: 0, 4 and 8 for 3 x 4, but not the product.
  for (const auto& jump : multiplicationJumps(answers())) values.push_back(jump.from);
  return values;
}

std::vector<SoundCue> NumberLinesMultiplicationController::displaySentenceCurrent() {
  auto cues = NumberLinesOperationController::displaySentenceCurrent();
  std::erase_if(cues, [](const SoundCue& cue) { return cue.file == "and"; });
  return cues;
}

NumberLinesMultiplicationController::Story NumberLinesMultiplicationController::labelledStory() const {
  const double pause = writesFractions() ? 1 : 0.25;
  return {{.number = 0},
          {.word = "JumpsOf", .pause = pause},
          {.number = 1, .pause = pause},
          {.word = "equal", .pause = pause},
          {.number = 2}};
}

NumberLinesMultiplicationController::Story NumberLinesMultiplicationController::drawnStory() const {
  constexpr double PAUSE = 0.5;
  const Phrase count{.number = 0, .pause = PAUSE};
  const Phrase jumpsOf{.word = "JumpsOf", .sign = "x", .pause = PAUSE};
  // The voice falls on whatever comes last: the size in 12 = 3 x 4, the product in 3 x 4 = 12.
  const Phrase size{.number = 1, .closing = resultFirst(), .pause = PAUSE};
  const Phrase equal{.word = resultFirst() ? "equals" : "equal", .sign = "=", .pause = PAUSE};
  const Phrase product{.number = 2, .closing = !resultFirst(), .pause = PAUSE};
  if (resultFirst()) return {product, equal, count, jumpsOf, size};
  return {count, jumpsOf, size, equal, product};
}

}  // namespace om
