#pragma once

#include <string>
#include <vector>

#include "utils/Place.hpp"

// The written method: a sum or a difference is worked out column by column, from the lowest place on. Ten of a column
// go up into the next one as one; where there is too little to take away, one of the next higher place comes down as
// ten.
namespace om::columnMethod {

// One unit of a place that comes down into the next lower one.
struct Loan {
  Place from = Place::Tens;
  bool written = true;  // out of the digit that is written there; else out of the ten that came down before it

  friend bool operator==(const Loan&, const Loan&) = default;
};

// A column when its turn has come.
struct Column {
  Place place = Place::Ones;
  std::vector<Loan> loans = {};  // before it is worked out, the highest place first: across a zero there are two
  int above = 0;                 // units that stand above it: they came up from the column below, or down as a loan
  std::vector<int> digits = {};  // of the numbers one by one; the first is less what it has lent
  int total = 0;                 // below 0 when there is not enough to take away
  int carried = 0;               // tens of the total, which go up

  friend bool operator==(const Column&, const Column&) = default;
};

// All places from the thousandths to the thousands. numbers: those before the equals sign.
[[nodiscard]] std::vector<Column> workOut(const std::vector<std::string>& numbers, bool takesAway);

// Of these the ones that are written down: from the lowest place that any number has to the highest one of the answer.
[[nodiscard]] std::vector<Column> written(const std::vector<std::string>& numbers, const std::string& answer,
                                          bool takesAway);

// A number of units of a place as it is written: 3 tens are 30, 12 tenths are 1.2.
[[nodiscard]] std::string amountOf(int units, Place place);

}  // namespace om::columnMethod
