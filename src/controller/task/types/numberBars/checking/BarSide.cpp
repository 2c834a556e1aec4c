/*
 * Splits one side of an equation into place-value columns and reckons what each is worth.
 * seatParts() says where each part goes, resultParts() what a finished column turns into, and
 * BarSide sums its columns with the sign given by subtracts.
 */
#include "controller/task/types/numberBars/checking/BarSide.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

Place placeOf(int value) { return value < 10 ? Place::Ones : value < 100 ? Place::Tens : Place::Hundreds; }

// 10 - n, 100 - n0: the place in which all that is taken away lies, just below the one bar it is taken from.
std::optional<Place> placeBelow(const std::vector<BarPart>& parts) {
  const auto isFirst = [](const BarPart& part) { return part.operand == 0; };
  // There must be exactly one part of the first number: 13 - 3 brings 10 and 3 as operand 0 and is
  // seated place by place.
  if (std::count_if(parts.begin(), parts.end(), isFirst) != 1 || parts.size() < 2) return std::nullopt;
  const int whole = std::find_if(parts.begin(), parts.end(), isFirst)->value;
  if (whole != 10 && whole != 100) return std::nullopt;
  const Place below = whole == 10 ? Place::Ones : Place::Tens;
  const bool all = std::all_of(parts.begin(), parts.end(),
                               [&](const BarPart& part) { return isFirst(part) || placeOf(part.value) == below; });
  return all ? std::optional(below) : std::nullopt;
}

}  // namespace

std::vector<BarSeat> seatParts(const std::vector<BarPart>& parts, bool subtracts) {
  const auto below = subtracts ? placeBelow(parts) : std::nullopt;
  std::vector<BarSeat> seats;
  for (const auto& part : parts) {
    // For 10 - 3 both parts get Ones, the 10 as base, so the 3 is taken straight from it.
    const Place place = below.value_or(placeOf(part.value));
    const auto taken = [&](const BarSeat& seat) { return seat.place == place; };
    const bool first = std::none_of(seats.begin(), seats.end(), taken);
    seats.push_back({place, subtracts ? part.operand == 0 : first});
  }
  return seats;
}

std::vector<int> resultParts(int sum, Place place) {
  const int most = place == Place::Ones ? 10 : 100;
  // Just ten of a place stays one bar: ones split from 11, tens from above 100, hundreds not at
  // all.
  if (place == Place::Hundreds || sum <= most) return {sum};
  std::vector<int> parts;
  for (const auto& part : StringUtil::separate(std::to_string(sum))) parts.push_back(toInt(part));
  return parts;
}

int BarColumn::stackedValue() const {
  int sum = 0;
  for (const auto& entry : stackers) sum += entry.value;
  return sum;
}

std::vector<Ref<BarController>> BarColumn::bars() const {
  std::vector<Ref<BarController>> all;
  if (base) all.push_back(base->bar);
  for (const auto& entry : stackers) all.push_back(entry.bar);
  return all;
}

// A missing base counts as 0, so a place can be negative: with 40 as base and 3 to take away, the
// ones give -3, the tens 40, and total() is 37.
int BarSide::combined(Place place) const {
  const BarColumn& column = at(place);
  const int base = column.base ? column.base->value : 0;
  return subtracts ? base - column.stackedValue() : base + column.stackedValue();
}

int BarSide::total() const {
  int sum = 0;
  for (const Place place : PLACES) sum += combined(place);
  return sum;
}

}  // namespace om
