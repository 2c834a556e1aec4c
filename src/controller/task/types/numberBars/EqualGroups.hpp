#pragma once

#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

namespace om {

// A product or a quotient as equal groups of bars: 3 x 4 = 12 is 4 4 4 = 12, and 12 ÷ 3 = 4 is 12 = 4 4 4.
struct EqualGroups {
  static constexpr int MOST = 100;  // are drawn

  // Positions in the sentence; -1: it has none.
  int groups = -1;
  int amount = -1;  // in each group
  int whole = -1;
  int equals = -1;
  int sign = -1;  // x or ÷

  static EqualGroups ofProduct(const Sentence& sentence);
  static EqualGroups ofQuotient(const Sentence& sentence);
  [[nodiscard]] static int equalsIn(const Sentence& sentence);

  [[nodiscard]] bool wholeFirst() const { return whole >= 0 && whole < equals; }  // in the row of bars

  // The row of bars. `values` are those of the sentence; of an empty one nothing is drawn.
  [[nodiscard]] Sentence bars(const std::vector<std::string>& values) const;
};

}  // namespace om
