#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// A dashed line across the stage that darkens all above it. Its foot is at y = 0.
class HeightLine : public Sprite {
 public:
  HeightLine();
};

}  // namespace om
