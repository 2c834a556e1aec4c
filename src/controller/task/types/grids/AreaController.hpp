#pragma once

#include "controller/task/types/grids/GridController.hpp"
#include "controller/task/types/grids/WrittenCalculation.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// A written multiplication (type 5) or division (type 6) beside its area model: both numbers are split into their place
// values, and each block of the grid is the product of two parts. A remainder is a grid of its own, one cell wide.
class AreaController : public GridController {
 public:
  AreaController(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer, TaskMaster& taskMaster);

  [[nodiscard]] std::string flaw() const override;

 protected:
  [[nodiscard]] bool asksForNumbers() const override;
  void build() override;
  [[nodiscard]] std::vector<std::string> spokenNumbers() const override;
  bool checkAudReq() override { return true; }
  void taskCheckingSequence() override { check(); }
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;

 private:
  static constexpr int DIVISION = 6;  // the type of the task
  using Items = std::vector<Ref<TypeItemController>>;

  [[nodiscard]] bool divides() const { return _taskType == DIVISION; }
  void readSentence();
  void addGrid();
  void addRemainder();
  [[nodiscard]] int cellsPerUnit() const;
  [[nodiscard]] GridPlan planGrid(const std::vector<int>& blanks) const;  // by positions of the split sentence
  void addWritten();
  [[nodiscard]] WrittenPlan planWritten(const std::vector<int>& blanks) const;
  void orderBlanks();
  void placeGrid();
  void placeWritten();

  Sequence check();
  double judge();
  double showGrid();
  [[nodiscard]] bool gridMatchesNumbers() const;
  [[nodiscard]] std::vector<Said> calculation() const;
  [[nodiscard]] Items wrongOnes() const;  // of the next blanks that a hint fills together

  Sentence _sentence;  // with the result at its end
  std::vector<std::string> _rows;
  std::vector<std::string> _columns;
  std::string _remainder;  // empty: none is spoken of

  Ref<Sprite> _gridRow;
  Ref<GridItemController> _grid;
  Ref<GridItemController> _remainderGrid;
  Ref<WrittenCalculation> _written;  // nullptr when the task shows none
  bool _gridHidden = false;
  bool _gridAsks = false;      // it has blanks
  std::vector<Items> _helped;  // blanks that hints fill, group by group
};

}  // namespace om
