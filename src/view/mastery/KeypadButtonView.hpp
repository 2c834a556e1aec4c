#pragma once

#include <string>

#include "platform/pictures/Picture.hpp"

namespace om {

// A key: "0" to "9", "Delete", or "Blank", which only fills its place.
class KeypadButtonView : public Sprite {
 public:
  explicit KeypadButtonView(const std::string& id) : _id(id) { add(make<Picture>("assets.ui.mastery.Key" + id)); }

  [[nodiscard]] const std::string& id() const { return _id; }

 private:
  std::string _id;
};

}  // namespace om
