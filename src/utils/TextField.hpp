#pragma once

#include <string>

#include "platform/text/Text.hpp"

namespace om {

struct TextFieldStyle {
  Colour colour = 0;
  double size = 12;
  double width = 0;  // 0: as wide as the text
  bool multiline = false;
  bool markup = false;  // text inside <sup> is set in the superscript font
  bool input = false;
  Align align = Align::Left;
};

// A text in the application's font: make<TextField>("Password", TextFieldStyle{.colour = 0x999999, .size = 24}).
class TextField : public Text {
 public:
  explicit TextField(const std::string& text = "", const TextFieldStyle& style = {});
};

}  // namespace om
