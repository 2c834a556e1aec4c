#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "platform/drawing/Geometry.hpp"

namespace om {

// On the path; its rows count from 0 at the front, the even ones lead to the right.
struct PathPlace {
  Point at;
  int row = 0;
};

struct PathTile {
  std::string picture;
  Point at;
};

// Where the path of a board runs: in rows to and fro, from the front of the board to the flag at its back. In units of
// the picture of the path, which is 1024 wide.
class PathLayout {
 public:
  PathLayout(int tileWidth, int tileHeight);

  [[nodiscard]] std::vector<PathPlace> milestones(std::size_t count) const;  // spread over all rows
  [[nodiscard]] std::vector<PathTile> tiles(const PathPlace& piece) const;
  // For the piece; from the front when nothing says where it stood.
  [[nodiscard]] std::vector<Point> way(const PathPlace& piece, const std::optional<PathPlace>& from) const;
  [[nodiscard]] PathPlace flag() const;

 private:
  [[nodiscard]] double y(int row) const;
  [[nodiscard]] int turn(int row) const;  // where the row ends
  [[nodiscard]] Point standing(Point at) const;

  int _width;
  int _height;
  int _columns;
  int _start;
  int _rowWidth;
};

}  // namespace om
