#pragma once

#include "platform/display/Sprite.hpp"

namespace om::grids {

// A line beside a grid that shows how far one of its sides reaches, with a gap in its middle for a number. It begins at
// (0, 0) and goes to the right, or down.
class DimensionLine : public Sprite {
 public:
  DimensionLine(bool upright, double length, double gap);

  double grow();  // draws itself from its beginning; the seconds that takes

 private:
  void draw(double shown);

  bool _upright;
  double _length;
  double _gap;
};

}  // namespace om::grids
