#pragma once

#include "platform/pictures/Picture.hpp"

namespace om {

// Adds or removes a group: raises "SLIDER_PLUS_MINUS_CLICKED" with "+" or "-".
class PlusMinusButton : public Picture {
 public:
  explicit PlusMinusButton(bool plus);
};

// Both, under the picture of an item.
class PlusMinusButtons {
 public:
  enum class Place : char { Middle, RightEnd };

  void show(Sprite& item, const Sprite& picture, Place place);  // again: places them anew
  void hide(Sprite& item);

 private:
  Ref<Sprite> _plus;
  Ref<Sprite> _minus;
};

}  // namespace om
