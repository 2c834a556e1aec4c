/*
 * Turns doubles into short decimal texts, and texts back into doubles or 32-bit integers. Reading
 * rests on one scanner that measures the decimal number at the front of a text: the strict readers
 * want it to cover the whole trimmed text, while the integer reader takes just the part it covers.
 * Writing looks for the fewest digits that read back as the same double and then places the point
 * or an exponent.
 */
#include "platform/Numbers.hpp"

#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace om {

namespace {

bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }

// How many letters at the front form a decimal number; an exponent counts only when it is whole.
std::size_t numberLength(std::string_view text) {
  std::size_t at = 0;
  std::size_t digits = 0;
  const auto skipDigits = [&] {
    while (at < text.size() && isDigit(text[at])) ++at, ++digits;
  };
  if (at < text.size() && (text[at] == '-' || text[at] == '+')) ++at;
  skipDigits();
  if (at < text.size() && text[at] == '.') ++at, skipDigits();
  // Digits on either side of the point count together, so "5." and ".5" pass while "-" and "."
  // have length 0.
  if (digits == 0) return 0;
  const std::size_t mantissa = at;
  if (at < text.size() && (text[at] == 'e' || text[at] == 'E')) {
    ++at;
    if (at < text.size() && (text[at] == '-' || text[at] == '+')) ++at;
    digits = 0;
    skipDigits();
    if (digits > 0) return at;
  }
  // The exponent turned out to have no digits: "3e+" gives 1, whereas "12e5" gives 4 above.
  return mantissa;
}

// The significant digits and the power of ten of the first one, as short as reading back allows.
struct Shortest {
  std::string digits;
  int exponent;
};

Shortest shortest(double number) {
  std::array<char, 40> text{};
  // The precision counts digits after the first one. At 16 there are 17 significant digits, enough
  // to tell any two doubles apart, so the last round fits if no earlier one did.
  for (int precision = 0; precision < 17; ++precision) {
    std::snprintf(text.data(), text.size(), "%.*e", precision, number);
    if (std::strtod(text.data(), nullptr) == number) break;
  }
  const std::string whole = text.data();
  const auto exponent = whole.find('e');
  std::string digits = whole.substr(0, exponent);
  std::erase(digits, '.');
  return {digits, std::atoi(whole.c_str() + exponent + 1)};
}

}  // namespace

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view BLANKS = " \t\r\n";
  const auto first = text.find_first_not_of(BLANKS);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

std::string numberText(double number) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  if (number == 0) return "0";
  if (number < 0) return "-" + numberText(-number);
  const auto [digits, exponent] = shortest(number);
  const int count = static_cast<int>(digits.size());
  // 1.5e-7 has the digits "15" and the exponent -7 and becomes "1.5e-7"; the minus comes from
  // to_string.
  if (exponent >= 21 || exponent < -6) {
    const std::string fraction = count > 1 ? "." + digits.substr(1) : "";
    return digits.substr(0, 1) + fraction + (exponent > 0 ? "e+" : "e") + std::to_string(exponent);
  }
  // 0.05 has the digit "5" and the exponent -2, so one zero follows the point.
  if (exponent < 0) return "0." + std::string(static_cast<std::size_t>(-exponent - 1), '0') + digits;
  // 1200 has the digits "12" and the exponent 3, so two zeros are added; 12.5 has "125" and 1 and
  // is split below after two digits.
  if (count <= exponent + 1) return digits + std::string(static_cast<std::size_t>(exponent + 1 - count), '0');
  return digits.substr(0, static_cast<std::size_t>(exponent) + 1) + "." +
         digits.substr(static_cast<std::size_t>(exponent) + 1);
}

double toNumber(std::string_view text) {
  text = trimmed(text);
  if (text.empty()) return 0;
  // Without this check strtod would also take "inf" or "0x10".
  if (numberLength(text) != text.size()) return std::nan("");
  return std::strtod(std::string(text).c_str(), nullptr);
}

bool isNumber(std::string_view text) {
  text = trimmed(text);
  return !text.empty() && numberLength(text) == text.size();
}

bool sameNumber(std::string_view one, std::string_view other) {
  return isNumber(one) && isNumber(other) && toNumber(one) == toNumber(other);
}

std::int32_t toInt(std::string_view text) {
  text = trimmed(text);
  return toInt(std::strtod(std::string(text.substr(0, numberLength(text))).c_str(), nullptr));
}

std::int32_t toInt(double number) {
  if (!std::isfinite(number)) return 0;
  // The remainder lies within 2^32 of zero and so fits 64 bits; the unsigned cast then wraps it:
  // 4294967297 gives 1, 2147483648 gives -2147483648.
  const double wrapped = std::fmod(std::trunc(number), 4294967296.0);
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(static_cast<std::int64_t>(wrapped)));
}

double roundHalfUp(double number) { return std::floor(number + 0.5); }
double cut(double number) { return std::trunc(number); }

}  // namespace om
