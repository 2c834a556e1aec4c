#pragma once

#include <string>
#include <vector>

#include "assessment/quentaUI/ItemText.hpp"

namespace om::assessment {

// The largest size, up to the style's own, at which each of the texts is no wider than the style says and no higher
// than this. Texts that can't be made to fit stay readable.
[[nodiscard]] double fittingSize(const std::vector<std::string>& texts, ItemTextStyle style, double height);

}  // namespace om::assessment
