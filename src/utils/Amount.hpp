#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace om {

// A number as a task writes it: "7", "0.35", "3/4", "2 3/4". It is exact, and its parts stay as they were written: 2/4
// is as much as 1/2, but another text.
struct Amount {
  enum class Form : char { Number, Fraction, Mixed };

  int numerator = 0;  // of a mixed number with its wholes: 11 quarters
  int denominator = 1;
  Form form = Form::Number;

  // Nothing when the text is no number, or a fraction of nothing.
  [[nodiscard]] static std::optional<Amount> read(std::string_view text);
  // A task's three tokens: "3", "f", "4" is 3/4, and "3", "d", "10" is 0.3. Where the parts are no tenths or
  // hundredths, the decimal is rounded.
  [[nodiscard]] static std::optional<Amount> join(std::string_view above, std::string_view mark,
                                                  std::string_view below);
  [[nodiscard]] static bool isMark(std::string_view token) { return token == "f" || token == "d"; }

  [[nodiscard]] static bool isFraction(std::string_view text);          // or a mixed number
  [[nodiscard]] static std::string decimalOf(const std::string& text);  // 1/10 is 0.1; all else stays as it is

  [[nodiscard]] std::string text() const;
  [[nodiscard]] double value() const { return static_cast<double>(numerator) / denominator; }
  [[nodiscard]] int wholes() const { return numerator / denominator; }
  [[nodiscard]] int rest() const { return numerator % denominator; }                    // in parts of a whole
  [[nodiscard]] Amount mixed() const { return {numerator, denominator, Form::Mixed}; }  // 7/4 as "1 3/4"
  [[nodiscard]] bool isWhole() const { return rest() == 0; }
  [[nodiscard]] bool equals(const Amount& other) const;  // 0.5, 1/2 and 2/4 do; parts of nothing never

  // Exact, in the fewest parts, and below 0 if need be: a place on a line, or a distance.
  friend Amount operator+(const Amount& a, const Amount& b);
  friend Amount operator-(const Amount& a, const Amount& b);
  friend Amount operator*(const Amount& a, const Amount& b);
  friend Amount operator/(const Amount& a, const Amount& b);  // not by 0
  friend bool operator<(const Amount& a, const Amount& b);
};

}  // namespace om
