#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/numberBars/BarController.hpp"

namespace om {

enum class Place : char { Ones, Tens, Hundreds };
constexpr std::array<Place, 3> PLACES = {Place::Ones, Place::Tens, Place::Hundreds};

// One place-value part of a side: 40 of the first number, 3 of the second.
struct BarPart {
  int value = 0;
  int operand = 0;
};

// Where a part belongs while a side is worked out: it is the foot on which the others of its place are stacked (or from
// which they are taken), or one of those others.
struct BarSeat {
  Place place = Place::Ones;
  bool isBase = false;
  friend bool operator==(const BarSeat&, const BarSeat&) = default;
};

// A seat for each part. What is taken away is never taken for what it is taken from. 10 - 3 and 100 - 30 are taken from
// the ten or the hundred itself, without opening it first.
[[nodiscard]] std::vector<BarSeat> seatParts(const std::vector<BarPart>& parts, bool subtracts);

// The bars that a sum of a place turns into: 13 ones are 10 and 3; up to ten of them stay as they are.
[[nodiscard]] std::vector<int> resultParts(int sum, Place place);

struct BarEntry {
  Ref<BarController> bar;
  int value = 0;
};

struct BarColumn {
  std::optional<BarEntry> base;
  std::vector<BarEntry> stackers;

  [[nodiscard]] int stackedValue() const;
  [[nodiscard]] std::vector<Ref<BarController>> bars() const;  // the base first
};

// One side of the equals sign.
struct BarSide {
  bool subtracts = false;
  std::array<BarColumn, 3> columns;

  [[nodiscard]] BarColumn& at(Place place) { return columns[static_cast<std::size_t>(place)]; }
  [[nodiscard]] const BarColumn& at(Place place) const { return columns[static_cast<std::size_t>(place)]; }
  [[nodiscard]] int combined(Place place) const;  // the base with the others added or taken away
  [[nodiscard]] int total() const;
};

}  // namespace om
