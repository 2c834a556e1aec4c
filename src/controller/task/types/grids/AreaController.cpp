/*
 * Puts an area model and, where the task displays it, the written calculation on the screen. The
 * constructor splits the factors, or divisor and quotient, into place parts; planGrid() and
 * planWritten() lay out these parts and turn blank positions into items to fill. build() then adds
 * both, orders their blanks and places them. Product and division share this path, with the
 * numbers of the sentence in different roles.
 */
#include "controller/task/types/grids/AreaController.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

// The area model and the calculation on the screen.
namespace om {

namespace {

// Of the sentence with its result at the end.
constexpr std::size_t FIRST = 0;
// Numbers stand at even positions, with a sign between them: 98 ÷ 4 = 24 r 2 has its remainder at
// 6.
constexpr std::size_t SECOND = 2;
constexpr std::size_t RESULT = 4;
constexpr std::size_t REMAINDER = 6;

constexpr double SPACE = 400;  // of the area model, each way
constexpr double ALONE = 800;  // its width with nothing beside it
constexpr double REMAINDER_ROOM = 90;
constexpr double GAP = 20;
constexpr double WRITTEN_X = 552;

bool hasBlanks(const GridPlan& plan) {
  const auto isBlank = [](const GridPart& part) { return part.isFill; };
  return std::any_of(plan.rows.begin(), plan.rows.end(), isBlank) ||
         std::any_of(plan.columns.begin(), plan.columns.end(), isBlank) ||
         std::find(plan.totalFills.begin(), plan.totalFills.end(), true) != plan.totalFills.end();
}

}  // namespace

AreaController::AreaController(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer,
                               TaskMaster& taskMaster)
    : GridController(definition, taskView, std::move(dragsLayer), taskMaster) {
  // Done here because asksForNumbers() and the planning need _rows and _columns, and may be called
  // before build().
  readSentence();
}

std::string AreaController::flaw() const {
  const bool hasBrackets = std::any_of(_taskArray.begin(), _taskArray.end(),
                                       [](const Token& token) { return StringUtil::isBracket(token.first()); });
  return hasBrackets ? "has brackets, which can't be written in columns" : GridController::flaw();
}

bool AreaController::asksForNumbers() const {
  const auto* const grid = displayOf("grid");
  const auto* const numbers = displayOf("numbers");
  // Blanks in a display that is merely help don't count, so both displays are tested for that.
  if (grid != nullptr && !grid->isHelp() && hasBlanks(planGrid(grid->fills))) return true;
  if (numbers == nullptr || numbers->isHelp()) return false;
  const WrittenPlan plan = planWritten(numbers->fills);
  return plan.first.isFill || plan.second.isFill || plan.result.isFill || plan.rest.isFill ||
         std::any_of(plan.partials.begin(), plan.partials.end(), [](const auto& part) { return part.product.isFill; });
}

void AreaController::readSentence() {
  _sentence = grids::resultLast(_taskArray);
  // From here on the positions up to RESULT exist and hold a value, which the planning relies on
  // when it indexes them directly.
  _sentence.resize(std::max(_sentence.size(), RESULT + 1));
  for (Token& token : _sentence) {
    if (token.values().empty()) token = Token("0");
  }
  const auto partsOf = [this](std::size_t position) {
    auto parts = grids::placeParts(_sentence[position].first());
    // Keeps _rows and _columns from being empty; orderBlanks() divides by the number of columns.
    if (parts.empty()) parts = {"0"};
    return parts;
  };
  // The quotient belongs to the result's side, the dividend to the grid as a whole.
  _rows = partsOf(divides() ? SECOND : FIRST);
  _columns = partsOf(divides() ? RESULT : SECOND);
  if (divides() && _sentence.size() > REMAINDER) _remainder = _sentence[REMAINDER].first();
}

// Partial products are not in the sentence itself, so the products of the place parts of any two
// tokens are added: 23 x 14 brings 200, 80, 30 and 12.
std::vector<std::string> AreaController::spokenNumbers() const {
  auto numbers = GridController::spokenNumbers();
  numbers.emplace_back("0");
  for (std::size_t i = 0; i < _taskArray.size(); ++i) {
    for (const auto& a : grids::placeParts(_taskArray[i].first())) {
      for (std::size_t k = i + 1; k < _taskArray.size(); ++k) {
        for (const auto& b : grids::placeParts(_taskArray[k].first())) numbers.push_back(grids::product(a, b));
      }
    }
  }
  return numbers;
}

// The order matters: orderBlanks() needs the items of both, and placeGrid() gives the grid less
// width when there is a written calculation.
void AreaController::build() {
  addGrid();
  if (const auto* const row = displayOf("numbers"); row != nullptr && !row->isHelp()) addWritten();
  orderBlanks();
  placeGrid();
  if (_written) placeWritten();
}

void AreaController::addGrid() {
  const auto* const display = displayOf("grid");
  // A grid that is help or not displayed is still built, without blanks, so that the check and the
  // hints can bring it in.
  _gridHidden = display == nullptr || display->isHelp();
  const GridPlan plan = planGrid(_gridHidden ? std::vector<int>{} : display->fills);
  _gridAsks = hasBlanks(plan);
  _gridRow = _holder->addAt(make<Sprite>(), 0);
  _grid = _gridRow->add(make<GridItemController>(plan));
  // A remainder of 0 gets no grid, which is why _remainderGrid is tested before use.
  if (toNumber(_remainder) > 0) addRemainder();
}

int AreaController::cellsPerUnit() const {
  // Rows and columns share one scale, so a cell stands for the same amount both ways.
  std::vector<std::string> all = _rows;
  all.insert(all.end(), _columns.begin(), _columns.end());
  return grids::cellsPerUnit(all);
}

// The split sentence is 20 x 10 + 20 x 4 + 3 x 10 + 3 x 4 = 322.
GridPlan AreaController::planGrid(const std::vector<int>& blanks) const {
  constexpr std::size_t TERM = 4;  // two parts and two signs
  const std::size_t blocks = _rows.size() * _columns.size();
  const int perUnit = cellsPerUnit();
  GridPlan plan;
  plan.style = divides() ? cellStyle() : grids::CellStyle::Coloured;
  plan.totalScale = 0.4;
  for (const auto& row : _rows) plan.rows.push_back({{row}, grids::cellsOf(row, perUnit)});
  for (const auto& column : _columns) plan.columns.push_back({{column}, grids::cellsOf(column, perUnit)});
  for (std::size_t block = 0; block < blocks; ++block) {
    // A block has its row part at 4 * block and its column part two further on.
    const bool row = GeneralUtil::contains(blanks, TERM * block);
    const bool column = GeneralUtil::contains(blanks, TERM * block + 2);
    // A division asks for one kind of number in all blocks.
    for (std::size_t i = 0; i < _rows.size(); ++i) {
      // A row recurs in as many blocks as there are columns, but just its first block counts: in a
      // grid of two by two the second row is blank through position 8, not 12.
      if (row && (divides() || i * _columns.size() == block)) plan.rows[i].isFill = true;
    }
    for (std::size_t i = 0; i < _columns.size(); ++i) {
      if (column && (divides() || i == block)) plan.columns[i].isFill = true;
    }
    // The totals come after the terms. With four blocks their blanks are at 16 to 19 for a
    // product, while a division has the one position 16 for them all.
    plan.totalFills.push_back(GeneralUtil::contains(blanks, TERM * blocks + (divides() ? 0 : block)));
  }
  return plan;
}

void AreaController::addRemainder() {
  const int perUnit = cellsPerUnit();
  GridPlan plan;
  plan.style = cellStyle();
  plan.totalScale = 0.4;
  plan.rows = {{{_remainder}, grids::cellsOf(_remainder, perUnit)}};
  // One unit wide, so the area is the remainder itself.
  plan.columns = {{{"1"}, perUnit}};
  plan.exact = plan.totalAbove = true;
  _remainderGrid = _gridRow->add(make<GridItemController>(plan));
}

// Blanks count along the written-out sentence. 23 x 14 = 200 + 80 + 30 + 12 = 322 has its partial
// products at 4, 6, 8 and 10 and its result at 12; 98 ÷ 4 = 24 r 2 has them at 5 and 6 and the
// rest at 7.
WrittenPlan AreaController::planWritten(const std::vector<int>& blanks) const {
  const auto number = [&](std::size_t position) {
    return WrittenPlan::Number{_sentence[position].values(), GeneralUtil::contains(blanks, position)};
  };
  WrittenPlan plan;
  plan.first = number(divides() ? SECOND : FIRST);
  plan.second = number(divides() ? RESULT : SECOND);
  plan.result = number(divides() ? FIRST : RESULT);
  std::size_t position = RESULT + (divides() ? 1 : 0);
  // A product of a single block has no partial products, and its result stays at position 4. A
  // division lists them even then.
  if (divides() || _rows.size() * _columns.size() > 1) {
    for (const auto& row : _rows) {
      for (const auto& column : _columns) {
        std::string from = divides() ? column : row;
        from.append(" × ").append(divides() ? row : column);
        plan.partials.push_back({{{grids::product(row, column)}, GeneralUtil::contains(blanks, position)}, from});
        position += divides() ? 1 : 2;  // a plus or the equals sign follows
      }
    }
  }
  if (!divides()) {
    // Replaces the value set above, since the place of the result is known once the partial
    // products are counted.
    plan.result.isFill = GeneralUtil::contains(blanks, position);
  } else if (!_remainder.empty()) {
    plan.rest = {_sentence[REMAINDER].values(), GeneralUtil::contains(blanks, position)};
    plan.namesRest = true;
  }
  for (const auto& token : _sentence) {
    // The longest decimal part among the numbers and partial products sets the places for the
    // whole calculation.
    plan.decimalPlaces = std::max(plan.decimalPlaces, StringUtil::decimalPlaces(token.first()));
  }
  for (const auto& partial : plan.partials) {
    plan.decimalPlaces = std::max(plan.decimalPlaces, StringUtil::decimalPlaces(partial.product.answers.front()));
  }
  return plan;
}

void AreaController::addWritten() {
  _written = _fillRow->add(make<WrittenCalculation>());
  const WrittenPlan plan = planWritten(displayOf("numbers")->fills);
  if (divides()) {
    _written->addDivision(plan);
  } else {
    _written->addProduct(plan);
  }
}

// In the order in which hints fill them.
void AreaController::orderBlanks() {
  const auto& heights = _grid->heights();
  const auto& widths = _grid->widths();
  const auto& totals = _grid->totals();
  const auto append = [this](const Items& items) { _fillItems.insert(_fillItems.end(), items.begin(), items.end()); };
  if (divides()) {
    _helped = {heights, widths};
    // The written divisor goes between the grid's divisor and the parts of the quotient.
    if (_written) _helped.insert(_helped.begin() + 1, Items{_written->first()});
    for (const auto& group : _helped) append(group);
    if (_written) append(_written->partials());
    if (_written) append({_written->rest()});
    append(totals);
    if (_written) append({_written->result(), _written->second()});
    if (_written && _written->namedRest()) append({_written->namedRest()});
    return;
  }
  // A block's sides come before its total, and a side is listed when first met. Two by two gives
  // row 0, column 0, total 0, column 1, total 1, row 1, total 2, total 3.
  for (std::size_t block = 0; block < totals.size(); ++block) {
    const std::size_t row = block / widths.size();
    const std::size_t column = block % widths.size();
    if (column == 0) _helped.push_back({heights[row]});
    if (row == 0) _helped.push_back({widths[column]});
    _helped.push_back({totals[block]});
  }
  for (const auto& group : _helped) append(group);
  if (!_written) return;
  append({_written->first(), _written->second()});
  append(_written->partials());
  append({_written->result()});
}

void AreaController::placeGrid() {
  // Blocks without lines are three quarters as large: they leave more of the background.
  const double share = divides() ? 1 : 0.75;
  const double width = (_written ? SPACE : ALONE) - (_remainderGrid ? REMAINDER_ROOM : 0);
  const double height = std::min(SPACE, room().height - GridItemController::BESIDE);
  // The smaller of the two sizes, so that the grid fits both ways.
  const double cell = std::min(grids::cellSide(_grid->columnParts(), width * share),
                               grids::cellSide(_grid->rowParts(), height * share));
  _grid->layOut(cell);
  _grid->showLines();
  _grid->showTotals();
  Rect cells = _grid->view()->cells();
  if (_remainderGrid) {
    constexpr double SMALLEST = 8;  // to be seen
    // The remainder's cells may be larger than those of the main grid, which can shrink below what
    // is visible.
    _remainderGrid->layOut(std::max(cell, SMALLEST));
    _remainderGrid->showTotals();
    _remainderGrid->setX(cells.width + GAP);
    // The remainder counts towards the width, so the two are centred as one.
    cells.width += GAP + _remainderGrid->view()->cells().width;
  }
  constexpr double BESIDE = GridItemController::BESIDE;
  // Beside a calculation the centre is halfway between room().x / 2 and WRITTEN_X: with room().x
  // at 100 that is 50 + 251 = 301.
  const double centre = _written ? room().x / 2 + (WRITTEN_X - room().x / 2) / 2 : room().centre().x;
  _gridRow->setPosition(roundHalfUp(centre - (cells.width - BESIDE) / 2),
                        roundHalfUp(room().centre().y - (cells.height - BESIDE) / 2));
  _gridRow->setAlpha(0);
  // A hidden grid is laid out all the same; showGrid() then has only to make it visible and fade
  // it in.
  _gridRow->setVisible(!_gridHidden);
  tween(*_gridRow, MOVE).alpha(1);
}

void AreaController::placeWritten() {
  const Rect size = _written->bounds();
  // The 1.0 keeps a small calculation from being enlarged; one 800 high in a room of 600 shrinks
  // to 0.75.
  const double scale = std::min({1.0, (room().right() - WRITTEN_X) / size.width, room().height / size.height});
  _fillRow->setScale(scale);
  // The bounds were measured before scaling, so their centre is scaled as well.
  _fillRow->setPosition(WRITTEN_X, roundHalfUp(room().centre().y - size.centre().y * scale));
  _fillRow->setAlpha(0);
  tween(*_fillRow, MOVE).alpha(1);
}

}  // namespace om
