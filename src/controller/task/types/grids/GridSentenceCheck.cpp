#include <algorithm>

#include "controller/task/types/grids/GridSentenceController.hpp"
#include "utils/StringUtil.hpp"

// How a sentence is checked beside its grids.
namespace om {

// Only what the directions name in the sentence; the grid's own blanks stand in front of it.
bool GridSentenceController::checkAudReq() { return _taskType == BLANKS_ON_GRID || AbstractType::checkAudReq(); }

Sequence GridSentenceController::check() {
  co_await showGrid();
  showAnswerInGrid();
  co_await showLines();
  if (isCorrect()) {
    for (const auto& grid : _grids) grid->showTotals();
    co_await say(sentence());
  }
  completeCheck(AFTER_CHECK);
}

// Of several answers, the grid shows the one that the pupil is after.
void GridSentenceController::showAnswerInGrid() {
  if (_currSubtask > 0 || _taskType == BLANKS_ON_GRID) return;
  bool changed = false;
  for (std::size_t i = 0; i < _grids.size(); ++i) {
    const GridPart row = partFor(_numbers[i].rows, solutionInUse());
    const GridPart column = partFor(_numbers[i].columns, solutionInUse());
    if (grids::Size{row.cells, column.cells} == _grids[i]->size()) continue;
    changed = true;
    _grids[i]->hideLines();
    _grids[i]->setSides(row, column);
  }
  if (changed) {
    fitGrids();
    placeGrids(0);
    placeRows();
  }
}

std::vector<GridController::Said> GridSentenceController::sentence() const {
  const auto places = grids::placesIn(_taskArray);
  const auto& items = _sentences[static_cast<std::size_t>(_currSubtask)];
  std::vector<Said> all;
  for (std::size_t i = 0; i < items.size(); ++i) {
    const std::string value = items[i]->currentValue();
    if (StringUtil::isBracket(value)) continue;
    grids::Place place = places[i];
    if (_joined && place.role == grids::Role::Rows) place.grid = -1;
    while (place.role == grids::Role::Columns && !hasOwnWidth(static_cast<std::size_t>(place.grid))) --place.grid;
    Said said{value, numbersOfGrids(place)};
    said.glowing.push_back(items[i]);
    if (value == "=") said.glowing.insert(said.glowing.end(), _equals.begin(), _equals.end());
    all.push_back(said);
  }
  return all;
}

}  // namespace om
