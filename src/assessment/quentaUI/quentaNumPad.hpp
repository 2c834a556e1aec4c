#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// The keypad for typed numbers. Its keys begin switched on.
class quentaNumPad : public Sprite {
 public:
  explicit quentaNumPad(bool withPoint);

  std::function<void(const std::string& key)> pressed;  // "0" to "9", "." or "delete"

  void activate() { setActive(true); }
  void deactivate() { setActive(false); }

 private:
  void addKey(const std::string& name, const std::string& key);
  void setActive(bool active);

  std::vector<Ref<Sprite>> _keys;
  bool _active = false;
};

}  // namespace om::assessment
