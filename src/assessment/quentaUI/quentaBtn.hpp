#pragma once

#include <functional>

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// Makes a picture a button of the assessment. It begins switched off.
class quentaBtn : public Sprite {
 public:
  enum class State : char { On, Off, Hidden };  // Off: pale, and nothing happens

  explicit quentaBtn(const Ref<Sprite>& art);

  std::function<void()> released;  // over it, wherever the press began

  void setState(State state);
  [[nodiscard]] State state() const { return _state; }

 private:
  State _state = State::Off;
};

}  // namespace om::assessment
