#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "controller/task/types/fractions/Parts.hpp"

// Which painted parts are counted together when the two sides of a sentence are compared.
namespace om::fractions {

struct CountedPart {
  std::size_t bar = 0;
  int part = 0;  // from 0
  friend bool operator==(const CountedPart&, const CountedPart&) = default;
};
using PartPairs = std::vector<std::pair<CountedPart, CountedPart>>;

// The bars before `right` are the left side. An uncut whole counts as many parts as the cut bars have.
[[nodiscard]] PartPairs pairedParts(const std::vector<Parts>& bars, std::size_t right);

// A subtraction: first a part of each taken bar goes together with one of the first bar of its side, from the end; what
// is left is then paired from the beginning.
struct TakenParts {
  PartPairs taken;
  PartPairs left;
};
[[nodiscard]] TakenParts takenParts(const std::vector<Parts>& bars, std::size_t right);

}  // namespace om::fractions
