#pragma once

#include "controller/task/types/numberLines/NumberLinesOperationController.hpp"

namespace om {

// Types 10 to 12: 3 x 4 is three jumps of 4, with a high one over all of them.
class NumberLinesMultiplicationController : public NumberLinesOperationController {
 public:
  using NumberLinesOperationController::NumberLinesOperationController;

 protected:
  [[nodiscard]] std::vector<LineJump> jumps(const LineNumbers& numbers) const override {
    return multiplicationJumps(numbers);
  }
  [[nodiscard]] std::unique_ptr<JumpRules> rules() const override;
  [[nodiscard]] std::size_t leastLandings() const override { return 1; }
  [[nodiscard]] std::size_t numberOnTick() const override { return 2; }
  [[nodiscard]] double secondsToLook() const override { return writesFractions() ? 3 : 2; }
  [[nodiscard]] std::optional<std::vector<Amount>> namedValues() const override;
  // Its mixed numbers are read in one breath: "two times one one-fourth".
  [[nodiscard]] std::vector<SoundCue> displaySentenceCurrent() override;
  [[nodiscard]] Story labelledStory() const override;
  [[nodiscard]] Story drawnStory() const override;
};

}  // namespace om
