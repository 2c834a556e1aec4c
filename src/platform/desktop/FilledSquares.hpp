#pragma once

#include <vector>

#include "platform/drawing/Canvas.hpp"

namespace om {

// Where a picture is not empty, in squares. Above a scene most of the stage is: only the rest needs to be laid over it.
class FilledSquares {
 public:
  void update(const Image& picture, const Rect& changed);
  void draw(Canvas& canvas, const Image& picture, const Rect& part) const;
  [[nodiscard]] bool coverAll() const;  // nothing beneath can be seen

 private:
  static constexpr int SIDE = 64;  // pixels
  enum class Filling : char { Empty, Partly, Solid };
  [[nodiscard]] static Filling fillingOf(const Image& picture, int column, int row);

  int _columns = 0;
  int _rows = 0;
  std::vector<Filling> _fillings;  // row by row
};

}  // namespace om
