/*
 * Draws a written multiplication or division as rows of numbers that end at a common right edge.
 * addProduct() and addDivision() first measure the widest numbers to find that edge, then work
 * downwards with a running y, adding items and drawing rules on the sprite's own graphics. The
 * items are kept in members for the accessors, and those that belong to the other kind of
 * calculation stay null. Both methods start at the top left corner and append to _partials, so a
 * second call would draw over the first.
 */
#include "controller/task/types/grids/WrittenCalculation.hpp"

#include <algorithm>

#include "controller/task/types/VerticalNumbersGroupController.hpp"
#include "pictures/Tones.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/TileParts.hpp"
#include "view/task/types/grids/GridView.hpp"

namespace om {

namespace {

constexpr double GAP = 10;
constexpr double SIDE_GAP = 20;
constexpr double RULE = 5;
constexpr double NUMBER_SCALE = 0.9;
constexpr double LINE = TILE_SIZE * NUMBER_SCALE + GAP;
constexpr double ORIGIN_SIZE = 24;
constexpr double ORIGIN_BELOW = 10;  // a number's upper edge

// A blank needs as much room as its answer.
double roomFor(const WrittenPlan::Number& number, int decimalPlaces) {
  // Measured on a temporary item that is never added to the sprite. It uses the same decimal
  // places and zeroes as addNumber(), so that the width agrees with what is shown later.
  const VerticalNumbersGroupController written("numbers", {number.answers.front()},
                                               {.maxDecimalPlaces = decimalPlaces, .hideTrailingZeroes = false});
  return written.width() * NUMBER_SCALE;
}

double widest(const WrittenPlan& plan) {
  double width = 0;
  for (const auto* const number : {&plan.first, &plan.second, &plan.result}) {
    width = std::max(width, roomFor(*number, plan.decimalPlaces));
  }
  for (const auto& partial : plan.partials) width = std::max(width, roomFor(partial.product, plan.decimalPlaces));
  return width;
}

double widthOfOrigins(const WrittenPlan& plan) {
  double width = 0;
  for (const auto& partial : plan.partials) {
    width = std::max(width, make<TextField>(partial.from, TextFieldStyle{.size = ORIGIN_SIZE})->width());
  }
  return width;
}

}  // namespace

WrittenCalculation::Item WrittenCalculation::addNumber(const WrittenPlan::Number& number, int decimalPlaces,
                                                       double room, const std::string& justified) {
  NumbersGroupOptions options;
  options.isFill = number.isFill;
  options.justified = justified;
  options.maxDecimalPlaces = decimalPlaces;
  options.hideTrailingZeroes = false;
  const auto item = add(make<VerticalNumbersGroupController>("numbers", number.answers, options));
  item->setScale(NUMBER_SCALE);
  // The width is set before scaling, hence the division: a room of 180 becomes 200, which the
  // scale of 0.9 brings back to 180. A blank never gets less than its first answer needs, even
  // when room is 0.
  if (number.isFill) item->setInvisibleWidth(std::max(room, roomFor(number, decimalPlaces)) / NUMBER_SCALE);
  return item;
}

void WrittenCalculation::placeNumber(const Item& item, double right, double y) {
  // The item's width is unscaled: one of 100 that has to end at 300 begins at 210. The width must
  // be final by then, so addNumber() comes first.
  item->setPosition(right - item->width() * NUMBER_SCALE, y);
}

Ref<Sprite> WrittenCalculation::addSign(const std::string& sign, double scale, Point corner) {
  const auto item = add(make<TypeItemController>("numbers", std::vector{sign}));
  item->setScale(scale);
  item->setPosition(corner);
  return item;
}

void WrittenCalculation::addRule(double y, double width) {
  graphics().roundRect({0, y, width, RULE}, RULE, fill(tones::WHITE));
}

void WrittenCalculation::addOrigin(const std::string& text, double x, double y, bool onBand) {
  const Colour colour = onBand ? tones::INK : tones::WHITE;
  const auto origin = add(make<TextField>(text, TextFieldStyle{.colour = colour, .size = ORIGIN_SIZE}));
  origin->setFilter(onBand ? glow(tones::WHITE, 1, 4, 4) : glow(tones::INK, 0.4, 4));
  origin->setPosition(onBand ? x - origin->width() : x, y + ORIGIN_BELOW);
  // Origins take up their room from the start and appear with showOrigins(), so nothing moves when
  // they do.
  origin->setVisible(false);
  _origins.push_back(origin);
}

void WrittenCalculation::showOrigins() {
  _originsShown = true;
  for (const auto& origin : _origins) origin->setVisible(true);
}

void WrittenCalculation::addProduct(const WrittenPlan& plan) {
  const int places = plan.decimalPlaces;
  const double signs = TILE_SIZE * NUMBER_SCALE + SIDE_GAP;
  const double numbers = widest(plan);
  // From left to right: the signs, the origins, a gap and the numbers. Each part is as wide as its
  // widest entry, so that long origins push the numbers to the right instead of running into them.
  const double right = signs + widthOfOrigins(plan) + SIDE_GAP + numbers;
  placeNumber(_first = addNumber(plan.first, places), right, 0);
  placeNumber(_second = addNumber(plan.second, places), right, LINE);
  _times = addSign("x", NUMBER_SCALE, {0, LINE});
  double y = 2 * LINE;
  addRule(y, right);
  y += RULE + GAP;
  for (const auto& [product, from] : plan.partials) {
    const Rect band{signs, y - GAP / 2, right - signs, LINE};
    // The number of partials so far is the index of this one, so the colour has to be chosen
    // before the product is added below.
    graphics().rect(band, fill(grids::blockColour(_partials.size()), 0.8));
    // The blank reaches over the whole band, so a tile can be let go anywhere on it.
    placeNumber(_partials.emplace_back(addNumber(product, places, band.width)), right, y);
    // The origin ends in the middle of the gap before the numbers, which leaves the widest one 10
    // from the band's left edge.
    addOrigin(from, right - numbers - SIDE_GAP / 2, y, true);
    y += LINE;
  }
  if (!_partials.empty()) {
    constexpr double SMALL = 0.5;
    // By now y is one line past the last product. Going back by GAP and the sign's own height sets
    // the sign level with that product's lower edge.
    _plus = addSign("+", SMALL, {0, y - GAP - TILE_SIZE * SMALL});
    addRule(y, right);
    y += RULE + GAP;
  }
  placeNumber(_result = addNumber(plan.result, places, numbers), right, y);
}

void WrittenCalculation::addBracket(Point corner, double width, double height) {
  // One outline for the bar on top and the bent stroke on the left. The stroke bulges to 15
  // halfway down, which the 30 of INSIDE in addDivision() keeps clear of the dividend.
  std::vector<Point> shape = {{0, 0},         {width, 0},  {width, RULE},    {RULE, RULE}, {15, height / 2},
                              {RULE, height}, {0, height}, {10, height / 2}, {0, RULE}};
  for (Point& point : shape) point = corner + point;
  graphics().polygon(shape, fill(tones::WHITE));
}

void WrittenCalculation::addDivision(const WrittenPlan& plan) {
  constexpr double INSIDE = 30;  // the bracket, before its number
  const int places = plan.decimalPlaces;
  // The divisor and the remainder are written without decimal places; the quotient, the dividend
  // and the products use those of the plan.
  const double divisor = roomFor(plan.first, 0);
  const double bracket = divisor + GAP;
  // The quotient stands above the dividend with the same right edge, so the wider of the two sets
  // the room.
  const double numbers = std::max(roomFor(plan.result, places), roomFor(plan.second, places));
  const double right = bracket + INSIDE + numbers;
  const double end = right + GAP;
  placeNumber(_second = addNumber(plan.second, places), right, 0);
  double y = LINE;
  addBracket({bracket, y}, end - bracket, LINE + GAP);
  y += RULE + GAP;
  placeNumber(_first = addNumber(plan.first, 0), divisor, y);
  placeNumber(_result = addNumber(plan.result, places), right, y);
  if (plan.namesRest) {
    const auto letter = add(make<TextField>("R", TextFieldStyle{.colour = tones::WHITE, .size = 42}));
    letter->setFilter(glow(tones::INK, 0.4, 4));
    letter->setPosition(end, 0);
    // It grows away from the letter, and has room for as many digits as the divisor.
    _namedRest = addNumber(plan.rest, 0, divisor, "left");
    // Placed by its left edge, unlike the other numbers, which go through placeNumber().
    _namedRest->setPosition(end + letter->width() + GAP, 0);
  }
  // Steps over the dividend and past the foot of the bracket, which is LINE + GAP high.
  y += LINE + GAP;
  for (const auto& [product, from] : plan.partials) {
    placeNumber(_partials.emplace_back(addNumber(product, places, numbers)), right, y);
    // The origins stand to the right of the bracket's end here, so they need no room in the widths
    // above.
    addOrigin(from, end + SIDE_GAP, y, false);
    y += LINE;
  }
  constexpr double SMALL = 0.5;
  // A single minus stands beside the last product, just above the rule, and is not kept in a
  // member as the signs of a product are.
  addSign("-", SMALL, {0, y - GAP - TILE_SIZE * SMALL});
  addRule(y, end);
  placeNumber(_rest = addNumber(plan.rest, 0, numbers), right, y + RULE + GAP);
}

}  // namespace om
