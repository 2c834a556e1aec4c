#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

namespace om {

// Whether one of the rows has a blank at one of so many first positions. A task that asks for nothing would never end,
// or end by itself.
[[nodiscard]] bool hasBlanks(const std::vector<DisplayRow>& rows, std::size_t positions);

// What the tray lacks for the blanks in rows of these kinds, as in TaskFlaws.hpp: 42 takes a 42, or a 40 and a 2. It is
// for tasks with one way to an answer: bars are put together in many, and fractions have equal ones.
[[nodiscard]] std::string trayFlaw(const std::vector<DisplayRow>& rows, const std::vector<std::string>& kinds,
                                   const Sentence& sentence);

}  // namespace om
