#pragma once

#include "controller/task/types/grids/GridController.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// The numbers of a sentence are asked for beside its grids: one under the other (type 2, where a second sentence about
// all of them together may follow), side by side as the two sides of an equation (3), or with blanks on the grid as
// well (4). A grid that is hidden at first appears with a hint or the check.
class GridSentenceController : public GridController {
 public:
  using GridController::GridController;

  [[nodiscard]] std::string flaw() const override;

 protected:
  [[nodiscard]] bool asksForNumbers() const override;
  void build() override;
  void onValuesChanged() override { showNumbersOfSentence(); }
  bool checkAudReq() override;
  void taskCheckingSequence() override { check(); }
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  void setUpNextSolution() override;

 private:
  static constexpr int SIDE_BY_SIDE = 3;  // task types
  static constexpr int BLANKS_ON_GRID = 4;

  [[nodiscard]] bool isBlankOnGrid(int position) const;  // of the sentence
  void addGrids();
  [[nodiscard]] GridPart partFor(const grids::Side& side, int solution) const;
  void addNumbers();
  void fitGrids();
  [[nodiscard]] bool hasOwnWidth(std::size_t grid) const;  // where the one above does not show it
  void placeGrids(double seconds);
  void placeSideBySide();
  void placeRows();
  void moveRow(Sprite& row, double y);

  Sequence check();
  double showGrid();
  double showLines();
  void showAnswerInGrid();
  void showNumbersOfSentence();
  [[nodiscard]] std::vector<Said> sentence() const;
  [[nodiscard]] std::vector<Ref<Sprite>> numbersOfGrids(const grids::Place& place) const;

  std::vector<grids::Numbers> _numbers;  // of the grids
  int _cellsPerUnit = 1;
  std::vector<Ref<GridItemController>> _grids;
  std::vector<Ref<TypeItemController>> _equals;  // between them
  Ref<Sprite> _gridRow;
  Ref<Sprite> _secondRow;  // with the second sentence
  double _gridsHeight = 0;
  std::vector<std::vector<Ref<TypeItemController>>> _sentences;  // the items of each subtask's row
  bool _gridHidden = false;
  bool _joined = false;  // for the second step the grids stand together as one
};

}  // namespace om
