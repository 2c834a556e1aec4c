#pragma once

#include <string>
#include <vector>

#include "controller/task/types/numberBars/BarTaskController.hpp"
#include "controller/task/types/numberBars/BarTypes.hpp"

namespace om {

// A task with number bars: the pupil completes a sequence, a comparison, an addition, a subtraction, or bars and
// numbers that must match.
//
// A second picture of the sentence may be hidden. Where the pupil sets numbers, it shows them as bars.
class NumberBarController : public BarTaskController {
 public:
  using BarTaskController::BarTaskController;

 protected:
  void init() override;
  [[nodiscard]] BarRows makeRows() override;
  void followValues() override;
  [[nodiscard]] double roomForLabels() const override;

  void taskCheckingSequence() override;
  void onAnimationComplete() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;

  [[nodiscard]] std::vector<std::string> currentDisplay() override;
  [[nodiscard]] std::vector<SoundCue> displaySentenceAll() override;
  [[nodiscard]] std::vector<SoundCue> displaySentenceCurrent() override;
  [[nodiscard]] std::vector<Ref<Sprite>> picturesOf(int position) const override;

 private:
  [[nodiscard]] bool compares() const {
    return _taskType == barType::COMPARISON || _taskType == barType::NUMBERED_COMPARISON;
  }
  [[nodiscard]] bool barsFollowNumbers() const;
  void checkSum();
  void checkMatch();
  [[nodiscard]] bool barsMatchNumbers() const;
  void showComparisonLabels();

  bool _labelsShown = false;
};

}  // namespace om
