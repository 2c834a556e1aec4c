/*
 * Builds a grid that the pupil pulls to size and checks it by counting its rows and columns.
 * build() derives the accepted sizes and a cell size that leaves room to pull too far; letting go
 * of the grid arrives in onHitTest(), which offers the check. The check, the hint and the
 * automatic solution measure the grid against goal(), which picks one accepted size and keeps its
 * index in _meant. They rely on build() having filled _accepted and _grid.
 */
#include "controller/task/types/grids/GridSizeController.hpp"

#include <algorithm>

#include "controller/Speaking.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr double HANDLE = 56;  // that it needs beside the grid
constexpr double GAP = 16;
constexpr int MOST = 40;  // rows or columns that a hand can tell apart

}  // namespace

// Both sides need an answer, and each answer must be a whole number from 1 to MOST: "12" passes,
// while "2.5", "0" and "41" do not. An empty text means that there is no flaw.
std::string GridSizeController::flaw() const {
  const auto [rows, columns] = grids::read(_taskArray).front();
  const auto isLength = [](const std::string& answer) {
    return toNumber(answer) == toInt(answer) && toInt(answer) > 0 && toInt(answer) <= MOST;
  };
  const bool exists = !rows.answers.empty() && !columns.answers.empty() &&
                      std::all_of(rows.answers.begin(), rows.answers.end(), isLength) &&
                      std::all_of(columns.answers.begin(), columns.answers.end(), isLength);
  return exists ? "" : "asks for a grid that does not fit the screen, or for none";
}

void GridSizeController::build() {
  _accepted = grids::sizesOf(grids::read(_taskArray).front());

  Rect free = room();
  // A sentence that is not kept as help stands at the bottom. Its height and GAP come off the free
  // room first, so that the cells are measured without it.
  if (const auto* const row = displayOf("numbers"); row != nullptr && !row->isHelp()) {
    _fillItems = buildSentenceRow(*_fillRow, *row, _taskArray);
    centreRow(*_fillRow);
    const double height = _fillRow->height();
    _fillRow->setY(free.bottom() - height / 2);
    free.height -= height + GAP;
  }
  // There is always room for a row and a column too many.
  const double width = free.width - GridItemController::BESIDE - HANDLE;
  const double height = free.height - GridItemController::BESIDE - HANDLE;
  double cell = naturalCell();
  // The + 1 is the spare row or column: in a width of 480, 7 columns allow cells of at most 60, so
  // that 8 fit. The least over the accepted sizes keeps each of them within reach.
  for (const auto& size : _accepted) cell = std::min({cell, width / (size.columns + 1), height / (size.rows + 1)});
  const grids::Size most{static_cast<int>(height / cell), static_cast<int>(width / cell)};
  _grid = _holder->add(
      make<ResizableGridController>(ResizableGridOptions{cellStyle(), cell, most, free.centre().x}, _dragsLayer));
  _grid->setY(free.y + GridItemController::BESIDE);
  for (const Ref<Sprite>& part : {_fillRow, Ref<Sprite>(_grid)}) {
    part->setAlpha(0);
    tween(*part, MOVE).alpha(1);
  }
}

std::vector<std::string> GridSizeController::spokenNumbers() const {
  auto numbers = GridController::spokenNumbers();
  // The total is spoken for a division, in the hint and in nameGoal(), so a size of 3 by 4 adds 12
  // to the numbers.
  for (const auto& size : grids::sizesOf(grids::read(_taskArray).front())) {
    numbers.push_back(numberText(size.rows * size.columns));
  }
  return numbers;
}

void GridSizeController::onHitTest(const HitTest& drop) {
  if (drop.item != _grid) return GridController::onHitTest(drop);
  // check() clears this again, so the grid has to be let go once more before allFills() is true.
  _changed = true;
  showCheck(allFills());
}

bool GridSizeController::allFills() { return _changed; }

grids::Size GridSizeController::goal() {
  // The choice depends on the present size and on the previous choice, so it can move to another
  // accepted size after a pull. Callers ask anew instead of keeping the result.
  _meant = grids::meant(_accepted, _grid->size(), _meant);
  return _accepted[_meant];
}

bool GridSizeController::isCorrect() { return _grid && _grid->size() == goal(); }

Sequence GridSizeController::check() {
  _changed = false;
  _grid->pulseButtons(false);
  _grid->showLines();
  co_await countRows();
  if (_grid->size().rows == goal().rows) {
    co_await countColumns();
  }
  // The exchange has to stand first: it notes this check even when no hint was given. The goal is
  // therefore named from the second check on, and only after a hint.
  if (std::exchange(_checkedBefore, true) && _hintGiven) {
    co_await nameGoal();
  }
  completeCheck(AFTER_CHECK);
}

double GridSizeController::countRows() {
  return count(*this, _grid->size().rows, COUNT_PARTS, [this](int row, double seconds) {
    _grid->view()->light(_grid->view()->part(row, 0, 1, _grid->size().columns), seconds);
  });
}

double GridSizeController::countColumns() {
  // One cell of the top row stands for its column, whereas countRows() lights a row in full.
  return count(*this, _grid->size().columns, COUNT_PARTS, [this](int column, double seconds) {
    _grid->view()->light(_grid->view()->part(0, column, 1, 1), seconds);
  });
}

// The numbers beside the grid are the pupil's: they glow only when they are what is spoken.
double GridSizeController::nameGoal() {
  _grid->showTotals();
  const auto [rows, columns] = goal();
  const grids::Size built = _grid->size();
  const auto named = [](bool right, const Ref<Sprite>& number) {
    return right ? std::vector{number} : std::vector<Ref<Sprite>>{};
  };
  // Lights a block from the top left corner. It is given the built size, not the goal, so that it
  // stays on cells that exist.
  const auto lights = [this](int down, int across) {
    return [this, down, across](double seconds) {
      _grid->view()->light(_grid->view()->part(0, 0, down, across), seconds);
    };
  };
  const Said down{numberText(rows), named(built.rows == rows, _grid->heights().front()), lights(built.rows, 1)};
  const Said across{numberText(columns), named(built.columns == columns, _grid->widths().front()),
                    lights(1, built.columns)};
  // A goal of 3 by 4 is named as "3 x 4", or for a division as "12 ÷ 3 = 4".
  if (!grids::isDivision(_taskArray)) return say({down, {"x"}, across});
  const Said all{numberText(rows * columns), named(built == goal(), _grid->totals().front())};
  return say({all, {"÷"}, down, {"="}, across});
}

bool GridSizeController::hintAvailable() { return !_hintGiven && !isCorrect(); }

// Helps with the columns once the rows are right; before that with the total of a division, or
// else with the rows.
double GridSizeController::giveTaskTypeHint() {
  _hintGiven = true;
  _grid->showButtons(false);
  const auto [rows, columns] = goal();
  double seconds = 0;
  if (_grid->size().rows == rows) {
    _grid->view()->numberColumns(columns);
    seconds = say({{"eachRow"}, {"mustBe"}, {numberText(columns)}, {"wideEnd"}});
  } else if (grids::isDivision(_taskArray)) {
    _grid->view()->setFilter("hint", SPOKEN_GLOW);
    seconds = say({{"create"}, {numberText(rows * columns)}, {"squaresInAll"}});
  } else {
    _grid->view()->numberRows(rows);
    seconds = say({{"create"}, {numberText(rows)}, {"rows"}, {"inTheGridEnd"}});
  }
  // Waits until the words are over. It undoes both kinds of marks, whichever branch has set them.
  after(seconds, [this] {
    _grid->showButtons(true);
    _grid->pulseButtons(true);
    _grid->view()->removeFilter("hint");
    _grid->view()->hideNumbers();
  });
  return seconds;
}

// One side after the other.
double GridSizeController::populateNextEmptyFillin() {
  // From 1 by 1 towards 3 by 4, the first call gives 3 by 1 and the next 3 by 4.
  grids::Size size = _grid->size();
  if (size.rows != goal().rows) {
    size.rows = goal().rows;
  } else {
    size.columns = goal().columns;
  }
  _grid->resize(size);
  return 0.5;
}

}  // namespace om
