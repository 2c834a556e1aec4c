#pragma once

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/fractions/Parts.hpp"

namespace om::fractions {

// Whether a task tells in which parts it wants this answer: its directions say "fourths" or "3_4", or its story ends
// with "How many fourths are left?" Else the same amount in other parts is as right.
[[nodiscard]] bool namesParts(const TaskDefinition& task, const Parts& answer);

}  // namespace om::fractions
