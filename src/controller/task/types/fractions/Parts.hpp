#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "platform/drawing/Geometry.hpp"

namespace om::fractions {

// An amount as painted parts of bars that are cut alike: 7 of 4 to a bar are one full bar and three parts of the next.
struct Parts {
  int numerator = 0;    // painted, over all bars
  int denominator = 1;  // of each bar

  [[nodiscard]] std::string text() const;  // "7/4"

  [[nodiscard]] int wholes() const { return denominator > 0 ? numerator / denominator : 0; }
  [[nodiscard]] int rest() const { return numerator - wholes() * denominator; }  // painted after the full bars
  [[nodiscard]] Parts withinOneBar() const;
  // The same amount in other parts, 6/8 for 3/4; nothing where it does not come out even.
  [[nodiscard]] std::optional<Parts> in(int parts) const;

  // What the pupil can do. After another cut, full bars are still full, and the next has as many painted parts as
  // before, while there is room.
  [[nodiscard]] Parts cutInto(int parts) const;
  [[nodiscard]] Parts onePainted() const { return {numerator + 1, denominator}; }
  [[nodiscard]] Parts oneErased() const;
  [[nodiscard]] Parts oneBarLess() const;

  friend bool operator==(const Parts&, const Parts&) = default;
};

// The bars that show an amount, each with its own painted parts: {4, 4}, {3, 4}. There is always at least one.
struct BarsWanted {
  bool uncutWholes = false;  // full bars as {1, 1}
  bool emptyBar = false;     // after full bars a further one
};
[[nodiscard]] std::vector<Parts> barsOf(const Parts& amount, const BarsWanted& wanted = {});

// Of what size the parts of all these bars can be, so that they can be counted together: eighths for 1/4 and 6/8. 0
// where nobody could count them.
[[nodiscard]] int commonParts(const std::vector<Parts>& bars);

// Bars of one size in rows from the left.
struct BarRows {
  static constexpr double GAP = 20;

  double width = 0;  // of a bar
  double height = 0;
  int inRow = 2;  // at most; bars too long to stand side by side on the screen stand one below the other

  [[nodiscard]] int fitting() const;
  [[nodiscard]] Point place(std::size_t bar) const;
  [[nodiscard]] double heightOf(std::size_t bars) const;
};

}  // namespace om::fractions
