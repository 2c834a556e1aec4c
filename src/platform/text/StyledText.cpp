/*
 * Decodes text to letters with '\n' as the one line end and gives them a single look.
 */
#include "platform/text/StyledText.hpp"

#include "platform/text/Utf8.hpp"

namespace om {

std::u32string linesOf(std::string_view text) {
  std::u32string lines;
  char32_t before = 0;
  for (const char32_t letter : toLetters(text)) {
    // "\r\n" yields one '\n', "\n\r" two.
    if (letter != U'\n' || before != U'\r') lines += letter == U'\r' ? U'\n' : letter;
    before = letter;
  }
  return lines;
}

StyledText plainText(std::string_view text, const TextFormat& format) {
  return {linesOf(text), {{0, {.format = format}}}};
}

}  // namespace om
