#pragma once

#include <vector>

#include "platform/display/Sprite.hpp"

namespace om::grids {

// Cells with all lines, with those between rows only, or plain; Coloured: plain, each block in a colour of its own.
enum class CellStyle : char { Cells, Rows, Plain, Coloured };

// So many rows or columns that are alike; several bands make the blocks of an area model.
struct Band {
  int cells = 1;
  double length = 0;  // of all together
  friend bool operator==(const Band&, const Band&) = default;
};

[[nodiscard]] Colour blockColour(std::size_t block);

// The cells of a grid, from (0, 0) to the right and down. It is one drawing, however many they are.
class GridView : public Sprite {
 public:
  explicit GridView(CellStyle style) : _style(style) {}

  void update(const std::vector<Band>& rows, const std::vector<Band>& columns);  // the same ones draw nothing anew
  [[nodiscard]] const std::vector<Band>& rows() const { return _rows; }
  [[nodiscard]] const std::vector<Band>& columns() const { return _columns; }
  [[nodiscard]] Rect cells() const;  // all of them
  [[nodiscard]] Rect block(std::size_t row, std::size_t column) const;
  // From one cell on, so many rows and columns. In the first block.
  [[nodiscard]] Rect part(int row, int column, int rows, int columns) const;

  void light(const Rect& part, double seconds);
  // 1, 2, 3 and so on down the first column or along the first row, for a grid of another size perhaps. Only where all
  // lines are shown.
  void numberRows(int count);
  void numberColumns(int count);
  void hideNumbers();

 private:
  void draw();
  void drawLines(const Rect& block, const Band& row, const Band& column);
  void addNumber(int number, Point middle);
  [[nodiscard]] double cellWidth() const;
  [[nodiscard]] double cellHeight() const;

  CellStyle _style;
  std::vector<Band> _rows;
  std::vector<Band> _columns;
  Ref<Sprite> _numbers;
};

}  // namespace om::grids
