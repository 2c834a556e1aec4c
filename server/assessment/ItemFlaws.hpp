#pragma once

#include <map>
#include <string>

namespace om {

// What the first thing is for which an item can't be asked or never answered rightly, "has no sCorrect"; empty when it
// can.
[[nodiscard]] std::string flawOf(const std::map<std::string, std::string>& item);

}  // namespace om
