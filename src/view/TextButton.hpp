#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// A button with a few words on it.
class TextButton : public Sprite {
 public:
  static constexpr double HEIGHT = 48;

  explicit TextButton(const std::string& label);
};

}  // namespace om
