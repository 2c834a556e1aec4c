/*
 * Pins down the helpers for text, numbers and lists with tables of inputs and expected results.
 * Numbers split into place values are joined with spaces, so that one string shows the parts and
 * their order. The random lists are checked by what must hold for each draw, not by a fixed order.
 */
#include <gmock/gmock.h>

#include <set>

#include "model/AppModel.hpp"
#include "platform/network/Json.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/MathUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;

std::string joined(const std::vector<std::string>& parts) {
  std::string text;
  for (const auto& part : parts) text += (text.empty() ? "" : " ") + part;
  return text;
}

TEST(StringUtilTest, SeparatesPlaceValues) {
  // `min` is the number of last digits that stay together: with 2, "345" gives 300 and 45. Zeros
  // are dropped unless the number is 0, decimals come digit by digit after the point, and words
  // pass unchanged.
  const struct {
    const char* value;
    std::size_t min;
    const char* parts;
  } cases[] = {{"345", 1, "300 40 5"},
               {"345", 2, "300 45"},
               {"305", 1, "300 5"},
               {"1010", 2, "1000 10"},
               {"1000", 2, "1000"},
               {"0", 1, "0"},
               {"", 1, ""},
               {"12.05", 1, "10 2 . 0 5"},
               {"0.25", 1, "0 . 2 5"},
               {"+", 1, "+"},
               {"equals", 1, "equals"},
               {"45", 2, "45"},
               {"2000000000", 1, "2000000000"}};
  for (const auto& test : cases)
    EXPECT_EQ(joined(StringUtil::separate(test.value, test.min)), test.parts) << test.value;
}

TEST(StringUtilTest, KeepsZerosWhereAsked) {
  // `places` fills up decimals that are there, so "3.4" with 2 gets a zero, but "305" gets no
  // point.
  const struct {
    const char* value;
    std::size_t places;
    const char* parts;
  } cases[] = {{"305", 1, "300 0 5"}, {"1000", 1, "1000 0 0 0"}, {"3.4", 2, "3 . 4 0"},
               {".5", 1, "0 . 5"},    {"12.3", 1, "10 2 . 3"},   {"", 1, ""}};
  for (const auto& test : cases) {
    EXPECT_EQ(joined(StringUtil::separateWithZeroes(test.value, test.places)), test.parts) << test.value;
  }
}

TEST(StringUtilTest, SeparatesDecimalsIntoFullValues) {
  // Here the point belongs to the value, as in ".05". Dropped zeros come back as "0" when `zeros`
  // is set, and `places` then pads even a whole number: "3" with 2 gives "3 0 0".
  const struct {
    const char* value;
    bool zeros;
    std::size_t places;
    const char* parts;
  } cases[] = {{"3.45", false, 0, "3 .4 .05"},   {"0.305", false, 0, "0 .3 .005"}, {"0.305", true, 0, "0 .3 0 .005"},
               {"12.05", true, 0, "10 2 0 .05"}, {"3", true, 2, "3 0 0"},          {"3.4", true, 3, "3 .4 0 0"},
               {"45", false, 0, "40 5"},         {"305", true, 0, "300 0 5"}};
  for (const auto& test : cases) {
    EXPECT_EQ(joined(StringUtil::separateWithFullDecimalValues(test.value, 1, test.zeros, test.places)), test.parts)
        << test.value;
  }
}

TEST(StringUtilTest, JoinsPartsBeyondWhatAnIntHolds) {
  // The first two parts make 2147483647, the largest 32-bit int, and the next one goes beyond it.
  EXPECT_EQ(StringUtil::joinParts({"2000000000", "147483647", "1", ".", "5"}), "2147483648.5");
}

TEST(StringUtilTest, KnowsSignsAndTheirWords) {
  EXPECT_EQ(StringUtil::sign("÷"), "divide");
  // A text without a word of its own comes back as it is.
  EXPECT_EQ(StringUtil::sign("*"), "*");
  for (const char* sign : {"x", "!<", "plus"}) EXPECT_TRUE(StringUtil::isSign(sign)) << sign;
  for (const char* other : {"5", "*", "f", ""}) EXPECT_FALSE(StringUtil::isSign(other)) << other;
}

TEST(StringUtilTest, GroupsThousands) {
  // Zero gives an empty text, and zeros inside a group are kept: 1005 is "1,005".
  const std::pair<std::uint32_t, const char*> cases[] = {
      {0, ""}, {999, "999"}, {1005, "1,005"}, {100200, "100,200"}, {1000000, "1,000,000"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(StringUtil::addCommaToNumber(number), text);
}

TEST(GeneralUtilTest, RoundsHalvesUpwards) {
  EXPECT_EQ(GeneralUtil::setPrecision(0.1 + 0.2, 2), 0.3);
  // Halves go towards the larger number, so -2.5 becomes -2 and not -3.
  EXPECT_EQ(GeneralUtil::setPrecision(-2.5, 0), -2);
  EXPECT_EQ(GeneralUtil::roundDecimal(1.75, 1), 1.8);
  // The double nearest to 1.005 lies slightly below it, so this is no half and rounds down.
  EXPECT_EQ(GeneralUtil::roundDecimal(1.005, 2), 1);
}

TEST(GeneralUtilTest, ShufflesEveryNumberInOnce) {
  std::set<std::vector<int>> orders;
  for (int i = 0; i < 200; ++i) {
    const auto list = GeneralUtil::getRandomList(5, true);
    EXPECT_THAT(list, ::testing::UnorderedElementsAre(0, 1, 2, 3, 4));
    // The flag keeps 0 from the front.
    EXPECT_NE(list.front(), 0);
    orders.insert(list);
  }
  // Of the 120 orders of five numbers, 96 don't start with 0, so 200 draws pass 10 easily unless
  // the shuffle is stuck.
  EXPECT_GT(orders.size(), 10U);
  // With a single number nothing else can lead, so 0 may stay in front.
  EXPECT_THAT(GeneralUtil::getRandomList(1, true), ElementsAre(0));
  EXPECT_THAT(GeneralUtil::getRandomList(0), ElementsAre());
}

TEST(GeneralUtilTest, FindsWhatIsEqualAsNumberOrText) {
  const Json list = Json::parse(R"([{"id": "x"}, {"id": 5}, {"id": "5", "name": "b"}])");
  // The number 5 matches the text "5", and the first match wins over the exact text behind it.
  EXPECT_EQ(GeneralUtil::findObjectInArray(list, "id", "5"), list[1]);
  EXPECT_TRUE(GeneralUtil::findObjectInArray(list, "id", "7").is_null());
  EXPECT_THAT(GeneralUtil::getAllIndices(std::vector<std::string>{"+", "5", "+"}, "+"), ElementsAre(0, 2));
}

TEST(MathUtilTest, ReckonsSizes) {
  // The side is rounded up: 17 units don't fit into 4 * 4 = 16, so it takes 5.
  const std::pair<int, int> squares[] = {{1, 1}, {16, 4}, {17, 5}};
  for (const auto& [units, side] : squares) EXPECT_EQ(MathUtil::getSquareSideLength(units), side);
  // Goes up to the next power, not to the nearest: 8.5 gives 16.
  const std::pair<double, int> powers[] = {{1, 1}, {8, 8}, {8.5, 16}, {1000, 1024}};
  for (const auto& [number, power] : powers) EXPECT_EQ(MathUtil::getClosestPowerOfTwo(number), power);
}

}  // namespace
}  // namespace om
