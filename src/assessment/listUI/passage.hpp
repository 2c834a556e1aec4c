#pragma once

#include <string>

#include "assessment/Area.hpp"
#include "assessment/listUI/CustomScrollPane.hpp"
#include "platform/text/Text.hpp"

namespace om::assessment {

struct PassageStyle {
  double size = 20;  // of the letters
  double widthShare = area::PASSAGE_SHARE;
  bool fullHeight = true;  // else the ground under a short text ends with it
};

// A text to read, in a pane as high as the area allows. It scrolls when it is longer.
class passage : public CustomScrollPane {
 public:
  passage(const std::string& text, const PassageStyle& style);

  [[nodiscard]] const Ref<Text>& getScrollPaneTextField() const { return _textField; }

 private:
  Ref<Text> _textField;
};

}  // namespace om::assessment
