#pragma once

#include <functional>

#include "platform/display/Sprite.hpp"

namespace om {

// Rises from below and waits to be pressed. Over a finished task, only it and the top bar take clicks while it shows.
class GoButton : public Owner {
 public:
  enum class Over : char { Task, Board, Demonstration };
  GoButton(Ref<Sprite> layer, std::function<void()> pressed, Over over = Over::Task);

  void show();
  void enable(bool enable);  // else it shows, but can't be pressed
  void takeAway();

 private:
  void blink();
  void hover(bool over);

  Ref<Sprite> _layer;
  std::function<void()> _pressed;
  double _shownY;
  Ref<Sprite> _button;
  Ref<Sprite> _blocker;  // empty over the board
  Owner _blinking;
  bool _hovered = false;
};

}  // namespace om
