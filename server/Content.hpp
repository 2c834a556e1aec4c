#pragma once

#include <string>

#include "platform/network/Json.hpp"

namespace om {

[[nodiscard]] std::string readFile(const std::string& file);  // empty when it cannot be read

// A file of the practice server that a teacher may have edited; a null and a line on the diagnostic output when it
// cannot be read.
[[nodiscard]] Json readContent(const std::string& file);

}  // namespace om
