#pragma once

#include <string>

#include "platform/drawing/Geometry.hpp"

namespace om {

class Sprite;

enum class Pointer : char {
  Press,
  Release,  // told to what lies under the pointer, wherever the press began
  Move,
  Click,  // press and release on the same object
  DoubleClick,
  Over,  // onto this object or one inside it; told again when moving between them
  Out,
  RollOver,  // onto the object as a whole; not passed on to containers
  RollOut,
  Wheel,
  Swipe,  // told to the stage
};

// Goes from the object under the pointer up through its containers to the stage.
struct PointerEvent {
  Pointer kind = Pointer::Move;
  Point stage;                 // where, on the stage
  Sprite* target = nullptr;    // the object under the pointer
  Sprite* listener = nullptr;  // the object whose listener is being called
  Point direction;             // Swipe: (-1, 0) to the left and so on; Wheel: y in lines, up is positive
  bool touch = false;

  // Containers further up are not told.
  void stop() const { stopped = true; }
  mutable bool stopped = false;
};

enum class Key : int {
  Backspace = 8,
  Tab = 9,
  Enter = 13,
  Escape = 27,
  Space = 32,
  End = 35,
  Home = 36,
  Left = 37,
  Up = 38,
  Right = 39,
  Down = 40,
  Delete = 46
};

struct KeyEvent {
  bool down = true;
  int code = 0;  // a Key, or the capital letter or digit of the key
  bool shift = false;
  bool control = false;
  bool repeat = false;  // by itself, for the key is held down

  [[nodiscard]] bool is(Key key) const { return code == static_cast<int>(key); }
};

enum class TextNotice : char { Changed, FocusIn, FocusOut };

}  // namespace om
