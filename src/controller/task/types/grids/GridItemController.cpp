/*
 * Puts a grid together from a view of its cells and number tiles for its rows, columns and blocks.
 * The constructor makes the tiles and measures how much room each part needs, but draws no cells.
 * The owner works out a cell side from rowParts() and columnParts() and passes it to layOut(),
 * which draws the bands and moves the numbers onto them. Lines take their lengths from the blocks
 * as they are at that moment, so showLines() belongs after layOut().
 */
#include "controller/task/types/grids/GridItemController.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/TileParts.hpp"
#include "view/task/types/grids/DimensionLine.hpp"

namespace om {

using grids::DimensionLine;
using grids::GridView;

namespace {

constexpr double SIDE_SCALE = 0.4;  // of the numbers beside the grid
constexpr double ROOM = 7;          // around a number
constexpr double LINE = 23;         // from the cells to the middle of a line

// The widest of the accepted answers at full scale, and at least one tile. A view is made for each
// just to measure it.
double widthOf(const std::vector<std::string>& answers) {
  double width = TILE_SIZE;
  for (const auto& answer : answers) width = std::max(width, make<NumberView>(answer)->width());
  return width;
}

// Multiplies the first answers only: 3 and 4 give 12. A side without answers gives 0.
std::vector<std::string> totalAnswers(const GridPart& row, const GridPart& column) {
  if (row.answers.empty() || column.answers.empty()) return {"0"};
  return {grids::product(row.answers.front(), column.answers.front())};
}

// Positions are top left corners, so half the scaled size is taken off. The scale has to be set
// before this.
void centreOn(TypeItemController& number, Point middle) {
  number.setPosition(middle.x - number.width() * number.scaleX() / 2, middle.y - number.height() * number.scaleY() / 2);
}

}  // namespace

GridItemController::GridItemController(const GridPlan& plan)
    : _totalScale(plan.totalScale), _totalAbove(plan.totalAbove), _view(add(make<GridView>(plan.style))) {
  for (const auto& row : plan.rows) _heights.push_back(addNumber(row, SIDE_SCALE));
  for (const auto& column : plan.columns) _widths.push_back(addNumber(column, SIDE_SCALE));
  for (const auto& row : plan.rows) {
    for (const auto& column : plan.columns) {
      // The size of _totals is the index of the tile about to be added, row by row: with 3
      // columns, the block in row 1 and column 2 is number 5.
      const bool isFill = _totals.size() < plan.totalFills.size() && plan.totalFills[_totals.size()];
      _totals.push_back(addNumber({totalAnswers(row, column), 0, isFill}, _totalScale));
    }
  }
  measure(plan);
  hideLines();
  showTotals(false);
}

Ref<TypeItemController> GridItemController::addNumber(const GridPart& part, double scale) {
  ItemOptions options;
  options.isFill = part.isFill;
  options.highContrastFillGlow = true;
  auto number = add(make<TypeItemController>("numbers", part.answers, options));
  number->setScale(scale);
  return number;
}

// A part with more places after it is always the larger one.
void GridItemController::measure(const GridPlan& plan) {
  // Counts down from the first row to the last: of three rows, the first gets three times the
  // least height of the last. That keeps the larger place value visibly larger.
  auto places = static_cast<double>(plan.rows.size());
  for (const auto& row : plan.rows) {
    _rowParts.push_back({row.cells, plan.exact ? 0 : places-- * (TILE_SIZE * SIDE_SCALE + ROOM)});
  }
  places = static_cast<double>(plan.columns.size());
  for (const auto& column : plan.columns) {
    // A column has to hold its own number and also the product in each of its blocks, whichever is
    // widest.
    double least = places-- * (widthOf(column.answers) * SIDE_SCALE + ROOM);
    for (const auto& row : plan.rows) least = std::max(least, widthOf(totalAnswers(row, column)) * SIDE_SCALE + ROOM);
    _columnParts.push_back({column.cells, plan.exact ? 0 : least});
  }
  // From right to left, no column may need less than the one after it: 40, 55, 30 becomes 55, 55,
  // 30.
  for (std::size_t i = _columnParts.size(); i-- > 1;) {
    _columnParts[i - 1].least = std::max(_columnParts[i - 1].least, _columnParts[i].least);
  }
}

// The cell side is kept, so that setSides() can draw the grid again without being told it.
void GridItemController::layOut(double cell) {
  _cell = cell;
  const auto bandsOf = [cell](const std::vector<grids::Part>& parts) {
    std::vector<grids::Band> bands;
    bands.reserve(parts.size());
    for (const auto& part : parts) bands.push_back({part.cells, grids::lengthOf(part, cell)});
    return bands;
  };
  _view->update(bandsOf(_rowParts), bandsOf(_columnParts));
  placeNumbers();
}

void GridItemController::setSize(grids::Size size) {
  if (size == this->size()) return;
  setSides({{numberText(size.rows)}, size.rows}, {{numberText(size.columns)}, size.columns});
}

// Touches the first row, column and total only. The least lengths stay as first measured, and so
// do lines already drawn; hide those before calling.
void GridItemController::setSides(const GridPart& row, const GridPart& column) {
  _rowParts.front().cells = row.cells;
  _columnParts.front().cells = column.cells;
  _heights.front()->setValues(row.answers);
  _widths.front()->setValues(column.answers);
  _totals.front()->setValues(totalAnswers(row, column));
  layOut(_cell);
}

grids::Size GridItemController::size() const { return {_rowParts.front().cells, _columnParts.front().cells}; }

void GridItemController::placeNumbers() {
  for (std::size_t row = 0; row < _heights.size(); ++row) {
    // A wide number moves further left than the line: at 50 units its middle is at -32, so its
    // right edge stays 7 from the cells.
    const double width = _heights[row]->width() * SIDE_SCALE;
    centreOn(*_heights[row], {-std::max(LINE, width / 2 + ROOM), _view->block(row, 0).centre().y});
    for (std::size_t column = 0; column < _widths.size(); ++column) {
      const Rect block = _view->block(row, column);
      centreOn(*_widths[column], {block.centre().x, -LINE});
      auto& total = *_totals[row * _widths.size() + column];
      if (_totalAbove) {
        centreOn(total, {block.centre().x, -LINE});
        continue;
      }
      // The largest scale that leaves ROOM free, but never under SIDE_SCALE, even in a tiny block.
      // totalScale must not be below SIDE_SCALE, as clamp needs its limits in order.
      const double fits = std::min((block.width - ROOM) / total.width(), (block.height - ROOM) / total.height());
      total.setScale(std::clamp(fits, SIDE_SCALE, _totalScale));
      centreOn(total, block.centre());
    }
  }
}

// Once lines stand, a second call changes nothing, even if it now asks for the widths too;
// hideLines() has to come first. The seconds returned leave out the 0.2 in which the numbers fade
// in.
double GridItemController::showLines(bool alsoWidths) {
  if (_lines) return 0;
  _lines = addAt(make<Sprite>(), 1);
  for (std::size_t row = 0; row < _heights.size(); ++row) addLine(true, _view->block(row, 0), *_heights[row]);
  for (std::size_t column = 0; alsoWidths && column < _widths.size(); ++column) {
    addLine(false, _view->block(0, column), *_widths[column]);
  }
  double seconds = 0;
  // The cast holds because addLine() puts nothing but dimension lines in here.
  for (const auto& line : _lines->children()) seconds = std::static_pointer_cast<DimensionLine>(line)->grow();
  for (const auto* const tiles : {&_heights, &_widths}) {
    for (const auto& number : *tiles) {
      if (tiles == &_widths && !alsoWidths) continue;
      tween(*number, 0.2).alpha(1).delay(seconds);
    }
  }
  return seconds;
}

void GridItemController::addLine(bool upright, const Rect& block, const TypeItemController& number) {
  const double gap = (upright ? number.height() : number.width()) * SIDE_SCALE;
  const auto line = _lines->add(make<DimensionLine>(upright, upright ? block.height : block.width, gap));
  line->setPosition(upright ? Point{-LINE, block.y} : Point{block.x, -LINE});
}

void GridItemController::hideLines() {
  if (_lines) _lines->leave();
  _lines = nullptr;
  for (const auto* const tiles : {&_heights, &_widths}) {
    for (const auto& number : *tiles) {
      // A fade-in from showLines() may still be waiting; unless stopped, it would bring the number
      // back.
      number->stopTweens();
      number->setAlpha(0);
    }
  }
}

void GridItemController::showTotals(bool show) {
  for (const auto& total : _totals) total->setAlpha(show ? 1 : 0);
}

}  // namespace om
