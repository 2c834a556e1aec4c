#pragma once

#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

namespace om {

// A task's description as the screen needs it.
struct ReadTask {
  std::string flaw = {};  // what keeps it from being shown, told as the end of "its description ..."; empty: nothing
  TaskDefinition definition = {};
  std::vector<std::string> tray = {};  // its values
};

// Here is what all kinds of tasks need. A family that needs more says so in `AbstractType::flaw`.
[[nodiscard]] ReadTask readTask(const Json& description);

// "has no steps", of the first of these entries that is not there.
[[nodiscard]] std::string missingEntry(const Json& description, const std::vector<std::string>& needed);

}  // namespace om
