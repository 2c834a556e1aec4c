/*
 * Collects changed rectangles into a short list, joining those that are cheaper to draw together.
 */
#include "platform/drawing/ChangedArea.hpp"

#include <cmath>
#include <numeric>

namespace om {

namespace {

constexpr std::size_t MOST_PLACES = 12;
// What one more pass over the tree costs, in pixels.
constexpr double PASS = 4000;

double area(const Rect& rect) { return rect.width * rect.height; }

// Pixels drawn in vain when two places are drawn as one.
double waste(const Rect& one, const Rect& other) { return area(one.joined(other)) - area(one) - area(other); }

}  // namespace

Rect wholePixels(const Rect& rect) {
  const double left = std::floor(rect.left());
  const double top = std::floor(rect.top());
  return {left, top, std::ceil(rect.right()) - left, std::ceil(rect.bottom()) - top};
}

// Two 10 x 10 places whose left edges are 100 apart join to 110 x 10, which wastes 900 pixels:
// less than a pass, so they become one.
void ChangedArea::add(const Rect& changed) {
  Rect place = wholePixels(changed).common(_limits);
  if (place.empty()) return;
  // A joined place is larger and may now be worth joining with another, so the search starts
  // again. With twelve places kept, the new one is joined at any cost.
  while (!_places.empty()) {
    const auto best = std::min_element(_places.begin(), _places.end(), [&](const Rect& one, const Rect& other) {
      return waste(place, one) < waste(place, other);
    });
    if (waste(place, *best) > PASS && _places.size() < MOST_PLACES) break;
    place = place.joined(*best);
    _places.erase(best);
  }
  _places.push_back(place);
}

Rect around(const std::vector<Rect>& places) {
  return std::accumulate(places.begin(), places.end(), Rect{},
                         [](const Rect& all, const Rect& one) { return all.joined(one); });
}

}  // namespace om
