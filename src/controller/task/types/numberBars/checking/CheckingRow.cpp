/*
 * Copies a row of items into loose bars and moves these from scene to scene of a film. The
 * constructor fills _bars and _parts in step, so the index of a part is the number of its bar in
 * the later scenes. show() changes, adds and drops bars by these numbers. A dropped bar leaves an
 * empty slot behind, so that the numbers after it still hold.
 */
#include "controller/task/types/numberBars/checking/CheckingRow.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/Pulse.hpp"

namespace om {

namespace {

// The corner of the first bar, seen from the view that holds it.
Point cornerIn(const AbstractTypeItemView& view) {
  const Rect place = view.getHighlightPlacement().front();
  return {place.x, place.y};
}

}  // namespace

CheckingRow::CheckingRow(const std::vector<Ref<BarController>>& items) {
  const auto isEquals = [](const auto& item) { return item->value() == "="; };
  // The search runs from the end: with several equals signs the last one divides the sides.
  const auto last = std::find_if(items.rbegin(), items.rend(), isEquals);
  const auto equals = last == items.rend() ? nullptr : *last;
  bool taken = false;
  for (const auto& item : items) {
    const auto places = item->getHighlightPlacement();
    const auto values = item->parts();
    const bool sign = StringUtil::isSign(item->value());
    for (std::size_t i = 0; i < places.size(); ++i) {
      const Point corner{places[i].x, places[i].y};
      const auto bar = addBar(values[i], item->position() + item->item()->position() + corner);
      if (sign) {
        _signs.push_back(bar);
      } else {
        _bars.push_back(bar);
        // In 30 - 12 = 18 the parts of 12 are taken, as a minus stands directly before them, and
        // those of 18 are right, as _equals is set by then.
        _parts.push_back({.value = toInt(values[i]), .right = _equals != nullptr, .taken = taken});
      }
    }
    taken = item->value() == "-";
    if (item == equals) {
      // Kept out of _signs, so that fadeSigns() leaves it standing.
      _equals = _signs.back();
      _signs.pop_back();
    }
  }
}

CheckingRow::Bar CheckingRow::addBar(const std::string& value, Point corner) {
  auto bar = add(make<numberBars::BarView>(std::vector{value}, !StringUtil::isSign(value)));
  // If the first bar stands at (3, 5) inside its view, a corner of (100, 40) puts the view at (97,
  // 35).
  bar->setPosition(corner - cornerIn(*bar));
  return bar;
}

void CheckingRow::fadeSigns(double seconds) {
  for (const auto& sign : _signs) tween(*sign, seconds).alpha(0).thenRemove();
}

void CheckingRow::show(const CheckFilm::Scene& scene) {
  for (std::size_t i = 0; i < scene.bars.size(); ++i) {
    const CheckFilm::Bar& to = scene.bars[i];
    // A number not seen before is a new bar; it begins unseen and gets the alpha of the scene in
    // changeBar().
    if (i == _bars.size()) {
      _bars.push_back(addBar(numberText(to.value), to.at));
      _bars[i]->setAlpha(0);
    }
    if (_bars[i]) changeBar(_bars[i], to, scene.seconds);
  }
  tween(*_equals, scene.seconds).x(scene.equalsX).alpha(scene.equalsAlpha);

  std::vector<std::size_t> order;
  for (std::size_t i = 0; i < _bars.size(); ++i) {
    if (_bars[i]) order.push_back(i);
  }
  std::sort(order.begin(), order.end(),
            [&](std::size_t a, std::size_t b) { return scene.bars[a].layer < scene.bars[b].layer; });
  // From the lowest layer up, so that the highest comes forward last and ends on top.
  for (const std::size_t bar : order) _bars[bar]->toFront();
}

void CheckingRow::markWrong(const std::vector<std::size_t>& bars, double seconds) {
  for (const std::size_t number : bars) {
    const auto bar = _bars.at(number);
    if (!bar) continue;
    bar->setFilter("wrong", WRONG_GLOW);
    after(seconds, [bar] { bar->removeFilter("wrong"); });
  }
}

void CheckingRow::changeBar(Bar& bar, const CheckFilm::Bar& to, double seconds) {
  if (to.red) bar->turnRed();
  const Point at = to.at - cornerIn(*bar);
  if (seconds == 0) {
    bar->setPosition(at);
    bar->setAlpha(to.alpha);
    if (to.alpha == 0) bar->leave();
  } else {
    Tween& move = tween(*bar, seconds).position(at.x, at.y).alpha(to.alpha);
    if (to.alpha == 0) move.thenRemove();
  }
  if (to.alpha == 0) bar = nullptr;
}

}  // namespace om
