/*
 * Draws a measuring line with a mark across each end and a gap in the middle. Every state is a
 * complete redraw for a given shown length, so the constructor and the tween in grow() share
 * draw().
 */
#include "view/task/types/grids/DimensionLine.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"

namespace om::grids {

DimensionLine::DimensionLine(bool upright, double length, double gap) : _upright(upright), _length(length), _gap(gap) {
  setTakesPointer(false);
  setFilter(shadow(0, 0, tones::INK, 0.6, 4));  // to stand out from any background
  draw(_length);
}

double DimensionLine::grow() {
  constexpr double SECONDS = 1;
  draw(0);
  tween(SECONDS, 0, _length, [this](double shown) { draw(shown); }).ease(Ease::SineIn);
  return SECONDS;
}

void DimensionLine::draw(double shown) {
  constexpr double THICK = 3;
  constexpr double MARK = 7;  // to each side
  constexpr double MARGIN = 2;
  const double inset = THICK / 2;
  Path path;
  // Points are given as along the line, then across it; an upright line swaps the two.
  const auto add = [&](Point from, Point to) {
    if (_upright) {
      path.moveTo(from.y, from.x).lineTo(to.y, to.x);
    } else {
      path.moveTo(from.x, from.y).lineTo(to.x, to.y);
    }
  };
  const double gapBegins = (_length - _gap) / 2 - MARGIN;
  const double gapEnds = (_length + _gap) / 2 + MARGIN;
  add({inset, -MARK}, {inset, MARK});
  // std::clamp needs its lower bound not above the upper one, which the condition ensures when the
  // gap takes up nearly the whole length.
  if (gapBegins > inset) add({inset, 0}, {std::clamp(shown, inset, gapBegins), 0});
  if (shown > gapEnds) add({gapEnds, 0}, {std::min(shown, _length - inset), 0});
  if (shown >= _length) add({_length - inset, -MARK}, {_length - inset, MARK});
  graphics().clear().path(path, line(THICK, tones::WHITE));
}

}  // namespace om::grids
