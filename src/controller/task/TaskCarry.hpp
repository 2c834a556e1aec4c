#pragma once

#include "platform/input/Carry.hpp"
#include "view/task/Pulse.hpp"

namespace om {

// Carrying on the task screen: what is in the hand glows, and the screen knows of it.
class TaskCarry : public Carry {
 protected:
  void pickedUp(Sprite& object) override;
  void putDown() override;
  [[nodiscard]] Ref<Sprite> clickCatcher() override;

 private:
  Pulse _glow;
};

}  // namespace om
