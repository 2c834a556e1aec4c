#include "controller/task/types/numberBars/checking/BarPile.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "controller/task/types/numberBars/BarController.hpp"
#include "pictures/NumberBars.hpp"

namespace om {

namespace {

using namespace barMeasures;

struct Shape {
  Point first;  // the size of a single one
  Point next;   // how much each further one adds
};

constexpr Point TEN{WIDTH, TEN_HEIGHT};
constexpr Point HUNDRED{TEN.x + 9 * NEXT_TEN.x, TEN.y + 9 * NEXT_TEN.y};
constexpr Point THOUSAND{HUNDRED.x + 9 * NEXT_HUNDRED.x, HUNDRED.y + 9 * NEXT_HUNDRED.y};
constexpr Shape SHAPES[] = {
    {{WIDTH, UNIT + 2 * FRAME}, {0, UNIT}}, {TEN, NEXT_TEN}, {HUNDRED, NEXT_HUNDRED}, {THOUSAND, NEXT_THOUSAND}};

const Shape& shapeOf(Place place) { return SHAPES[static_cast<std::size_t>(place)]; }

Point sizeOf(Place place, int value) {
  const Shape& shape = shapeOf(place);
  const int further = value / unitOf(place) - 1;
  return (shape.first + shape.next * further) * Constants::BAR_SCALE;
}

}  // namespace

int unitOf(Place place) {
  constexpr int UNITS[] = {1, 10, 100, 1000};
  return UNITS[static_cast<std::size_t>(place)];
}

Place placeOf(int value) {
  return value < 10 ? Place::Ones : value < 100 ? Place::Tens : value < 1000 ? Place::Hundreds : Place::Thousands;
}

Place above(Place place) { return static_cast<Place>(static_cast<int>(place) + 1); }

Rect BarPile::bar(int value, int before) const {
  const Point size = sizeOf(place, value);
  if (place == Place::Ones) return {0, BarController::BASE_LINE - sizeOf(place, before + value).y, size.x, size.y};
  // Up to ten tens have the one at the back on the line; all else has its front as far below it as a hundred.
  const Point pile = sizeOf(place, std::max(total, value));
  const double front = std::min(pile.y - TEN.y * Constants::BAR_SCALE, (HUNDRED.y - TEN.y) * Constants::BAR_SCALE);
  const Point at = shapeOf(place).next * (Constants::BAR_SCALE * before / unitOf(place));
  return {at.x, BarController::BASE_LINE + front - pile.y + at.y, size.x, size.y};
}

}  // namespace om
