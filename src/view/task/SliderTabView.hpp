#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// One tab under the tray: "10s".
class SliderTabView : public Sprite {
 public:
  explicit SliderTabView(const std::string& label);
};

}  // namespace om
