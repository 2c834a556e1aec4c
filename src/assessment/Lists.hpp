#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace om::assessment {

// The parts between the separators, also empty ones, without the spaces around them.
[[nodiscard]] std::vector<std::string> split(std::string_view text, char separator);

}  // namespace om::assessment
