#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "utils/Place.hpp"

// Signs and numbers as texts, and the place values that numbers are made of.
namespace om::StringUtil {

// The word for a sign: "plus" for "+". It names the sign's picture and its sound. Any other text is its own word.
[[nodiscard]] std::string sign(std::string_view value);
// A sign or the word for one.
[[nodiscard]] bool isSign(std::string_view value);
[[nodiscard]] bool isBracket(std::string_view value);
// Apostrophes may stand around the words of "1 HIGHER", and so around a number, too: '32' is 32.
[[nodiscard]] std::string withoutApostrophes(const std::string& text);

// The place values that are not zero: 345 is 300, 40, 5; 12.05 is 10, 2, ".", 0, 5. With a min of 2 the last two digits
// stay together: 300, 45. What is no number stays whole.
[[nodiscard]] std::vector<std::string> separate(std::string_view value, std::size_t min = 1);
// Every digit of the whole part as its place value: 305 is 300, 0, 5; 3.4 is 3, ".", 4, and then zeros up to the number
// of places.
[[nodiscard]] std::vector<std::string> separateWithZeroes(std::string_view value, std::size_t maxDecimalPlaces = 1);
// Also the digits after the point as their full values: 3.45 is 3, .4, .05.
[[nodiscard]] std::vector<std::string> separateWithFullDecimalValues(std::string_view value, std::size_t min = 1,
                                                                     bool includeZeroes = false,
                                                                     std::size_t maxDecimalPlaces = 0);

// The digit at a place; 0 where the number has none.
[[nodiscard]] int digitAt(std::string_view value, Place place);

[[nodiscard]] int decimalPlaces(std::string_view value);  // digits after the point

// The number that place parts make together: 30 and 4 are 34; 3, ".", 0, 5 are 3.05. Up to three places.
[[nodiscard]] std::string joinParts(const std::vector<std::string>& parts);

// 1234567 is "1,234,567"; 0 is the empty text.
[[nodiscard]] std::string addCommaToNumber(std::uint32_t number);
[[nodiscard]] std::string generateRandomString(std::size_t length);  // letters and digits

}  // namespace om::StringUtil
