#pragma once

#include <vector>

#include "platform/drawing/Canvas.hpp"

namespace om {

struct Pixels;

// Where a picture is not empty, in squares. Above a scene most of the stage is: only the rest needs to be laid over it.
class FilledSquares {
 public:
  void update(const Image& picture, const Rect& changed);
  void layOver(const Pixels& ground, const Pixels& picture, const Rect& part) const;
  // Around all of this part where something beneath can be seen.
  [[nodiscard]] Rect openIn(const Rect& part) const;

 private:
  enum class Filling : char { Empty, Partly, Solid };
  [[nodiscard]] static Filling fillingOf(const Pixels& pixels, const Rect& square);
  void layRow(const Pixels& to, const Pixels& from, const Rect& part, int row) const;

  int _columns = 0;
  int _rows = 0;
  std::vector<Filling> _fillings;  // row by row
};

}  // namespace om
