/*
 * Takes written numbers apart into the values of their places and puts them together again, and
 * translates signs into words. The three ways of separating share split for the point, and differ
 * in whether zeros are kept and whether decimals are bare digits or full values such as ".07".
 * They work on text and not on numbers, so zeros at the end of a decimal survive. joinParts is the
 * way back for lists with a "." of their own.
 */
#include "utils/StringUtil.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "constants/Constants.hpp"
#include "platform/Numbers.hpp"
#include "utils/MathUtil.hpp"

namespace om::StringUtil {
namespace {

using Parts = std::vector<std::string>;

constexpr std::array<std::pair<std::string_view, std::string_view>, 10> WORDS = {{{"+", "plus"},
                                                                                  {"-", "minus"},
                                                                                  {"x", "multiply"},
                                                                                  {"÷", "divide"},
                                                                                  {"=", "equals"},
                                                                                  {"<", "less"},
                                                                                  {">", "greater"},
                                                                                  {"!=", "notEquals"},
                                                                                  {"!<", "notLess"},
                                                                                  {"!>", "notGreater"}}};

// Whatever toNumber cannot read counts as a word.
bool isWord(std::string_view value) { return std::isnan(toNumber(value)); }

// The text before the point and the digits after it.
std::pair<std::string_view, std::string_view> split(std::string_view value) {
  const auto point = value.find('.');
  if (point == std::string_view::npos) return {value, {}};
  return {value.substr(0, point), value.substr(point + 1)};
}

// Takes off the highest place until no more than min digits are left: 352 with min 1 gives 300,
// 50, 2, and with min 2 gives 300, 52. Zeros inside are skipped, so 305 gives 300, 5. min must be
// at least 1, as the text never gets shorter than one digit.
void addWholeParts(Parts& parts, std::string_view value, std::size_t min) {
  double rest = isWord(value) ? 0 : toInt(value);
  for (std::string text = numberText(rest); text.size() > min; text = numberText(rest)) {
    const double place = std::pow(10, text.size() - (rest < 0 ? 2 : 1));
    const double part = std::floor(rest / place) * place;
    parts.push_back(numberText(part));
    rest -= part;
  }
  // A rest of 0 is added only for the very text "0". For "0.5" nothing is added, and the callers
  // put in the "0" before the point.
  if (rest > 0 || value == "0") parts.push_back(numberText(rest));
}

// Unlike addWholeParts this keeps the zeros, each as a single "0": 305 gives 300, 0, 5.
void addEveryDigit(Parts& parts, std::string_view whole) {
  for (std::size_t i = 0; i < whole.size(); ++i) {
    if (!isNumber(whole.substr(i, 1))) continue;
    const std::size_t zeros = whole[i] == '0' ? 0 : whole.size() - 1 - i;
    parts.push_back(whole[i] + std::string(zeros, '0'));
  }
}

// The sizes are unsigned, so without the comparison a longer decimal would ask for a huge number
// of zeros.
void addZeros(Parts& parts, std::size_t digits, std::size_t wanted) {
  if (digits < wanted) parts.insert(parts.end(), wanted - digits, "0");
}

}  // namespace

std::string sign(std::string_view value) {
  const auto* const known =
      std::find_if(WORDS.begin(), WORDS.end(), [&](const auto& word) { return word.first == value; });
  return std::string(known == WORDS.end() ? value : known->second);
}

bool isSign(std::string_view value) {
  // Translated first, so that a symbol is looked up by its word. A text that is not in the table
  // is looked up as it is.
  return std::find(Constants::SIGNS.begin(), Constants::SIGNS.end(), sign(value)) != Constants::SIGNS.end();
}

bool isBracket(std::string_view value) { return value == "(" || value == ")"; }

// 'cat' becomes cat, but a text with a blank inside keeps its apostrophes, and so does a bare pair
// of them.
std::string withoutApostrophes(const std::string& text) {
  const bool isInside = text.size() > 2 && text.front() == '\'' && text.back() == '\'';
  return isInside && text.find(' ') == std::string::npos ? text.substr(1, text.size() - 2) : text;
}

// "352.07" with min 1 gives 300, 50, 2, ".", 0, 7. A word comes back as one part, since
// addWholeParts takes it for 0 and adds nothing.
std::vector<std::string> separate(std::string_view value, std::size_t min) {
  Parts parts;
  if (isWord(value)) parts.emplace_back(value);
  addWholeParts(parts, value, min);
  if (value.find('.') != std::string_view::npos) {
    if (parts.empty()) parts.emplace_back("0");
    parts.emplace_back(".");
    for (const char digit : split(value).second) parts.emplace_back(1, digit);
  }
  return parts;
}

// "305.4" with 2 decimal places gives 300, 0, 5, ".", 4, 0. A value without a point gets no
// decimals, whatever number of places is wanted.
std::vector<std::string> separateWithZeroes(std::string_view value, std::size_t maxDecimalPlaces) {
  Parts parts;
  const auto [whole, digits] = split(value);
  addEveryDigit(parts, whole);
  if (value.find('.') != std::string_view::npos) {
    if (parts.empty()) parts.emplace_back("0");
    parts.emplace_back(".");
    for (const char digit : digits) parts.emplace_back(1, digit);
    addZeros(parts, digits.size(), maxDecimalPlaces);
  }
  return parts;
}

// Here the point is no part of its own but belongs to the decimal values. "30.07" with min 1 gives
// 30, .07; with zeros and 3 places it gives 30, 0, 0, .07, 0.
std::vector<std::string> separateWithFullDecimalValues(std::string_view value, std::size_t min, bool includeZeroes,
                                                       std::size_t maxDecimalPlaces) {
  Parts parts;
  if (isWord(value)) parts.emplace_back(value);
  std::string text(value);
  // With the added ".0" a whole number runs through the decimals too: "7" with 2 places gives 7,
  // 0, 0. This must come before split, whose results point into text.
  if (includeZeroes && maxDecimalPlaces > 0 && text.find('.') == std::string::npos) text += ".0";
  const auto [whole, digits] = split(text);
  if (includeZeroes) {
    addEveryDigit(parts, whole);
  } else {
    addWholeParts(parts, value, min);
  }
  if (text.find('.') == std::string::npos) return parts;

  if (parts.empty()) parts.emplace_back("0");
  for (std::size_t i = 0; i < digits.size(); ++i) {
    if (digits[i] != '0') {
      parts.push_back("." + std::string(i, '0') + digits[i]);
    } else if (includeZeroes) {
      parts.emplace_back("0");
    }
  }
  if (includeZeroes) addZeros(parts, digits.size(), maxDecimalPlaces);
  return parts;
}

// Whole places are counted back from the point, decimals forward from it. In "352.07" the hundreds
// are at 3 - 1 - 2 = 0, a 3, and the hundredths at 2 - 1 = 1, a 7. A place that the number does
// not have gives 0, as a word does.
int digitAt(std::string_view value, Place place) {
  if (isWord(value)) return 0;
  const auto [whole, digits] = split(value);
  const int index = static_cast<int>(place);
  const int at = index >= 0 ? static_cast<int>(whole.size()) - 1 - index : -index - 1;
  const std::string_view part = index >= 0 ? whole : digits;
  return at >= 0 && at < static_cast<int>(part.size()) ? toInt(part.substr(static_cast<std::size_t>(at), 1)) : 0;
}

// Zeros at the end count: "2.50" has 2.
int decimalPlaces(std::string_view value) {
  const auto point = value.find('.');
  return point == std::string_view::npos ? 0 : static_cast<int>(value.size() - point - 1);
}

// Parts before the point are added up, those after it are strung together: 300, 50, 2, ".", 0, 7
// is "352.07". Decimals beyond the third are cut off, not rounded, and a point with nothing after
// it is dropped.
std::string joinParts(const std::vector<std::string>& parts) {
  constexpr std::size_t PLACES = 3;
  const auto point = std::find(parts.begin(), parts.end(), ".");
  double whole = 0;
  for (auto part = parts.begin(); part != point; ++part) whole += toInt(*part);
  std::string text = numberText(whole);
  if (point == parts.end()) return text;
  std::string digits;
  for (auto part = point + 1; part != parts.end(); ++part) digits += *part;
  return digits.empty() ? text : text + "." + digits.substr(0, PLACES);
}

// Works from the right, so that a comma does not shift the places still to come: 1234567 becomes
// 1234,567 and then 1,234,567. For 0 the text is empty.
std::string addCommaToNumber(std::uint32_t number) {
  if (number == 0) return "";
  std::string text = std::to_string(number);
  for (auto at = text.size(); at > 3; at -= 3) text.insert(at - 3, ",");
  return text;
}

std::string generateRandomString(std::size_t length) {
  constexpr std::string_view LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  std::string text(length, ' ');
  // random() stays below 1, so the index never reaches the size of LETTERS.
  for (char& letter : text) letter = LETTERS[static_cast<std::size_t>(MathUtil::random() * LETTERS.size())];
  return text;
}

}  // namespace om::StringUtil
