#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// Starts the mastery round of a level.
class DemoFluencyButtonView : public Sprite {
 public:
  explicit DemoFluencyButtonView(int level);
};

}  // namespace om
