/*
 * Shuts an object's children off from the pointer while at least one reason remains; a repeated
 * reason counts once.
 */
#include "platform/input/PointerLock.hpp"

namespace om {

void PointerLock::set(const std::string& reason, bool holds) {
  if (holds) {
    _reasons.insert(reason);
  } else {
    _reasons.erase(reason);
  }
  apply();
}

void PointerLock::clear() {
  _reasons.clear();
  apply();
}

void PointerLock::apply() { _object->setChildrenTakePointer(!locked()); }

}  // namespace om
