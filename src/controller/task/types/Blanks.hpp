#pragma once

#include <cstddef>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

namespace om {

// Whether one of the rows has a blank at one of so many first positions. A task that asks for nothing would never end,
// or end by itself.
[[nodiscard]] bool hasBlanks(const std::vector<DisplayRow>& rows, std::size_t positions);

}  // namespace om
