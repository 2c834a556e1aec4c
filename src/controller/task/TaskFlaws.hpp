#pragma once

#include <string>
#include <vector>

#include "platform/network/JsonForward.hpp"

namespace om {

// What keeps a task from being shown, told as the end of "its description ...". Empty: nothing does.
//
// Here is what all kinds of tasks need. A family that needs more, or can say why it is not sound, has a function
// `flaw`.
[[nodiscard]] std::string flawOf(const Json& description);

// "has no steps", of the first of these entries that is not there.
[[nodiscard]] std::string missingEntry(const Json& description, const std::vector<std::string>& needed);

}  // namespace om
