#pragma once

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/fractions/PartsSentence.hpp"

namespace om::fractions {

// Whether bars can show it: nothing of the sentence has been left out, each sign stands between numbers, and the
// amounts are whole parts, not too many of them. What is no amount may be a decimal where no bar stands for it.
[[nodiscard]] bool fitsBars(const Terms& terms, const Sentence& sentence, bool wholesHaveBars);

// Whether each of its answers makes it true; without a comparison sign it says nothing that could be false.
[[nodiscard]] bool isTrue(const Terms& terms);

}  // namespace om::fractions
