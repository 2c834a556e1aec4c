#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The solutions that the pupil has found before, as small pictures at the left edge. Each comes out under the pointer.
class SolvedAnswers : public Sprite {
 public:
  // Draws the display and sends the picture to its place, in so many seconds. The pupil can use it when it is there.
  void keep(Sprite& display, double seconds);

 private:
  void wire(const Ref<Sprite>& thumbnail);
};

}  // namespace om
