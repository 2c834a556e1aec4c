#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "platform/drawing/Geometry.hpp"

// What becomes of the values dropped into a blank, and whether they are the answer. All values are texts; the first of
// the accepted answers decides what a blank needs. Place parts are those of StringUtil::separate.
namespace om::FillRules {

using Answers = std::vector<std::string>;

// The blank on which a value is let go: the nearest to its middle, where the pointer holds it. Where that lies on
// several, the one whose own middle is nearest.
[[nodiscard]] std::optional<std::size_t> blankUnder(const Rect& dropped, const std::vector<Rect>& blanks);

// The limit of a blank gives way to its answers, and to what is wrong but as long: with 7 it takes all up to 9.
[[nodiscard]] int greatestDrop(int limit, const Answers& answers);

// --- A blank filled place by place. ---

// The one of several answers for which a dropped value is combined with the held one: the first, unless only a longer
// one leads on. Where 8 to 20 are right, 8 and then 10 are 10, but 10 and then 2 are 12.
[[nodiscard]] std::string answerMeant(const std::string& held, const std::string& dropped, const Answers& answers);

[[nodiscard]] int partsNeeded(const std::string& answer);  // of a decimal only the digits that are not 0
// 30 and then 4 are 34, 340 and then 20 are 320, 300 and then 45 are 345. A value that was complete is replaced, and
// any by a number as long as the answer: 8 and then 16 are 16. Of a decimal answer the digits are set one by one: 3.45
// and then 0.5 are 3.55.
[[nodiscard]] std::string combined(const std::string& held, const std::string& dropped, const std::string& answer);
[[nodiscard]] bool complete(const std::string& value, const std::string& answer, bool cards = false);
// The value keeps its digits and gets those of the other where it has none: 30 and 45 are 35.
[[nodiscard]] std::string withDigitsOf(const std::string& other, const std::string& value);
[[nodiscard]] std::string leadingDigit(const std::string& value);  // 300 and 0.03 are both 3

// solutionNo -1: any; beyond the last one: the last one. 3.40 is right for 3.4, and 0.5 for .5.
[[nodiscard]] bool correct(const std::string& value, const Answers& answers, int solutionNo = -1);
[[nodiscard]] int solutionOf(const std::string& value, const Answers& answers);  // -1 for a wrong value

// --- A blank that shows its value digit by digit, with a fixed number of decimals. ---

[[nodiscard]] std::string withDecimals(const std::string& value, int decimals);  // 3 and 3.4 with two: 3.00, 3.40
// Single digits of decimals are added: 3.40 and then 0.05 are 3.45.
[[nodiscard]] std::string combinedDigits(const std::string& held, const std::string& dropped, const std::string& answer,
                                         int decimals);
[[nodiscard]] bool completeDigits(const std::string& value, const std::string& answer);

// The digits still to come, counted from the right end of the number.
struct MissingDigits {
  int fromRight = 0;
  int count = 0;
  friend bool operator==(const MissingDigits&, const MissingDigits&) = default;
};
[[nodiscard]] MissingDigits missingDigits(const std::string& value, const std::string& answer);

}  // namespace om::FillRules
