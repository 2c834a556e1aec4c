/*
 * Moves a caret and an anchor over letters that the caller owns and changes those letters on
 * typing and erasing. Both numbers count letters, and where they are equal nothing is selected.
 * The caller keeps them within the text when it calls select or moveTo.
 */
#include "platform/text/TextEditing.hpp"

namespace om {

void TextEditing::select(std::size_t anchor, std::size_t caret) {
  _anchor = anchor;
  _caret = caret;
}

void TextEditing::moveTo(std::size_t caret, bool extend) {
  _caret = caret;
  if (!extend) _anchor = caret;
}

void TextEditing::selectWord(const std::u32string& letters, std::size_t at) {
  // In "one two" with 5, the blank at 3 gives the begin 4, and no blank after gives the end 7. At
  // 0 there is nothing before to search, and 0 - 1 would wrap round.
  const auto before = at == 0 ? std::u32string::npos : letters.rfind(U' ', at - 1);
  select(before == std::u32string::npos ? 0 : before + 1, std::min(letters.find(U' ', at), letters.size()));
}

bool TextEditing::type(std::u32string& letters, std::u32string_view typed) {
  std::u32string added;
  std::copy_if(typed.begin(), typed.end(), std::back_inserter(added),
               [](char32_t letter) { return letter >= U' ' && letter != 0x7F; });
  if (added.empty()) return false;
  // With 1 to 3 selected in "abcd", typing "X" gives "aXd" and the caret 2.
  letters.replace(selectionBegin(), selectionEnd() - selectionBegin(), added);
  moveTo(selectionBegin() + added.size(), false);
  return true;
}

bool TextEditing::erase(std::u32string& letters, std::size_t begin, std::size_t end) {
  letters.erase(begin, end - begin);
  moveTo(begin, false);
  // Backspace at the beginning and Delete at the end come with an empty range, which is no change.
  return end > begin;
}

bool TextEditing::press(std::u32string& letters, const KeyEvent& key) {
  const bool selected = _caret != _anchor;
  const std::size_t before = _caret > 0 ? _caret - 1 : 0;
  const std::size_t after = std::min(_caret + 1, letters.size());
  if (key.is(Key::Backspace)) return erase(letters, selected ? selectionBegin() : before, selectionEnd());
  if (key.is(Key::Delete)) return erase(letters, selectionBegin(), selected ? selectionEnd() : after);

  // Without shift, an arrow first goes to that end of what is selected.
  const bool leaves = selected && !key.shift;
  if (key.is(Key::Left)) moveTo(leaves ? selectionBegin() : before, key.shift);
  if (key.is(Key::Right)) moveTo(leaves ? selectionEnd() : after, key.shift);
  if (key.is(Key::Home)) moveTo(0, key.shift);
  if (key.is(Key::End)) moveTo(letters.size(), key.shift);
  if (key.control && key.code == 'A') select(0, letters.size());
  return false;
}

}  // namespace om
