/*
 * Marks places of a column's first number as having lent, with a cross over the digit and the
 * remaining amount in front of it. Both are added to the column's row and remembered by place, so
 * that restore can take them away again. The column is held as a copy that refers to the same
 * sprites.
 */
#include "controller/task/types/dotCards/StruckDigits.hpp"

#include "controller/task/types/dotCards/ColumnMethod.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

void StruckDigits::strikeOut(Place place, int left) {
  constexpr Point BESIDE{5, -2};
  const auto digit = _column.digitAt(0, place);
  if (!digit) return;
  // A place that lends again first loses its old marks, so there is one cross and one remainder at
  // a time.
  restore(place);
  const Ref<Sprite>& row = _column.row();
  const bool cards = _column.kind() == "cards";
  const Rect struck = digit->boundsIn(*row);
  const Ref<Sprite> cross = row->add(make<Picture>(cards ? "cardCrossout" : "numberCrossout64"));
  cross->setScale(struck.width / cross->width());
  cross->setPosition(struck.x, struck.y);
  const std::string value = cards ? columnMethod::amountOf(left, place) : std::to_string(left);
  const auto shown = row->add(make<TypeItemController>(_column.kind(), std::vector{value}));
  shown->setScale(_column.scale());
  shown->setPosition(Point{struck.x, struck.y} + BESIDE);
  double delay = 0;
  // The cross fades in during the first second, the remainder during the next, which makes up
  // SECONDS. Neither takes the pointer, so that presses go to what lies below.
  for (const auto& part : std::vector<Ref<Sprite>>{cross, shown}) {
    part->setAlpha(0);
    part->setTakesPointer(false);
    part->setChildrenTakePointer(false);
    row->tween(*part, SECONDS / 2).alpha(1).delay(delay);
    delay += SECONDS / 2;
  }
  _struck[place] = {cross, shown};
}

void StruckDigits::restore(Place place) {
  const auto struck = _struck.find(place);
  if (struck == _struck.end()) return;
  struck->second.cross->leave();
  struck->second.left->leave();
  _struck.erase(struck);
}

void StruckDigits::restoreAll() {
  while (!_struck.empty()) restore(_struck.begin()->first);
}

void StruckDigits::setVisible(bool visible) {
  for (const auto& [place, struck] : _struck) {
    struck.cross->setVisible(visible);
    struck.left->setVisible(visible);
  }
}

Ref<Sprite> StruckDigits::leftAt(Place place) const {
  const auto struck = _struck.find(place);
  return struck == _struck.end() ? nullptr : struck->second.left;
}

}  // namespace om
