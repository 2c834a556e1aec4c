#pragma once

#include <cstddef>
#include <vector>

#include "controller/task/types/fractions/PartsSentence.hpp"

namespace om::fractions {

// Besides the cuts of its answers, which others a bar may have: 6/8 is as much as 3/4. A decimal is made of tenths or
// hundredths.
enum class OtherCuts : char { None, OfTen, All };

// What one bar of a task stands for, and what of it the pupil makes.
struct BarPlan {
  std::size_t term = 0;
  std::vector<Parts> answers = {};  // there is at least one; a given bar shows the first
  bool paints = false;
  bool cuts = false;
  int firstCircle = 1;   // the bars of one fraction are counted through
  bool grows = true;     // past one whole
  bool cutFirst = true;  // what is to be cut and is not yet can't be checked
  bool isShare = false;  // of a fraction that several bars show
  OtherCuts otherCuts = OtherCuts::None;
  bool mixed = false;  // also stands for the whole number before the term

  [[nodiscard]] bool isMade() const { return paints || cuts; }
  // What can be asked of the bar as it is now.
  [[nodiscard]] bool isComplete(const Parts& now) const;
  [[nodiscard]] bool allowsCut(int parts) const;
  [[nodiscard]] bool isCutRight(const Parts& now) const;
  [[nodiscard]] bool isRight(const Parts& now) const;
  [[nodiscard]] bool isLaterAnswer(const Parts& now) const;  // cut as for another one that is listed
  [[nodiscard]] Parts answerFor(const Parts& now) const;     // in its cut, if there is one; else the first
};

// The bars of a row in their order, none for signs. `fills`: the positions that the row names.
[[nodiscard]] std::vector<BarPlan> planBars(const Terms& terms, int taskType, const std::vector<int>& fills);

}  // namespace om::fractions
