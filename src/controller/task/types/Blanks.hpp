#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

namespace om {

// Whether one of the rows has a blank at one of so many first positions. A task that asks for nothing would never end,
// or end by itself.
[[nodiscard]] bool hasBlanks(const std::vector<DisplayRow>& rows, std::size_t positions);

// For rows of cards and numbers, what keeps them from being filled, as in TaskFlaws.hpp: nothing is asked for, or the
// tray has no values of a kind that is.
[[nodiscard]] std::string cardBlanksFlaw(const std::vector<DisplayRow>& rows, std::size_t positions,
                                         const std::string& tray);

}  // namespace om
