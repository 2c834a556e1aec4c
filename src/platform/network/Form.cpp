/*
 * Turns fields into form text and back. Writing encodes names and values before joining them, and
 * reading splits at the separators before decoding, so an "&" or "=" inside a value survives the
 * way there and back.
 */
#include "platform/network/Form.hpp"

#include <algorithm>

namespace om {

namespace {

constexpr std::string_view DIGITS = "0123456789ABCDEF";

std::string encoded(std::string_view text) {
  static constexpr std::string_view PLAIN = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._*";
  std::string result;
  for (const unsigned char letter : text) {
    if (PLAIN.find(static_cast<char>(letter)) != std::string_view::npos) {
      result += static_cast<char>(letter);
    } else if (letter == ' ') {
      result += '+';
    } else {
      // The upper and lower four bits each pick a digit: '&' is 0x26 and becomes "%26". The letter
      // must be unsigned, or bytes from 0x80 up would give a wrong index.
      result += {'%', DIGITS[letter >> 4U], DIGITS[letter & 15U]};
    }
  }
  return result;
}

// A "%" that no two digits follow stays as it is.
std::string decoded(std::string_view text) {
  const auto digit = [&](std::size_t at) {
    // A blank stands in past the end; it is no digit, so a "%" cut short is kept.
    const char letter = at < text.size() ? text[at] : ' ';
    return DIGITS.find(letter >= 'a' && letter <= 'f' ? static_cast<char>(letter - 'a' + 'A') : letter);
  };
  std::string result;
  for (std::size_t at = 0; at < text.size(); ++at) {
    const std::size_t high = digit(at + 1);
    const std::size_t low = digit(at + 2);
    if (text[at] == '%' && high != std::string_view::npos && low != std::string_view::npos) {
      // For "%26" this is 2 * 16 + 6 = 38, an '&'. The two digits are then skipped.
      result += static_cast<char>(high << 4U | low);
      at += 2;
    } else {
      result += text[at] == '+' ? ' ' : text[at];
    }
  }
  return result;
}

}  // namespace

std::string formText(const Fields& fields) {
  std::string text;
  for (const auto& [name, value] : fields) {
    if (!text.empty()) text += '&';
    text += encoded(name) + '=' + encoded(value);
  }
  return text;
}

Fields readForm(std::string_view text) {
  Fields fields;
  if (text.find('=') == std::string_view::npos) return fields;
  while (!text.empty()) {
    const std::string_view pair = text.substr(0, text.find('&'));
    // The last pair has no "&" after it, hence the min.
    text.remove_prefix(std::min(pair.size() + 1, text.size()));
    // The first "=" divides, later ones belong to the value. A pair without one is a name with an
    // empty value.
    const std::size_t equals = std::min(pair.find('='), pair.size());
    if (!pair.empty())
      fields[decoded(pair.substr(0, equals))] = decoded(pair.substr(std::min(equals + 1, pair.size())));
  }
  return fields;
}

}  // namespace om
