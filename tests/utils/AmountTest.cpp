/*
 * Checks how Amount reads numbers, joins them from task tokens, writes them back and compares
 * them. An amount keeps its numerator and denominator as written, so "2/4" and "0.50" are not
 * reduced, yet equal amounts in other forms still match.
 */
#include "utils/Amount.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

TEST(AmountTest, KeepsWhatIsWrittenAndIsExact) {
  const struct {
    const char* text;
    int numerator;
    int denominator;
  } cases[] = {{"7", 7, 1},   {"0.35", 35, 100}, {"0.50", 50, 100}, {"12.05", 1205, 100},     {"3/4", 3, 4},
               {"2/4", 2, 4}, {"7/4", 7, 4},     {"2 3/4", 11, 4},  {"100.125", 100125, 1000}};
  // The whole part is folded in: "2 3/4" is 2 * 4 + 3 = 11 quarters.
  for (const auto& test : cases) {
    const auto amount = Amount::read(test.text);
    ASSERT_TRUE(amount) << test.text;
    EXPECT_EQ(amount->numerator, test.numerator) << test.text;
    EXPECT_EQ(amount->denominator, test.denominator) << test.text;
    EXPECT_EQ(amount->text(), test.text);
  }
}

TEST(AmountTest, RefusesWhatIsNoNumber) {
  // In the last text each number fits an int, but 999999999 * 999 + 1 does not.
  for (const char* text :
       {"", "x", "3/", "/4", "3/0", "1 /4", "-3", "3/4/5", "1e5", "99999999999", "999999999 1/999"}) {
    EXPECT_FALSE(Amount::read(text)) << text;
  }
}

TEST(AmountTest, JoinsTheTokensOfATask) {
  const struct {
    const char* above;
    const char* mark;
    const char* below;
    const char* text;
  } cases[] = {{"3", "f", "4", "3/4"},     {"3", "d", "10", "0.3"},  {"45", "d", "100", "0.45"},
               {"50", "d", "100", "0.50"}, {"13", "d", "10", "1.3"}, {"7", "d", "4", "1.8"}};
  for (const auto& test : cases) {
    // A refused join shows up as a wrong text instead of ending the run. Denominators of 10 and
    // 100 keep their digits, while 7 over 4 is 1.75 and is written as "1.8".
    EXPECT_EQ(Amount::join(test.above, test.mark, test.below).value_or(Amount()).text(), test.text);
  }
  EXPECT_FALSE(Amount::join("3", "d", "0"));
  EXPECT_FALSE(Amount::join("+", "f", "4"));
}

TEST(AmountTest, ComparesValuesNotTexts) {
  const auto equal = [](const char* a, const char* b) { return Amount::read(a)->equals(*Amount::read(b)); };
  EXPECT_TRUE(equal("0.5", "2/4"));
  EXPECT_TRUE(equal("1 1/2", "6/4"));
  EXPECT_TRUE(equal("0.50", "0.5"));
  EXPECT_FALSE(equal("1/3", "0.33"));
  // Multiplied crosswise, 0/0 and 1/4 would give 0 on both sides and seem equal.
  EXPECT_FALSE((Amount{0, 0}.equals({1, 4})));
}

}  // namespace
}  // namespace om
