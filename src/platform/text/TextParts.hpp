#pragma once

#include <optional>

#include "platform/Listeners.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/text/Text.hpp"
#include "platform/text/TextEditing.hpp"
#include "platform/text/TextLayout.hpp"

namespace om {

// What a text field keeps. For the sources of Text alone.
struct Text::Parts {
  std::string text;
  std::optional<std::string> markup;
  MarkupStyles styles;
  TextFormat format;
  StyledText content;
  double width = 0;
  double height = 0;
  bool wraps = true;

  bool input = false;
  TextEditing editing;
  double pressed = -1;  // when the pointer last was
  bool masked = false;
  bool focused = false;
  bool caretShown = false;
  Connection blinking;
  Point scroll;  // how far the text has been moved out of the field, so that the caret is in it
  Listeners<TextNotice> listeners;

  std::optional<TextLayout> layout;  // made when it is asked for, from what is above

  [[nodiscard]] const TextLayout& laidOut();
  [[nodiscard]] StyledText shown() const;  // a password as dots
  [[nodiscard]] Point size();              // of the field
  [[nodiscard]] Point origin() const { return Point{BORDER, BORDER} - scroll; }
  void showCaret();  // moves the text where needed
  [[nodiscard]] Rect caretPlace();
  void drawSelection(Canvas& canvas);
  void drawCaret(Canvas& canvas);
};

}  // namespace om
