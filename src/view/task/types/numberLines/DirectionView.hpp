#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// A word with an arrow above a number line: "3 LOWER" has it on the left, "3 HIGHER" on the right.
class DirectionView : public Sprite {
 public:
  explicit DirectionView(const std::string& word);
};

}  // namespace om
