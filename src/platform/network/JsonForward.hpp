#pragma once

#include <nlohmann/json_fwd.hpp>

namespace om {

// The order of keys counts in what the server sends.
using Json = nlohmann::ordered_json;

}  // namespace om
