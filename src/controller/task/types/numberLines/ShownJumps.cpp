/*
 * Draws jumps over a number line, each as a curve with a point at its end. show() builds the
 * sprites and fills _jumps and _shown in the same order, so one index names the same jump in both.
 * play() hides them and sets one timer per jump; begin() then sends the point from the jump's
 * start to its end.
 */
#include "controller/task/types/numberLines/ShownJumps.hpp"

#include <algorithm>

#include "controller/task/types/numberLines/NumberLine.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

void ShownJumps::show(std::vector<LineJump> jumps, const std::vector<std::size_t>& asked) {
  release();  // what is still being drawn
  removeAll();
  _shown.clear();
  // The argument is moved from here, so the loop below has to read _jumps.
  _jumps = fitted(std::move(jumps), _scale);
  const auto curves = add(make<Sprite>());  // beneath all points
  for (const auto& jump : _jumps) {
    const bool green = jump.point == LineJump::Point::Green;
    const auto point = add(make<Picture>(green ? "assets.types.numberLines.GreenPoint"  //
                                               : "assets.types.numberLines.OrangePoint"));
    point->setPosition(_scale.xOf(jump.to), NumberLine::POINT_Y);
    point->setTakesPointer(false);
    point->setVisible(jump.point != LineJump::Point::None);

    const bool isAsked = std::find(asked.begin(), asked.end(), jump.number) != asked.end();
    const bool hasLabel = !jump.label.empty();
    const auto curve = make<AdditionItemView>(
        _scale.xOf(jump.from), jump.label,
        JumpOptions{.isFill = isAsked && hasLabel, .height = jump.height, .aside = jump.aside, .labelShown = hasLabel});
    curve->animateCurve(point);
    // The high one lies beneath the labels of the others.
    curves->addAt(curve, jump.point == LineJump::Point::None ? 0 : curves->children().size());
    _shown.push_back({curve, point});
  }
}

double ShownJumps::play(double delay) {
  constexpr double PAUSE = 1.0 / 6;  // of the time that a jump takes
  double seconds = delay;
  for (std::size_t i = 0; i < _jumps.size(); ++i) {
    _shown[i].curve->setAlpha(0);
    _shown[i].point->setAlpha(0);
    after(seconds, [this, i] { begin(i); });
    const double drawing = _jumps[i].from.equals(_jumps[i].to) ? 0 : _jumps[i].seconds;
    // With seconds = 1.2, a jump that moves adds 1.2 + 0.2 = 1.4; one whose ends are equal adds
    // just the pause of 0.2.
    seconds += drawing + PAUSE * _jumps[i].seconds;
  }
  return seconds;
}

void ShownJumps::begin(std::size_t which) {
  constexpr double FADE_SECONDS = 0.3;
  const auto& [curve, point] = _shown[which];
  curve->setAlpha(1);
  // Read before setX() puts the point at the start, which overwrites it.
  const double end = point->x();
  point->setX(_scale.xOf(_jumps[which].from));
  tween(*point, FADE_SECONDS).alpha(1);
  tween(*point, _jumps[which].seconds).x(end);
}

}  // namespace om
