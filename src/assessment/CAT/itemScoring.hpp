#pragma once

#include <string>

#include "assessment/Item.hpp"

namespace om::assessment::itemScoring {

// What an answer to the item is worth, from 0 to 1, as the server takes it: "1.0", "0.66", "0".
[[nodiscard]] std::string scoreItem(const Item& item, const std::string& answer);

}  // namespace om::assessment::itemScoring
