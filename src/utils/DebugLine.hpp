#pragma once

#include <string>

#include "model/AppModel.hpp"
#include "platform/Platform.hpp"

namespace om {

// A diagnostic line for those who want more of them.
inline void debugLine(const std::string& line) {
  if (AppModel::debugMode) diagnostic(line);
}

}  // namespace om
