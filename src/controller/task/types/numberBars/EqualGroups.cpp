/*
 * Finds the parts of a product or quotient by their place around the signs, and writes the row of
 * equal bars from them. The positions belong to the sentence, while the values come in separately,
 * so the same EqualGroups can draw the task or the pupil's answers.
 */
#include "controller/task/types/numberBars/EqualGroups.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

// "multiply" or "equals"
int positionOf(const std::string& word, const Sentence& sentence) {
  const auto found = std::find_if(sentence.begin(), sentence.end(),
                                  [&](const Token& token) { return StringUtil::sign(token.first()) == word; });
  return found == sentence.end() ? -1 : static_cast<int>(found - sentence.begin());
}

// On the other side of the equals sign.
int resultOf(int equals, int sign) { return equals < 0 ? -1 : equals > sign ? equals + 1 : equals - 1; }

}  // namespace

int EqualGroups::equalsIn(const Sentence& sentence) { return positionOf("equals", sentence); }

EqualGroups EqualGroups::ofProduct(const Sentence& sentence) {
  const int sign = positionOf("multiply", sentence);
  const int equals = equalsIn(sentence);
  // The sentence must contain the sign, as the other positions are counted from it. 3 x 4 = 12
  // gives groups 0, amount 2, whole 4; 12 = 3 x 4 gives 2, 4 and 0.
  return {.groups = sign - 1, .amount = sign + 1, .whole = resultOf(equals, sign), .equals = equals, .sign = sign};
}

EqualGroups EqualGroups::ofQuotient(const Sentence& sentence) {
  const int sign = positionOf("divide", sentence);
  const int equals = equalsIn(sentence);
  return {.groups = sign + 1, .amount = resultOf(equals, sign), .whole = sign - 1, .equals = equals, .sign = sign};
}

Sentence EqualGroups::bars(const std::vector<std::string>& values) const {
  const auto valueAt = [&](int position) {
    return position < 0 ? std::string() : values.at(static_cast<std::size_t>(position));
  };
  const std::string each = valueAt(amount);
  const int least = equals < 0 ? 1 : 0;  // something must be seen
  // Without an amount there is no group at all; otherwise 120 groups are cut to 100.
  const int count = each.empty() ? 0 : std::clamp(toInt(valueAt(groups)), least, MOST);
  Sentence row(static_cast<std::size_t>(count), Token(each));
  Sentence other;
  if (const std::string all = valueAt(whole); !all.empty()) other.emplace_back(all);
  // 12 = 3 x 4 puts "12 =" before the groups, 3 x 4 = 12 puts "= 12" after them.
  if (equals >= 0) other.insert(wholeFirst() ? other.end() : other.begin(), Token("="));
  row.insert(wholeFirst() ? row.begin() : row.end(), other.begin(), other.end());
  return row;
}

}  // namespace om
