#pragma once

#include "controller/task/types/numberLines/NumberLinesOperationController.hpp"

namespace om {

// Types 7 to 9: 12 - 5 is a high jump up to 12 and one back to 7.
class NumberLinesSubtractionController : public NumberLinesOperationController {
 public:
  using NumberLinesOperationController::NumberLinesOperationController;

 protected:
  [[nodiscard]] std::vector<LineJump> jumps(const LineNumbers& numbers) const override {
    const bool onlyKnown = scale().style() == LineScale::Style::Numbers;
    return onlyKnown ? subtractionJumps(numbers) : openJumps(subtractionJumps, numbers, answers());
  }
  [[nodiscard]] std::unique_ptr<JumpRules> rules() const override { return subtractionRules(numberCount() - 1); }
  [[nodiscard]] std::size_t numberOnTick() const override { return numberCount() - 1; }
  [[nodiscard]] Story labelledStory() const override;
  [[nodiscard]] bool checkShowsLine() const override { return scale().style() == LineScale::Style::Numbers; }
  void onValuesChanged() override;
  double resetFillinsWithErrors() override;

 private:
  bool _keepsJumps = false;  // of a wrong answer, until the pupil's next one
};

}  // namespace om
