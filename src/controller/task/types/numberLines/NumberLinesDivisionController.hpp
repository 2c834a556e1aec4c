/*
 * Gives the calculation on the number line what is particular to a division: its jumps, the rules
 * for drawing them, the ticks that are named and the stories that are spoken.
 */
#pragma once

#include "controller/task/types/numberLines/NumberLinesOperationController.hpp"

namespace om {

// Types 13 to 15: 12 ÷ 3 is a high jump up to 12 and three jumps of 4 back.
class NumberLinesDivisionController : public NumberLinesOperationController {
 public:
  using NumberLinesOperationController::NumberLinesOperationController;

 protected:
  [[nodiscard]] std::vector<LineJump> jumps(const LineNumbers& numbers) const override;
  [[nodiscard]] std::unique_ptr<JumpRules> rules() const override;
  [[nodiscard]] std::size_t leastLandings() const override { return 2; }
  // Number 0 is the dividend: the high jump lands on it, as on 12 in 12 ÷ 3.
  [[nodiscard]] std::size_t numberOnTick() const override { return 0; }
  [[nodiscard]] double secondsToLook() const override { return 2; }
  [[nodiscard]] std::optional<std::vector<Amount>> namedValues() const override;
  [[nodiscard]] Story labelledStory() const override;
  [[nodiscard]] Story drawnStory() const override;
};

}  // namespace om
