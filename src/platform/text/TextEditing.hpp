#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "platform/input/Input.hpp"

namespace om {

// What typing does to the letters of an input field. The caret stands before the letter of its number; between it and
// the anchor lies what is selected.
class TextEditing {
 public:
  [[nodiscard]] std::size_t caret() const { return _caret; }
  [[nodiscard]] std::size_t selectionBegin() const { return std::min(_caret, _anchor); }
  [[nodiscard]] std::size_t selectionEnd() const { return std::max(_caret, _anchor); }
  void select(std::size_t anchor, std::size_t caret);
  void moveTo(std::size_t caret, bool extend);
  void selectWord(const std::u32string& letters, std::size_t at);

  // Both tell whether the letters have changed.
  bool type(std::u32string& letters, std::u32string_view typed);
  bool press(std::u32string& letters, const KeyEvent& key);

 private:
  bool erase(std::u32string& letters, std::size_t begin, std::size_t end);

  std::size_t _caret = 0;
  std::size_t _anchor = 0;
};

}  // namespace om
