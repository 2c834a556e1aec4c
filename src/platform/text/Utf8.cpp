/*
 * Turns UTF-8 bytes into code points and back, putting U+FFFD where the input is invalid, so bad
 * text is replaced in both directions instead of being reported.
 */
#include "platform/text/Utf8.hpp"

#include <array>

namespace om {

namespace {

constexpr char32_t UNREADABLE = 0xFFFD;

bool isLetter(char32_t code) { return code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF); }

// Takes the first letter off the text.
char32_t takeLetter(std::string_view& text) {
  const auto first = static_cast<unsigned char>(text.front());
  text.remove_prefix(1);
  if (first < 0x80) return first;
  if (first < 0xC2 || first > 0xF4) return UNREADABLE;

  const int following = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
  // Keeps the value bits of the first byte: 5, 4 or 3 of them when 1, 2 or 3 bytes follow.
  char32_t code = first & (0x3FU >> following);
  for (int taken = 0; taken < following; ++taken) {
    // The byte that does not fit stays in the text and is read as the next start, so E2 82 41
    // gives U+FFFD and then A.
    if (text.empty() || (static_cast<unsigned char>(text.front()) & 0xC0U) != 0x80) return UNREADABLE;
    code = code << 6U | (static_cast<unsigned char>(text.front()) & 0x3FU);
    text.remove_prefix(1);
  }
  // Refuses a value written with more bytes than it needs: E0 80 80 comes to 0, below the 0x800 at
  // which three bytes begin.
  constexpr std::array<char32_t, 4> SMALLEST = {0, 0x80, 0x800, 0x10000};
  return code >= SMALLEST[following] && isLetter(code) ? code : UNREADABLE;
}

}  // namespace

std::u32string toLetters(std::string_view text) {
  std::u32string letters;
  letters.reserve(text.size());
  while (!text.empty()) letters += takeLetter(text);
  return letters;
}

std::string fromLetters(std::u32string_view letters) {
  std::string text;
  text.reserve(letters.size());
  for (char32_t letter : letters) {
    if (!isLetter(letter)) letter = UNREADABLE;
    const int following = letter < 0x80 ? 0 : letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    constexpr std::array<unsigned, 4> MARKS = {0, 0xC0, 0xE0, 0xF0};
    // For U+20AC two bytes follow: E0 with 2 gives E2, then the loop adds 82 and AC.
    text += static_cast<char>(MARKS[following] | letter >> (6U * following));
    for (int rest = following - 1; rest >= 0; --rest) {
      text += static_cast<char>(0x80U | (letter >> (6U * rest) & 0x3FU));
    }
  }
  return text;
}

}  // namespace om
