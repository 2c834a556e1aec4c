#pragma once

#include <string>
#include <vector>

namespace om {

// The values of a tray, in order and each once, from the tokens of a task: "1s" stands for 0 to 10, "10s" for 10 to
// 100, ".1s" for 0 and the nine tenths; a token with an x takes a value out again; any other is a value itself.
[[nodiscard]] std::vector<std::string> expandTrayTokens(const std::vector<std::string>& tokens);

}  // namespace om
