#pragma once

#include <string>

#include "platform/display/Sprite.hpp"
#include "platform/drawing/Paint.hpp"

namespace om::assessment {

struct ItemTextStyle {
  double size = 30;
  double width = 942;  // at which it wraps
  Colour colour = 0x333333;
  int answerBox = 0;  // so many digits wide is the box for a lone "?"; 0: it stays a question mark
  Point blank = {};   // so much room is kept free for the first word "<emptybox>"; none: it is drawn
  bool reading = false;
};

// A text of an item, with its fractions, powers, roots and boxes (ItemMarkup.hpp). It measures as its lines do,
// whatever reaches out of them.
class ItemText : public Sprite {
 public:
  explicit ItemText(const std::string& text, const ItemTextStyle& style = {});

  [[nodiscard]] double width() const override { return _width * scaleX(); }
  [[nodiscard]] double height() const override { return _height * scaleY(); }
  // The top of its last line; an exponent or a fraction may begin above it.
  [[nodiscard]] double lastLine() const { return _lastLine; }
  [[nodiscard]] const Rect& blank() const { return _blank; }  // where an answer goes, in its own space

 private:
  double _width = 0;
  double _height = 0;
  double _lastLine = 0;
  Rect _blank;
};

}  // namespace om::assessment
