#pragma once

#include <map>
#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// A scroll arrow of the tray. While the pointer is over it, it shows its third picture and remembers its state.
class ArrowView : public Sprite {
 public:
  enum class State : char { None, Enabled, Disabled, Over };

  explicit ArrowView(const std::string& side);  // "Left" or "Right"
  void setState(State state);

 private:
  void show(State state);

  std::map<State, Ref<Sprite>> _pictures;
  State _state = State::None;  // never Over
};

}  // namespace om
