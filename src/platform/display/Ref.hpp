#pragma once

#include <memory>
#include <utility>

namespace om {

// Display objects are held jointly by the tree they stand in and by whoever keeps a Ref to them, so that
// taking one off the stage never destroys it under the hands of its user. Upwards in the tree use plain references.
template <class T>
using Ref = std::shared_ptr<T>;

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
  return std::make_shared<T>(std::forward<Arguments>(arguments)...);
}

}  // namespace om
