#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace om {

// Numbers travel through the program as decimal texts; these are the only ways between the two.

// The shortest text that reads back as the same number: "0.3", "12", "1e+21", "NaN". Never a locale's comma.
[[nodiscard]] std::string numberText(double number);
[[nodiscard]] inline std::string numberText(int number) { return std::to_string(number); }

// Blanks around it are allowed; the empty text is 0; whatever else is no number gives NaN.
[[nodiscard]] double toNumber(std::string_view text);
// A non-empty text that reads as a number.
[[nodiscard]] bool isNumber(std::string_view text);
[[nodiscard]] bool sameNumber(std::string_view one, std::string_view other);  // ".7" and "0.7"
// The whole number at the front of the text, its fraction cut: "12.7" is 12, "x" and "" are 0. Wraps at 32 bits.
[[nodiscard]] std::int32_t toInt(std::string_view text);
[[nodiscard]] std::int32_t toInt(double number);  // NaN and the infinite ones are 0

// Without the blanks and line ends around it.
[[nodiscard]] std::string_view trimmed(std::string_view text);

[[nodiscard]] double roundHalfUp(double number);  // 2.5 is 3, -2.5 is -2
[[nodiscard]] double cut(double number);          // towards zero

}  // namespace om
