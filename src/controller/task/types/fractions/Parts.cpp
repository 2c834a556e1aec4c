/*
 * The arithmetic behind the bars: changing an amount, splitting it into bars, finding a common
 * size of parts, and placing bars in rows. Everything here works on values and draws nothing.
 */
#include "controller/task/types/fractions/Parts.hpp"

#include <algorithm>
#include <numeric>

#include "platform/display/Stage.hpp"
#include "utils/Amount.hpp"

namespace om::fractions {

std::string Parts::text() const { return Amount{numerator, denominator, Amount::Form::Fraction}.text(); }

Parts Parts::withinOneBar() const { return {std::min(numerator, denominator), denominator}; }

std::optional<Parts> Parts::in(int parts) const {
  // Widened so that the product cannot overflow. 3/4 in eighths is 24 / 4 = 6; in sixths 18 / 4
  // leaves a rest, so there is none.
  const long long painted = 1LL * numerator * parts;
  if (denominator < 1 || parts < 1 || painted % denominator != 0) return std::nullopt;
  return Parts{static_cast<int>(painted / denominator), parts};
}

// 7/4 cut into 5 gives 5 + 3 = 8/5; cut into 2, the three parts no longer fit and it becomes 4/2.
Parts Parts::cutInto(int parts) const { return {wholes() * parts + std::min(rest(), parts), parts}; }

Parts Parts::oneErased() const { return {std::max(numerator - 1, 0), denominator}; }

Parts Parts::oneBarLess() const { return {std::max(numerator - denominator, 0), denominator}; }

std::vector<Parts> barsOf(const Parts& amount, const BarsWanted& wanted) {
  const int parts = amount.denominator;
  std::vector<Parts> bars(static_cast<std::size_t>(amount.wholes()),
                          wanted.uncutWholes ? Parts{1, 1} : Parts{parts, parts});
  if (bars.empty() || amount.rest() > 0 || wanted.emptyBar) bars.push_back({amount.rest(), parts});
  return bars;
}

int commonParts(const std::vector<Parts>& bars) {
  // The limit is 24 or the largest denominator. Fifths with sevenths need 35 and give 0.
  long long most = 24;
  long long common = 1;
  for (const Parts& bar : bars) most = std::max<long long>(most, bar.denominator);
  for (const Parts& bar : bars) {
    common = std::lcm(common, std::max(bar.denominator, 1));
    if (common > most) return 0;
  }
  return static_cast<int>(common);
}

int BarRows::fitting() const {
  // The last bar in a row needs no gap after it, so one GAP is added to the width.
  const int side = static_cast<int>((Stage::WIDTH + GAP) / (width + GAP));
  return std::max(1, std::min(inRow, side));
}

Point BarRows::place(std::size_t bar) const {
  const auto columns = static_cast<std::size_t>(fitting());
  const std::size_t row = bar / columns;
  return {static_cast<double>(bar % columns) * (width + GAP), static_cast<double>(row) * (height + GAP)};
}

double BarRows::heightOf(std::size_t bars) const { return bars == 0 ? 0 : place(bars - 1).y + height; }

}  // namespace om::fractions
