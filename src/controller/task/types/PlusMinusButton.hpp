#pragma once

#include "platform/Picture.hpp"

namespace om {

// Adds or removes a group: raises "SLIDER_PLUS_MINUS_CLICKED" with "+" or "-".
class PlusMinusButton : public Picture {
 public:
  explicit PlusMinusButton(bool plus);
};

}  // namespace om
