#pragma once

#include <string>

namespace om {

// An entry of settings.json; the environment comes first: "apiPath" is ORVANTA_API_PATH there. Empty when it is in
// neither.
[[nodiscard]] std::string setting(const std::string& name);

}  // namespace om
