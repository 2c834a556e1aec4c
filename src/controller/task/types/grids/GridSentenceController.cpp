/*
 * Builds the grids and up to two sentences, fits them into the room and leads from the first
 * sentence to the second. The numbers of the first sentence give the grids their sizes, and all
 * grids then share one cell side. Rows start out transparent, and placeRows() gives them their
 * places and fades in those that are visible. Hints reveal a hidden grid and its lines through
 * showGrid() and showLines(). For the second step _joined is set, which closes the gaps between
 * stacked grids and leaves one line of widths for them all.
 */
#include "controller/task/types/grids/GridSentenceController.hpp"

#include <algorithm>

#include "controller/task/types/Blanks.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

// The rows on the screen, the second step, and what helps the pupil.
namespace om {

namespace {

constexpr double GRID_GAP = 20;
constexpr double ROW_GAP = 22;
constexpr double BESIDE = GridItemController::BESIDE;

}  // namespace

// Of (2 + 3) x 5 there is a grid only where the sentence before it has shown 2 x 5 and 3 x 5.
std::string GridSentenceController::flaw() const {
  const auto isBracket = [](const grids::Side& side) {
    return !side.answers.empty() && StringUtil::isBracket(side.answers.front());
  };
  // There is one entry for each product, and the first answer of a side is enough to tell a
  // bracket.
  for (const auto& [rows, columns] : grids::read(_taskArray)) {
    if (isBracket(rows) || isBracket(columns)) return "has brackets where its grids need numbers";
  }
  return GridController::flaw();
}

// Each sentence does, or the grid beside the first one.
bool GridSentenceController::asksForNumbers() const {
  // Only the first sentence may do without blanks of its own, and only if a side or a total on the
  // grids is one. A later sentence without a row in the displayArray fails.
  const auto numbers = grids::read(_taskArray);
  bool onGrid = false;
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    onGrid = onGrid || isBlankOnGrid(numbers[i].rows.position) || isBlankOnGrid(numbers[i].columns.position) ||
             isBlankOnGrid(grids::positionOfTotal(_taskArray, static_cast<int>(i)));
  }
  bool inAll = true;
  for (std::size_t i = 0; i < _definition.subtasks.size(); ++i) {
    const auto* const row = displayOf("numbers", i);
    const bool asks = row != nullptr && hasBlanks({*row}, _definition.subtasks[i].size());
    inAll = inAll && (asks || (i == 0 && onGrid));
  }
  return inAll;
}

// A negative position means that the sentence does not name the number, so it cannot be a blank.
bool GridSentenceController::isBlankOnGrid(int position) const {
  const auto* const display = displayOf("grid");
  return _taskType == BLANKS_ON_GRID && position >= 0 && display != nullptr &&
         GeneralUtil::contains(display->fills, position);
}

// The order matters: fitGrids() needs the heights of the sentences, placeGrids() the cells that
// were laid out, and placeRows() the height that placeGrids() has noted.
void GridSentenceController::build() {
  addGrids();
  addNumbers();
  fitGrids();
  placeGrids(0);
  showNumbersOfSentence();
  placeRows();
  if (_taskType != BLANKS_ON_GRID) return;
  showLines();
  for (const auto& grid : _grids) grid->showTotals();
}

void GridSentenceController::addGrids() {
  _numbers = grids::read(_taskArray);
  const auto* const display = displayOf("grid");
  _gridHidden = display == nullptr || display->isHelp();
  std::vector<std::string> all;
  for (const auto& [rows, columns] : _numbers) {
    for (const auto* const side : {&rows, &columns}) all.insert(all.end(), side->answers.begin(), side->answers.end());
  }
  // One measure for all grids, so that their cells can be compared: with 2.5 and 0.25 among the
  // sides, 1 is 100 cells everywhere, giving 250 and 25.
  _cellsPerUnit = grids::cellsPerUnit(all);
  _gridRow = _holder->addAt(make<Sprite>(), 0);
  for (const auto& [rows, columns] : _numbers) {
    GridPlan plan;
    plan.style = cellStyle();
    plan.rows = {partFor(rows, 0)};
    plan.columns = {partFor(columns, 0)};
    // The size of _grids is the index of the grid being made.
    plan.totalFills = {isBlankOnGrid(grids::positionOfTotal(_taskArray, static_cast<int>(_grids.size())))};
    _grids.push_back(_gridRow->add(make<GridItemController>(plan)));
  }
  // Starts at 1, since signs stand only between grids: two grids get one.
  for (std::size_t i = 1; _taskType == SIDE_BY_SIDE && i < _grids.size(); ++i) {
    _equals.push_back(_gridRow->add(make<TypeItemController>("numbers", std::vector<std::string>{"="})));
  }
  _gridRow->setVisible(!_gridHidden);
}

// A side with fewer answers keeps its last one: in 3 x 4 and 3 x 8 the 3 stands once.
GridPart GridSentenceController::partFor(const grids::Side& side, int solution) const {
  const auto& answers = side.answers;
  // For the solution at index 1, a side with one answer takes index 0. A side without answers
  // becomes 0, with no cells.
  const std::string number =
      answers.empty() ? "0" : answers[std::min(static_cast<std::size_t>(solution), answers.size() - 1)];
  return {{number}, grids::cellsOf(number, _cellsPerUnit), isBlankOnGrid(side.position)};
}

void GridSentenceController::addNumbers() {
  const DisplayRow hidden{"numbers", {-1}};
  // The second row is made here even if there is just one sentence. Sentences after the second get
  // no row.
  const std::vector<Ref<Sprite>> rows = {_fillRow, _secondRow = _holder->add(make<Sprite>())};
  for (std::size_t i = 0; i < std::min(rows.size(), _definition.subtasks.size()); ++i) {
    const auto* display = displayOf("numbers", i);
    if (display == nullptr) display = &hidden;
    _sentences.push_back(buildSentenceRow(*rows[i], *display, _definition.subtasks[i]));
    centreRow(*rows[i]);
    // Transparent at first, so that moveRow() puts the row in its place at once instead of letting
    // it glide there.
    rows[i]->setAlpha(0);
    rows[i]->setVisible(i == 0 && !display->isHelp());
  }
  // The blanks on the grids go in front of the sentence: for each grid its rows, its columns, then
  // its total.
  for (const auto& grid : _grids) {
    for (const auto* const tiles : {&grid->heights(), &grid->widths(), &grid->totals()}) {
      std::copy_if(tiles->begin(), tiles->end(), std::back_inserter(_fillItems),
                   [](const auto& tile) { return tile->isFill(); });
    }
  }
  _fillItems.insert(_fillItems.end(), _sentences.front().begin(), _sentences.front().end());
}

bool GridSentenceController::hasOwnWidth(std::size_t grid) const {
  // Whether the grid needs its own line for the widths. Stacked, 2 x 5 and 3 x 5 share the line
  // above the first; 2 x 5 and 3 x 4 do not. Once joined, only the first grid has one.
  if (grid == 0 || _joined) return grid == 0;
  return _taskType == SIDE_BY_SIDE ||
         _grids[grid]->columnParts().front().cells != _grids[grid - 1]->columnParts().front().cells;
}

// All grids have cells of the same size.
void GridSentenceController::fitGrids() {
  constexpr double SMALLER = 0.85;  // where the numbers on the grid are the pupil's
  Rect free = room();
  // Room is kept for each sentence that has a row, even one not visible yet, so the grids need not
  // shrink when it appears.
  for (std::size_t i = 0; i < _sentences.size(); ++i) {
    if (displayOf("numbers", i) != nullptr) free.height -= _sentences[i].front()->height() + ROW_GAP;
  }
  double cell = naturalCell() * (_taskType == BLANKS_ON_GRID ? SMALLER : 1);
  std::vector<grids::Part> together;
  for (std::size_t i = 0; i < _grids.size(); ++i) {
    // Grids share the room in the direction in which they follow each other, so those parts are
    // collected for one common calculation. Across it each grid has the whole room to itself and
    // limits the cell on its own.
    const bool besides = _taskType == SIDE_BY_SIDE;
    const auto& along = besides ? _grids[i]->columnParts() : _grids[i]->rowParts();
    together.insert(together.end(), along.begin(), along.end());
    const auto& across = besides ? _grids[i]->rowParts() : _grids[i]->columnParts();
    cell = std::min(cell, grids::cellSide(across, (besides ? free.height : free.width) - BESIDE));
    (besides ? free.width : free.height) -= hasOwnWidth(i) ? BESIDE : GRID_GAP;
  }
  // Without grids side by side there are no signs, and nothing is taken off.
  for (const auto& sign : _equals) free.width -= sign->width() + 2 * GRID_GAP;
  cell = std::min(cell, grids::cellSide(together, _taskType == SIDE_BY_SIDE ? free.width : free.height));
  for (const auto& grid : _grids) grid->layOut(cell);
}

// From the middle of the row's x to both sides; the first cells at its y.
void GridSentenceController::placeGrids(double seconds) {
  if (_taskType == SIDE_BY_SIDE) return placeSideBySide();
  double widest = 0;
  for (const auto& grid : _grids) widest = std::max(widest, grid->view()->cells().width);
  double y = 0;
  for (std::size_t i = 0; i < _grids.size(); ++i) {
    // A grid with its own widths needs space above it for their line. Joined grids touch, so that
    // they look like one.
    if (i > 0 && !_joined) y += hasOwnWidth(i) ? BESIDE : GRID_GAP;
    _grids[i]->setX(-widest / 2);
    if (seconds > 0) {
      tween(*_grids[i], seconds).y(y).ease(Ease::SineIn);
    } else {
      _grids[i]->setY(y);
    }
    y += _grids[i]->view()->cells().height;
  }
  // The height at the end of the movement, noted at once, so placeRows() can follow without
  // waiting.
  _gridsHeight = y;
}

void GridSentenceController::placeSideBySide() {
  double x = 0;
  _gridsHeight = 0;
  for (const auto& grid : _grids) _gridsHeight = std::max(_gridsHeight, grid->view()->cells().height);
  for (std::size_t i = 0; i < _grids.size(); ++i) {
    const Rect cells = _grids[i]->view()->cells();
    _grids[i]->setPosition(x + BESIDE, (_gridsHeight - cells.height) / 2);
    x += BESIDE + cells.width;
    if (i >= _equals.size()) continue;
    // Between the cells of two grids lie the sign, a gap on both sides of it and the room for the
    // next grid's numbers; half of that room brings the sign to the middle.
    _equals[i]->setPosition(x + GRID_GAP + BESIDE / 2, (_gridsHeight - _equals[i]->height()) / 2);
    x += _equals[i]->width() + 2 * GRID_GAP;
  }
  // Everything was laid out from 0, so moving it back by half the total width centres it on the
  // row's x.
  for (const auto& child : _gridRow->children()) child->setX(child->x() - x / 2);
}

// What is shown stands in the order of the task, in the middle of the room.
void GridSentenceController::placeRows() {
  _gridRow->setX(room().centre().x);
  std::vector<std::pair<Sprite*, double>> shown;  // with their heights
  std::size_t sentence = 0;
  // Begins one gap below zero, because each row adds a gap: rows of 100 and 40 make 162, with a
  // single gap of 22.
  double height = -ROW_GAP;
  for (const auto& display : _displayArray) {
    Sprite* row = _gridRow.get();
    // Hidden sentences are counted as well, otherwise the second one would be taken for the first.
    if (display.kind != "grid") row = (sentence++ == 0 ? _fillRow : _secondRow).get();
    if (!row->visible()) continue;
    shown.emplace_back(row, row == _gridRow.get() ? BESIDE + _gridsHeight : row->height());
    height += shown.back().second + ROW_GAP;
  }
  // Rows too high for the room begin at its top and reach beyond its bottom.
  double y = room().y + std::max(0.0, (room().height - height) / 2);
  for (const auto& [row, itsHeight] : shown) {
    // The grid row's y is where its cells begin, below the room for its lines; a sentence is
    // placed by its middle.
    moveRow(*row, row == _gridRow.get() ? y + BESIDE : y + itsHeight / 2);
    y += itsHeight + ROW_GAP;
  }
}

void GridSentenceController::moveRow(Sprite& row, double y) {
  if (row.alpha() == 0) row.setY(y);
  tween(row, MOVE).alpha(1).y(roundHalfUp(y)).ease(Ease::SineIn);
}

// The grid tells no number that the pupil has still to find.
void GridSentenceController::showNumbersOfSentence() {
  if (_taskType == BLANKS_ON_GRID) return;
  // Items and tokens go by the same index, so the row must have one item for each token.
  const auto places = grids::placesIn(_definition.subtasks.front());
  for (std::size_t i = 0; i < places.size(); ++i) {
    const auto& item = _sentences.front()[i];
    for (const auto& number : numbersOfGrids(places[i])) number->setVisible(!item->isFill() || item->completeFill());
  }
}

std::vector<Ref<Sprite>> GridSentenceController::numbersOfGrids(const grids::Place& place) const {
  std::vector<Ref<Sprite>> numbers;
  for (std::size_t i = 0; i < _grids.size(); ++i) {
    // A grid of -1 stands for all of them, as for the total of a sum.
    if (place.grid >= 0 && static_cast<std::size_t>(place.grid) != i) continue;
    if (place.role == grids::Role::Rows) numbers.push_back(_grids[i]->heights().front());
    if (place.role == grids::Role::Columns) numbers.push_back(_grids[i]->widths().front());
    if (place.role == grids::Role::Total) numbers.push_back(_grids[i]->totals().front());
  }
  return numbers;
}

double GridSentenceController::showGrid() {
  // The flag is cleared as it is read, so a later call returns 0 and leaves the row alone.
  if (!std::exchange(_gridHidden, false)) return 0;
  _gridRow->setVisible(true);
  _gridRow->setAlpha(0);
  placeRows();
  return 0.5;
}

double GridSentenceController::showLines() {
  double seconds = 0;
  for (std::size_t i = 0; i < _grids.size(); ++i) {
    // Grids whose lines stand already give 0, so the longest wait counts.
    seconds = std::max(seconds, _grids[i]->showLines(hasOwnWidth(i)));
  }
  return seconds;
}

// Side by side, the hint can only reveal the grids. Otherwise it can also draw the lines, in the
// second step only for a division.
bool GridSentenceController::hintAvailable() {
  if (_taskType == BLANKS_ON_GRID) return false;
  if (_taskType == SIDE_BY_SIDE) return _gridHidden;
  const bool open = _currSubtask == 0 || grids::isDivision(_taskArray);
  return open && (_gridHidden || !_grids.front()->linesShown());
}

double GridSentenceController::giveTaskTypeHint() {
  // Comes first, since it may resize grids and hide their lines; these are then drawn to the new
  // lengths.
  showAnswerInGrid();
  const double seconds = showGrid();
  after(seconds, [this] { showLines(); });
  return seconds + 1;
}

// The first sentence stays as it was solved; the next one is about all grids together.
void GridSentenceController::setUpNextSolution() {
  if (_currSubtask + 1 >= static_cast<int>(_sentences.size())) return endTask();
  beginNextSubtask();
  // Replaces the whole list, so blanks of the first sentence and of the grids are no longer
  // filled.
  _fillItems = _sentences.back();
  _fillRow->setTakesPointer(false);
  _fillRow->setChildrenTakePointer(false);

  // Set before the grids move, as placeGrids() and hasOwnWidth() go by it.
  _joined = true;
  // Asked before the lines are hidden. They come back once the grids have moved, because they
  // would not fit the joined grids.
  const bool lines = _grids.front()->linesShown();
  for (const auto& grid : _grids) grid->hideLines();
  for (const auto& grid : _grids) grid->showTotals(false);
  placeGrids(MOVE);
  if (lines) after(MOVE, [this] { showLines(); });
  // Has to be visible before placeRows(), which passes over hidden rows.
  _secondRow->setVisible(true);
  placeRows();
  showSlider(true);
  enableButtons(true);
}

}  // namespace om
