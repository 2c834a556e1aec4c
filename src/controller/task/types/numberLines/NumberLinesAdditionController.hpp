#pragma once

#include "controller/task/types/numberLines/NumberLinesOperationController.hpp"

namespace om {

// Types 4 to 6: 3 + 4 is a jump to 3 and one on to 7, with a high one over both.
class NumberLinesAdditionController : public NumberLinesOperationController {
 public:
  using NumberLinesOperationController::NumberLinesOperationController;

 protected:
  [[nodiscard]] std::vector<LineJump> jumps(const LineNumbers& numbers) const override {
    return openJumps(additionJumps, numbers, answers());
  }
  [[nodiscard]] std::unique_ptr<JumpRules> rules() const override { return additionRules(numberCount() - 1); }
  [[nodiscard]] std::size_t numberOnTick() const override { return numberCount() - 1; }
  // Jumps of fractions are new to the pupil when they come only with the check.
  [[nodiscard]] double secondsToLook() const override { return writesFractions() && isHelpRowHidden() ? 2 : 0; }
  [[nodiscard]] Story labelledStory() const override;
};

}  // namespace om
