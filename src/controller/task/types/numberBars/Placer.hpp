#pragma once

#include "platform/Sprite.hpp"

namespace om {

// Makes the bounds of a row reach its origin, wherever its items stand. Who counts the items of a row skips it.
class Placer : public Sprite {
 public:
  Placer() {
    graphics().rect({0, 0, 1, 1}, fill(0xFFFFFF, 0));
    setVisible(false);
  }
};

}  // namespace om
