#pragma once

#include "assessment/sound/Orientation.hpp"

// The lesson before a test of reading, in which single words can be heard.
namespace om::assessment::orientELA {

[[nodiscard]] std::vector<Orientation::Step> script();

}  // namespace om::assessment::orientELA
