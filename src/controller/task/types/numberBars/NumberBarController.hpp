#pragma once

#include <memory>
#include <string>
#include <vector>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/numberBars/BarRows.hpp"
#include "controller/task/types/numberBars/checking/CheckingController.hpp"

namespace om {

// A task with number bars: the pupil completes a sequence (types 1 and 2), a comparison (3, 4), an addition (5, 6), a
// subtraction (7, 8), or bars and numbers that must match (9). In the even ones numbers are named, in the odd ones bars
// alone tell it.
//
// A second picture of the sentence may be hidden until a hint or the check reveals it. Where the pupil sets numbers, it
// shows them as bars.
class NumberBarController : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] bool allFills(bool checkHelpItems = false) override;

 protected:
  void onAddedToStage() override;
  void init() override;  // for every subtask
  void onHitTest(const HitTest& drop) override;
  void removeSymbol(const Ref<Sprite>& symbol) override;
  [[nodiscard]] bool isCorrect(bool checkHelpItems = false) override;
  bool checkAudReq() override;
  [[nodiscard]] bool isAlreadyUsed() override;
  void alreadyUsed() override;
  void taskCheckingSequence() override;
  double resetFillinsWithErrors() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  double populateNextEmptyFillin() override;
  void setUpNextSolution() override;

  [[nodiscard]] std::vector<std::string> currentDisplay(bool solution = false) override;
  [[nodiscard]] std::vector<SoundCue> displaySentenceAll() override;
  [[nodiscard]] std::vector<SoundCue> displaySentenceCurrent(bool solution = false) override;
  void onHighlightItem(const SoundCue& cue) override;

 private:
  void layoutTask();
  [[nodiscard]] double roomForProblem() const;
  void onPickedUp(const Ref<BarController>& item) { _rows.pickedUp(*item); }
  void onButtonsEnabled(const bool& enabled);

  // Values.
  [[nodiscard]] Ref<BarController> makeValue(const std::string& kind, const std::string& value) const;
  [[nodiscard]] Ref<BarController> adopt(SliderItemController& value);
  void put(const Ref<BarController>& value, std::size_t slot);
  void valuesChanged();
  void takeAllOut();

  // The hidden row.
  [[nodiscard]] bool compares() const { return _taskType == 3 || _taskType == 4; }
  [[nodiscard]] bool barsFollowNumbers() const;
  void updateHiddenRow();
  void showHidden();
  void lowerDisplay(double seconds);

  // Checking.
  void checkSum();
  void checkHiddenSum();
  void checkMatch();
  [[nodiscard]] bool barsMatchNumbers() const;
  void onAnimationComplete();

  // Hints.
  void showComparisonLabels();
  void flyIn(const std::string& part, std::size_t slot);

  BarRows _rows;
  Ref<Sprite> _overlay;  // the check is shown in it
  std::unique_ptr<CheckingController> _checking;
  bool _hidden = false;  // a row is there and has not been revealed
  bool _raised = false;  // the display stands higher, since the row above is hidden
  bool _solved = false;  // or about to be by a hint: drops leave the check button alone
  bool _labelsShown = false;
};

}  // namespace om
