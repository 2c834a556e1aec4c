#pragma once

#include "platform/scene/Model.hpp"

namespace om {

// Small things that fly apart and are gone.
class Sparks : public Node {
 public:
  explicit Sparks(bool stageCelebration = false);
};

}  // namespace om
