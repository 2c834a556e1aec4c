#pragma once

#include <string_view>

#include "platform/pictures/Picture.hpp"

namespace om {

// A sign that comes in at a side of the stage, beneath the top bar, and goes out again.
class SidePanel : public Picture {
 public:
  enum class Side : char { Left, Right };
  SidePanel(std::string_view picture, Side side);

  void comeIn();  // nothing happens when it is in
  void goOut();   // and leaves its parent
  void write(std::string_view field, const std::string& text);

 private:
  [[nodiscard]] double outside() const;

  Side _side;
  bool _isIn = false;
};

}  // namespace om
