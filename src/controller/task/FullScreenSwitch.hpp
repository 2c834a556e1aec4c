#pragma once

#include "event/GlobalDispatcher.hpp"
#include "platform/display/Sprite.hpp"
#include "platform/machine/Host.hpp"

namespace om {

// Changes between full screen and a window, and tells the others. Tablets are always in full screen.
class FullScreenSwitch : public Owner {
 public:
  explicit FullScreenSwitch(Ref<Sprite> topBar);

  void toggle();
  void leaveSoon();  // only from plain full screen, not from the one in which the program starts

 private:
  void set(DisplayState state);

  Ref<Sprite> _topBar;
};

}  // namespace om
