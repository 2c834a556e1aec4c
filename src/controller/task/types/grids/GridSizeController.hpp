#pragma once

#include "controller/task/types/grids/GridController.hpp"
#include "controller/task/types/grids/ResizableGridController.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// The pupil pulls a grid until it has the rows and columns of a product or a quotient (type 1). Where two factors can
// be in either place, both are right. The check counts the rows, and the columns when there are enough rows.
class GridSizeController : public GridController {
 public:
  using GridController::GridController;

  [[nodiscard]] std::string flaw() const override;
  [[nodiscard]] bool allFills() override;

 protected:
  [[nodiscard]] bool asksForNumbers() const override { return false; }
  void build() override;
  [[nodiscard]] std::vector<std::string> spokenNumbers() const override;
  void onHitTest(const HitTest& drop) override;
  [[nodiscard]] bool isCorrect() override;
  bool checkAudReq() override { return true; }
  void taskCheckingSequence() override { check(); }
  double resetFillinsWithErrors() override { return 0; }
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  double populateNextEmptyFillin() override;

 private:
  Sequence check();
  double countRows();
  double countColumns();
  double nameGoal();
  [[nodiscard]] grids::Size goal();

  std::vector<grids::Size> _accepted;
  std::size_t _meant = 0;  // of the accepted ones
  Ref<ResizableGridController> _grid;
  bool _changed = false;  // since the last check
  bool _hintGiven = false;
  bool _checkedBefore = false;
};

}  // namespace om
