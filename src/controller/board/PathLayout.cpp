/*
 * Computes the course of the path: ten rows that lead to and fro, joined by turns, with a flag
 * behind the last. The constructor derives the measures from the size of a tile, and nothing
 * changes them afterwards. milestones spreads the blocks over the rows; the place chosen for the
 * piece then goes into tiles and way, which use isBefore to tell what lies behind it.
 */
#include "controller/board/PathLayout.hpp"

#include "platform/Numbers.hpp"

namespace om {
namespace {

constexpr int WIDTH = 1024;
constexpr int ROWS = 10;
constexpr double FRONT = 2320;
constexpr double ROW_DISTANCE = 1.67;  // heights of a tile

bool leadsRight(int row) { return row % 2 == 0; }

bool isBefore(const PathPlace& place, const PathPlace& other) {
  // The direction of the row decides: in an even row the smaller x comes first, in an odd one the
  // greater. The height is not compared, and a place is not before itself.
  if (place.row != other.row) return place.row < other.row;
  return leadsRight(place.row) ? place.at.x < other.at.x : place.at.x > other.at.x;
}

}  // namespace

// Whole numbers are meant here, and divisions drop the rest: a tile 100 wide gives (1024 - 400) /
// 100 = 6 columns and a start of 212 * 5 / 4 = 265. _columns has to be declared before _start and
// _rowWidth, which are computed from it.
PathLayout::PathLayout(int tileWidth, int tileHeight)
    : _width(tileWidth),
      _height(tileHeight),
      _columns((WIDTH - 4 * tileWidth) / tileWidth),
      _start((WIDTH - _columns * tileWidth) / 2 * 5 / 4),
      _rowWidth(toInt((_columns + 0.7) * tileWidth)) {}

double PathLayout::y(int row) const { return FRONT - row * ROW_DISTANCE * _height; }
// With tiles 100 wide, 6 columns and a start of 265, even rows end at 665 and odd ones at 365.
int PathLayout::turn(int row) const { return _start + _width * (leadsRight(row) ? _columns - 2 : 1); }
// Its row is one beyond the last, so with the piece at the flag isBefore holds for the tiles of
// all rows and they appear as visited.
PathPlace PathLayout::flag() const { return {{turn(ROWS - 1) + _width / 2.0, y(ROWS)}, ROWS}; }

// What does not go into ten equal rows makes a row longer by one now and then, and the last takes the rest.
std::vector<PathPlace> PathLayout::milestones(std::size_t count) const {
  const int all = static_cast<int>(count);
  const int perRow = all / ROWS;
  const int rest = all % ROWS;
  int saved = rest;  // tenths of a milestone
  // Half a step before the start, so that the first milestone of a row of usual length stands half
  // a step after it.
  double x = _start - _rowWidth / (perRow + 1.0) / 2;
  std::vector<PathPlace> places;
  for (int row = 0; row < ROWS; ++row) {
    saved += rest;
    int here = perRow;
    if (row == ROWS - 1) {
      // The last row takes what is left, so the total is right however the rows before were
      // filled. 23 milestones give 2, 2, 3, 2, 2, 2, 3, 2, 2 and 3.
      here = all - static_cast<int>(places.size());
    } else if (saved >= ROWS) {
      ++here;
      saved = ROWS - saved;
    }
    const double step = _rowWidth / (here + 1.0) * (leadsRight(row) ? 1 : -1);
    for (int i = 0; i < here; ++i) places.push_back({{x += step, y(row)}, row});
    // One step more than there are milestones, so each row covers _rowWidth whatever it holds. x
    // is then at the far end, from where the next row comes back.
    x += step;
  }
  return places;
}

std::vector<PathTile> PathLayout::tiles(const PathPlace& piece) const {
  std::vector<PathTile> tiles;
  const auto add = [&](const std::string& shape, double x, int row, double height) {
    // The height may be 0 here, as isBefore looks only at x and the row.
    const bool visited = isBefore({{x, 0}, row}, piece);
    tiles.push_back({(visited ? "visited" : "unvisited") + shape, {x, height}});
  };
  add("Straight", turn(1), 0, y(0));
  for (int row = 0; row < ROWS; ++row) {
    const int end = turn(row);
    for (int i = 1; i <= _columns - 4; ++i) add("Straight", turn(1) + i * _width, row, y(row));
    const std::string side = leadsRight(row) ? "Right" : "Left";
    add(side + "Down", end, row, y(row));
    // Drawn at the height of the next row but counted to this one, so both halves of a turn become
    // visited together.
    if (row < ROWS - 1) add(side + "Up", end, row, y(row + 1));
  }
  tiles.push_back({"unvisitedStraightUp", {static_cast<double>(turn(ROWS - 1)), y(ROWS)}});
  tiles.push_back({"endFlag", flag().at});
  return tiles;
}

Point PathLayout::standing(Point at) const {
  const int lift = _height / 2;
  return {cut(at.x), cut(at.y) - lift};
}

std::vector<Point> PathLayout::way(const PathPlace& piece, const std::optional<PathPlace>& from) const {
  std::vector<Point> points;
  const auto pass = [&](double x, int row, double height) {
    // Turns that the piece had already passed are left out, so that it does not go back to them.
    if (!from || !isBefore({{x, 0}, row}, *from)) points.push_back(standing({x, height}));
  };
  if (from) points.push_back(standing(from->at));
  pass(_start, 0, y(0));
  for (int row = 0; row < piece.row; ++row) {
    pass(turn(row), row, y(row));
    // The last row has no second half of a turn; from there the way goes straight to the flag.
    if (row < ROWS - 1) pass(turn(row), row, y(row + 1));
  }
  points.push_back(standing(piece.at));
  return points;
}

}  // namespace om
