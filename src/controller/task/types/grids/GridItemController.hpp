#pragma once

#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"
#include "controller/task/types/grids/GridNumbers.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/types/grids/GridView.hpp"

namespace om {

// A side of a grid, or one place-value part of it, with the number beside it.
struct GridPart {
  std::vector<std::string> answers;
  int cells = 1;
  bool isFill = false;
};

struct GridPlan {
  grids::CellStyle style = grids::CellStyle::Cells;
  std::vector<GridPart> rows;
  std::vector<GridPart> columns;
  std::vector<bool> totalFills = {};  // of the blocks, row by row; beyond the end: givens
  double totalScale = 0.75;
  bool exact = false;       // no part is widened for its number
  bool totalAbove = false;  // its cells are too few to carry it
};

// A grid with its numbers: how many rows and columns it has, on lines beside it, and how many cells, in its middle. Of
// an area model each block has a number. The cells begin at (0, 0); lines and numbers reach BESIDE to the left and up.
class GridItemController : public Sprite {
 public:
  static constexpr double BESIDE = 38;
  using Tiles = std::vector<Ref<TypeItemController>>;

  explicit GridItemController(const GridPlan& plan);

  // What its parts need, for grids::cellSide; then it is drawn with such cells.
  [[nodiscard]] const std::vector<grids::Part>& rowParts() const { return _rowParts; }
  [[nodiscard]] const std::vector<grids::Part>& columnParts() const { return _columnParts; }
  void layOut(double cell);
  // Of a grid with one block. Its numbers follow.
  void setSize(grids::Size size);
  void setSides(const GridPart& row, const GridPart& column);
  [[nodiscard]] grids::Size size() const;

  [[nodiscard]] const Ref<grids::GridView>& view() const { return _view; }
  [[nodiscard]] const Tiles& heights() const { return _heights; }
  [[nodiscard]] const Tiles& widths() const { return _widths; }
  [[nodiscard]] const Tiles& totals() const { return _totals; }

  double showLines(bool alsoWidths = true);  // the seconds until they are drawn; 0 when they stand there
  void hideLines();
  [[nodiscard]] bool linesShown() const { return _lines != nullptr; }
  void showTotals(bool show = true);

 protected:
  [[nodiscard]] double cell() const { return _cell; }

 private:
  Ref<TypeItemController> addNumber(const GridPart& part, double scale);
  void measure(const GridPlan& plan);
  void placeNumbers();
  void addLine(bool upright, const Rect& block, const TypeItemController& number);

  double _totalScale;
  bool _totalAbove;
  std::vector<grids::Part> _rowParts;
  std::vector<grids::Part> _columnParts;
  double _cell = 0;
  Ref<grids::GridView> _view;
  Ref<Sprite> _lines;
  Tiles _heights;
  Tiles _widths;
  Tiles _totals;
};

}  // namespace om
