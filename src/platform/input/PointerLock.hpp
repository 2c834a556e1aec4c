#pragma once

#include <set>
#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// Keeps the pointer from everything inside an object while there is a reason to.
class PointerLock {
 public:
  explicit PointerLock(const Ref<Sprite>& object) : _object(object) {}

  void set(const std::string& reason, bool holds);
  void clear();  // all reasons
  [[nodiscard]] bool locked() const { return !_reasons.empty(); }

 private:
  void apply();

  Ref<Sprite> _object;
  std::set<std::string> _reasons;
};

}  // namespace om
