#pragma once

#include <string_view>

namespace om {

// A name on the bus together with the type of what travels with it, so that raisers and hearers agree when compiled.
// Names are matched by their text alone.
template <class Data = void>
struct EventName {
  std::string_view value;
};

}  // namespace om
