#include "view/task/types/dotCards/PlaceCard.hpp"

#include "platform/pictures/Tones.hpp"

namespace om {

namespace {

constexpr Dot::Room ROOM{77, 42};
constexpr double GAP = 3;       // between the rows of a five
constexpr double FIVE_GAP = 8;  // beneath it

// Up to five as on a die, then in pairs beneath the five: 7 is seen as five and two.
std::vector<Point> placesOf(int digit) {
  constexpr double SIDE = 39.5;
  constexpr double ROW = ROOM.height + GAP;
  constexpr double FOURTH = 3 * ROW + FIVE_GAP;
  const std::vector<Point> five = {{-SIDE, 0}, {SIDE, 0}, {0, ROW}, {-SIDE, 2 * ROW}, {SIDE, 2 * ROW}};
  switch (digit) {
    case 0:
      return {};
    case 1:
      return {five[2]};
    case 2:
      return {five[0], five[4]};
    case 3:
      return {five[0], five[2], five[4]};
    case 4:
      return {five[0], five[1], five[3], five[4]};
    default:
      break;
  }
  std::vector<Point> places = five;
  for (double y = FOURTH; static_cast<int>(places.size()) < digit; y += ROW) {
    const bool pair = digit - static_cast<int>(places.size()) > 1;
    places.push_back({pair ? -SIDE : 0, y});
    if (pair) places.push_back({SIDE, y});
  }
  return places;
}

}  // namespace

PlaceCard::PlaceCard(Place place, int digit) : _place(place) {
  graphics().roundRect(CARD.grown(-1.5), 26, fill(tones::WHITE).withLine(3, tones::PALE_EDGE));
  const std::vector<Point> places = placesOf(digit);
  if (places.empty()) return;
  const double middle = (places.front().y + places.back().y) / 2;
  for (const Point& at : places) {
    const auto dot = add(make<Dot>(place, ROOM));
    dot->setPosition(CARD.centre() + at - Point{0, middle});
    _dots.push_back(dot);
  }
}

}  // namespace om
