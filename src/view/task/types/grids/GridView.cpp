/*
 * Draws a grid or an area model as blocks, one for each pair of a row band and a column band.
 * update() stores the bands and has draw() paint them anew into the sprite's own graphics, in the
 * way the cell style asks. Lights and numbers are separate child sprites, so a redraw neither
 * removes nor moves them. Their places come from block() and part(), which work from the same
 * bands.
 */
#include "view/task/types/grids/GridView.hpp"

#include <algorithm>
#include <array>

#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"
#include "view/task/Pulse.hpp"

namespace om::grids {

namespace {

constexpr double TRANSLUCENT = 0.4;
constexpr double COLOURED = 0.8;
constexpr Colour LIT = 0xFFCC33;

// The length of the first `count` bands is also where the band with that index begins. A count
// beyond the end gives the whole length.
double lengthOf(const std::vector<Band>& bands, std::size_t count) {
  double length = 0;
  for (std::size_t i = 0; i < std::min(count, bands.size()); ++i) length += bands[i].length;
  return length;
}

// Only the first band sets the cell size, which is why part() and the numbers fit the first block.
// Without bands or cells the size is 0 instead of a division by zero.
double cellOf(const std::vector<Band>& bands) {
  return bands.empty() || bands.front().cells == 0 ? 0 : bands.front().length / bands.front().cells;
}

// Where cells are too small to be told apart, only every tenth line is drawn, or every hundredth.
int cellsBetweenLines(const Band& band) {
  // For 200 cells in a length of 300, lines would be 1.5 apart; the step becomes 10 and they are
  // 15 apart. For 5 cells in a length of 10 the step also becomes 10, which is past the last cell,
  // so no inner line is drawn.
  constexpr double NARROWEST = 4;
  int cells = 1;
  while (band.cells > cells && band.length / band.cells * cells < NARROWEST) cells *= 10;
  return cells;
}

}  // namespace

Colour blockColour(std::size_t block) {
  constexpr Colour PALE_ONES = 0xC9E2F8;
  constexpr std::array<Colour, 8> COLOURS = {
      PALE_ONES,         tones::TENTHS.face, tones::HUNDREDTHS.face, tones::THOUSANDTHS.face,
      tones::TENS.light, tones::ONES.light,  tones::THOUSANDS.light, tones::HUNDREDS.light};
  // The colours start again with the ninth block.
  return COLOURS.at(block % COLOURS.size());
}

double GridView::cellWidth() const { return cellOf(_columns); }
double GridView::cellHeight() const { return cellOf(_rows); }

void GridView::update(const std::vector<Band>& rows, const std::vector<Band>& columns) {
  if (rows == _rows && columns == _columns) return;
  _rows = rows;
  _columns = columns;
  draw();
}

Rect GridView::cells() const { return {0, 0, lengthOf(_columns, _columns.size()), lengthOf(_rows, _rows.size())}; }

Rect GridView::block(std::size_t row, std::size_t column) const {
  return {lengthOf(_columns, column), lengthOf(_rows, row), _columns.at(column).length, _rows.at(row).length};
}

Rect GridView::part(int row, int column, int rows, int columns) const {
  return {column * cellWidth(), row * cellHeight(), columns * cellWidth(), rows * cellHeight()};
}

void GridView::draw() {
  graphics().clear();
  std::size_t number = 0;
  for (std::size_t row = 0; row < _rows.size(); ++row) {
    for (std::size_t column = 0; column < _columns.size(); ++column) {
      const Rect area = block(row, column);
      // The number goes up before blocks without cells are skipped, so an empty band does not
      // shift the colours of the blocks after it.
      const Colour colour = _style == CellStyle::Coloured ? blockColour(number++) : tones::WHITE;
      if (_rows[row].cells == 0 || _columns[column].cells == 0) continue;
      if (_style == CellStyle::Plain || _style == CellStyle::Coloured) {
        // The gap tells the blocks apart.
        const double alpha = _style == CellStyle::Coloured ? COLOURED : TRANSLUCENT;
        graphics().rect({area.x, area.y, area.width - 1, area.height - 1}, fill(colour, alpha));
      } else {
        drawLines(area, _rows[row], _columns[column]);
      }
    }
  }
}

void GridView::drawLines(const Rect& block, const Band& row, const Band& column) {
  constexpr double THIN = 2;
  Path lines;
  for (int i = cellsBetweenLines(row); i < row.cells; i += cellsBetweenLines(row)) {
    const double y = block.y + i * row.length / row.cells;
    lines.moveTo(block.x, y).lineTo(block.right(), y);
  }
  // The style is tested in the loop condition, so with CellStyle::Rows this loop ends before its
  // first line.
  for (int i = cellsBetweenLines(column); _style == CellStyle::Cells && i < column.cells;
       i += cellsBetweenLines(column)) {
    const double x = block.x + i * column.length / column.cells;
    lines.moveTo(x, block.y).lineTo(x, block.bottom());
  }
  Style thin = line(THIN, tones::ONES.face);
  thin.outline->roundEnds = false;
  graphics().rect(block, fill(tones::PALE)).path(lines, thin);
  // The frame comes last, over the ends of the inner lines, and is drawn in by half its thickness
  // to stay within the block.
  graphics().rect(block.grown(-1), line(THIN, tones::ONES.edge));
}

void GridView::light(const Rect& part, double seconds) {
  const auto lit = add(make<Sprite>());
  lit->graphics().rect(part, fill(LIT, 0.5));
  lit->setTakesPointer(false);
  lit->setFilter(SPOKEN_GLOW);
  // The callback holds its own reference to this light, so several may be lit at once and each
  // goes after its own time.
  after(seconds, [lit] { lit->leave(); });
}

void GridView::addNumber(int number, Point middle) {
  if (_style != CellStyle::Cells) return;
  if (!_numbers) _numbers = add(make<Sprite>());
  const auto circle = _numbers->add(make<Picture>("checkingCircleEmpty"));
  // A circle 30 wide and high is halved in cells of 15 by 20; in large cells it keeps its size.
  // Scaling comes before placing, because the centring reads the width and height.
  circle->setScale(std::min({1.0, cellWidth() / circle->width(), cellHeight() / circle->height()}));
  circle->setPosition(middle.x - circle->width() / 2, middle.y - circle->height() / 2);
  const auto text = _numbers->add(make<TextField>(std::to_string(number), TextFieldStyle{.size = 14}));
  text->setScale(circle->scaleX());
  text->setPosition(middle.x - text->width() / 2, middle.y - text->height() / 2);
}

void GridView::numberRows(int count) {
  hideNumbers();
  // part() does not check its indices against the bands, so a count larger than the grid simply
  // goes on past its edge at the same distances.
  for (int i = 0; i < count; ++i) addNumber(i + 1, part(i, 0, 1, 1).centre());
}

void GridView::numberColumns(int count) {
  hideNumbers();
  for (int i = 0; i < count; ++i) addNumber(i + 1, part(0, i, 1, 1).centre());
}

void GridView::hideNumbers() {
  if (_numbers) _numbers->leave();
  // Without the reference, addNumber() makes a new container for the next numbers instead of
  // adding to the one that leaves.
  _numbers = nullptr;
}

}  // namespace om::grids
