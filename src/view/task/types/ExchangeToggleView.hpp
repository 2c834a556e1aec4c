#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// A circle with a place value on it.
class ExchangeToggleView : public Sprite {
 public:
  explicit ExchangeToggleView(const std::string& value);

  void setValue(const std::string& value);
  void fadeTo(double alpha);  // the number stays easier to see than the circle

 private:
  Ref<Sprite> _circle;
  Ref<Sprite> _number;
};

}  // namespace om
