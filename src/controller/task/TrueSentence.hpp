#pragma once

#include "controller/task/TaskDefinition.hpp"

namespace om {

// Whether each of its solutions makes a sentence of numbers, amounts and signs true. Without a comparison it says
// nothing that could be false.
[[nodiscard]] bool isTrue(const Sentence& sentence);

}  // namespace om
