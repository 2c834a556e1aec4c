#pragma once

#include <map>

#include "platform/display/Sprite.hpp"

namespace om {

// Fades whole screens in and out. One that is on its way counts as there already: a change of mind turns it back. What
// goes takes no clicks any more.
class ScreenFades {
 public:
  void show(Sprite& screen, bool shown);  // nothing happens when it is so already

 private:
  struct Fade : Owner {
    bool shown = false;  // at its end
  };
  std::map<const Sprite*, Fade> _running;
};

}  // namespace om
