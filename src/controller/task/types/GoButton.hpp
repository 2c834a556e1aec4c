#pragma once

#include <functional>

#include "platform/display/Sprite.hpp"

namespace om {

// Rises over a finished task and waits to be pressed. While it shows, only it and the top bar take clicks.
class GoButton : public Owner {
 public:
  GoButton(Ref<Sprite> layer, std::function<void()> pressed);

  void show();
  void takeAway();

 private:
  void blink();
  void hover(bool over);

  Ref<Sprite> _layer;
  std::function<void()> _pressed;
  Ref<Sprite> _button;
  Ref<Sprite> _blocker;
  Owner _blinking;
  bool _hovered = false;
};

}  // namespace om
