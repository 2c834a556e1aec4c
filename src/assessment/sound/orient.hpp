#pragma once

#include "assessment/sound/Orientation.hpp"

// The lesson before a test of mathematics.
namespace om::assessment::orient {

[[nodiscard]] std::vector<Orientation::Step> script();

}  // namespace om::assessment::orient
