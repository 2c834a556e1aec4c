#include "view/task/types/dotCards/PlaceCard.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"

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
  for (int i = 0; i < digit; ++i) _dots.push_back(add(make<Dot>(place, ROOM)));
  placeDots();
}

void PlaceCard::placeDots() {
  const std::vector<Point> places = placesOf(digit());
  if (places.empty()) return;
  const double middle = (places.front().y + places.back().y) / 2;
  for (std::size_t i = 0; i < places.size(); ++i) {
    _dots[i]->setPosition(CARD.centre() + places[i] - Point{0, middle});
  }
}

void PlaceCard::open(const std::vector<bool>& marked) {
  constexpr double LARGEST = 2;
  constexpr double BORDER = 8;
  const int opened = static_cast<int>(std::count(marked.begin(), marked.end(), true));
  if (opened == 0) return;
  const double room = CARD.height - 2 * BORDER - (digit() - 1) * GAP - (digit() - opened) * ROOM.height;
  const double scale = std::min(LARGEST, room / (opened * ROOM.height));
  const double height = opened * scale * ROOM.height + (digit() - opened) * ROOM.height + (digit() - 1) * GAP;
  double y = CARD.centre().y - height / 2;
  for (std::size_t i = 0; i < _dots.size(); ++i) {
    const double size = marked[i] ? scale : 1;
    if (marked[i]) _dots[i]->open(true);
    if (scale <= 1) continue;
    tween(*_dots[i], Dot::SECONDS).position(CARD.centre().x, y + size * ROOM.height / 2).scale(size);
    y += size * ROOM.height + GAP;
  }
}

void PlaceCard::reset() {
  for (const auto& dot : _dots) dot->reset();
  placeDots();
}

}  // namespace om
