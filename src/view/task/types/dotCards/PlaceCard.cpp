/*
 * Shows a digit as dots on a card and spreads them out anew when some are opened. The constructor
 * makes one dot for each unit, so the digit is simply the number of dots, and placeDots gives them
 * their resting places. After an opening makeRoom works out places and sizes from what is open at
 * that moment, and reset goes back to the resting places.
 */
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
  // For 8, a pair stands at y = 143 and the last one alone in the middle at 188.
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

// marked needs an entry for each dot, as it is read without a range check.
void PlaceCard::open(const std::vector<bool>& marked) {
  for (std::size_t i = 0; i < _dots.size(); ++i) {
    if (marked[i]) _dots[i]->open(true);
  }
  makeRoom();
}

void PlaceCard::open(std::size_t dot, const std::vector<std::size_t>& inside) {
  _dots.at(dot)->openInside(inside);
  makeRoom();
}

// What is open is seen as large as there is room for it: under each other, or else with the others in small above it.
void PlaceCard::makeRoom() {
  constexpr double LARGEST = 2;
  constexpr double BORDER = 8;
  constexpr double SMALL = 0.5;
  constexpr int IN_A_ROW = 4;
  int opened = 0;
  int rows = 0;
  for (const auto& dot : _dots) {
    if (!dot->isOpen()) continue;
    ++opened;
    rows += dot->rows();
  }
  if (opened == 0) return;
  const int closed = digit() - opened;
  const auto scaleIn = [&](double taken) {
    return std::min(LARGEST, (CARD.height - 2 * BORDER - taken) / (rows * ROOM.height));
  };
  // First try: all under each other, the closed ones at full size. One open out of three leaves
  // 230 - 90 = 140, or 3.3 times a row, which is cut to 2. One out of seven leaves less than
  // nothing, so the six closed ones go above it in small, in rows of four and two.
  double scale = scaleIn((digit() - 1) * GAP + closed * ROOM.height);
  const bool inSmall = scale <= 1;
  const int smallRows = inSmall ? (closed + IN_A_ROW - 1) / IN_A_ROW : 0;
  const double smallHeight = ROOM.height * SMALL + GAP;
  if (inSmall) scale = scaleIn(smallRows * smallHeight + (opened - 1) * GAP);
  if (scale <= 1 && rows == opened) return;  // each has room enough where it is
  const double height = scale * rows * ROOM.height + (inSmall ? smallRows * smallHeight + (opened - 1) * GAP
                                                              : closed * ROOM.height + (digit() - 1) * GAP);
  double y = CARD.centre().y - height / 2;
  int small = 0;
  double below = y + smallRows * smallHeight;
  for (const auto& dot : _dots) {
    if (inSmall && !dot->isOpen()) {
      const int column = small % IN_A_ROW;
      const int inThisRow = std::min(IN_A_ROW, closed - (small - column));
      const double x = CARD.centre().x + (column - (inThisRow - 1) / 2.0) * ROOM.width * SMALL;
      const int row = small / IN_A_ROW;
      const double top = y + row * smallHeight;
      dot->moveTo({x, top + ROOM.height * SMALL / 2}, SMALL);
      ++small;
      continue;
    }
    const double size = dot->isOpen() ? scale : 1;
    // Without small ones all dots share y, in their order; otherwise the open ones start at below,
    // under the small rows. The origin of an open dot is the middle of its first row and further
    // rows hang beneath, so the step takes rows into account but the position does not.
    double& top = inSmall ? below : y;
    dot->moveTo({CARD.centre().x, top + size * ROOM.height / 2}, size);
    top += size * dot->rows() * ROOM.height + GAP;
  }
}

void PlaceCard::reset() {
  // This stops running moves, so placeDots has to come after it, or a tween would carry the dots
  // off again.
  for (const auto& dot : _dots) dot->reset();
  placeDots();
}

}  // namespace om
