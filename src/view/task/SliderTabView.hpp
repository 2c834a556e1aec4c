#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

class Picture;
class TextField;

// One tab on the edge of the tray: "10s". The chosen one is larger and of the tray's own wood.
class SliderTabView : public Sprite {
 public:
  explicit SliderTabView(const std::string& label);

  void choose(bool chosen);

 private:
  Ref<Picture> _back;
  Ref<TextField> _label;
};

}  // namespace om
