/*
 * Lists the painted parts of each side one by one and pairs them up, so that two sides can be
 * compared part by part. Both ways of pairing start from partsIn, which gets all bars, so that
 * both sides split a whole alike.
 */
#include "controller/task/types/fractions/CountedParts.hpp"

#include <algorithm>
#include <utility>

namespace om::fractions {

namespace {

using CountedParts = std::vector<CountedPart>;

int partsOfWhole(const std::vector<Parts>& bars) {
  // The last cut bar decides; if none is cut, a whole counts as one part.
  const auto cut = std::find_if(bars.rbegin(), bars.rend(), [](const Parts& bar) { return bar.denominator > 1; });
  return cut == bars.rend() ? 1 : cut->denominator;
}

CountedParts partsIn(const std::vector<Parts>& bars, std::size_t begin, std::size_t end) {
  const int inWhole = partsOfWhole(bars);
  CountedParts parts;
  for (std::size_t bar = begin; bar < std::min(end, bars.size()); ++bar) {
    const bool whole = bars[bar].denominator == 1;
    const int count = bars[bar].numerator * (whole ? inWhole : 1);
    // An uncut bar of 2 beside quarters gives 8 entries: the first four name its part 0, the next
    // four part 1.
    for (int part = 0; part < count; ++part) parts.push_back({bar, whole ? part / inWhole : part});
  }
  return parts;
}

PartPairs paired(const CountedParts& left, const CountedParts& right) {
  PartPairs pairs;
  // What the longer side has beyond the shorter one stays without a partner.
  for (std::size_t i = 0; i < std::min(left.size(), right.size()); ++i) pairs.emplace_back(left[i], right[i]);
  return pairs;
}

// What is left of the side's first bar.
CountedParts takeAway(const std::vector<Parts>& bars, std::size_t begin, std::size_t end, PartPairs& taken) {
  CountedParts whole = partsIn(bars, begin, std::min(begin + 1, end));
  CountedParts others = partsIn(bars, begin + 1, end);
  // With 5/8 and 2/8, parts 4 and 3 go with 1 and 0, and parts 0 to 2 are left.
  while (!whole.empty() && !others.empty()) {
    taken.emplace_back(whole.back(), others.back());
    whole.pop_back();
    others.pop_back();
  }
  return whole;
}

}  // namespace

PartPairs pairedParts(const std::vector<Parts>& bars, std::size_t right) {
  return paired(partsIn(bars, 0, right), partsIn(bars, right, bars.size()));
}

TakenParts takenParts(const std::vector<Parts>& bars, std::size_t right) {
  TakenParts parts;
  const auto left = takeAway(bars, 0, right, parts.taken);
  parts.left = paired(left, takeAway(bars, right, bars.size(), parts.taken));
  return parts;
}

}  // namespace om::fractions
