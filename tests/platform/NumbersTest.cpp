/*
 * Checks with tables of cases how numbers become text and text becomes numbers, how halves round,
 * and which JSON is refused. The JSON helpers convert between texts and numbers too, so a quoted
 * "45" reads as 45.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"

namespace om {

TEST(NumbersTest, WritesTheShortestText) {
  // The edges matter most: minus zero loses its sign, and exponents begin below 0.000001 and from
  // 1e21 on.
  const std::pair<double, const char*> cases[] = {{0, "0"},
                                                  {-0.0, "0"},
                                                  {7, "7"},
                                                  {1000, "1000"},
                                                  {0.1 + 0.2, "0.30000000000000004"},
                                                  {0.3, "0.3"},
                                                  {-2.5, "-2.5"},
                                                  {3.05, "3.05"},
                                                  {0.000001, "0.000001"},
                                                  {1e-7, "1e-7"},
                                                  {1e21, "1e+21"},
                                                  {1.25e22, "1.25e+22"},
                                                  {123456789012345680000.0, "123456789012345680000"},
                                                  {NAN, "NaN"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(numberText(number), text);
}

TEST(NumbersTest, ReadsTexts) {
  // toNumber wants the whole text to be a number, while toInt takes the digits it starts with:
  // "45a" gives NaN and 45, "1,5" gives NaN and 1. An empty text is no number, yet reads as 0.
  const struct {
    const char* text;
    bool is;
    double number;
    int whole;
  } cases[] = {{"12.7", true, 12.7, 12},  {"-3", true, -3, -3},   {" 5 ", true, 5, 5},  {".5", true, 0.5, 0},
               {"5.", true, 5, 5},        {"", false, 0, 0},      {"x", false, NAN, 0}, {"45a", false, NAN, 45},
               {"1e3", true, 1000, 1000}, {"+", false, NAN, 0},   {"-", false, NAN, 0}, {"1,5", false, NAN, 1},
               {"inf", false, NAN, 0},    {"0x10", false, NAN, 0}};
  for (const auto& [text, is, number, whole] : cases) {
    EXPECT_EQ(isNumber(text), is) << text;
    // NaN equals nothing, not even itself, so it needs its own check.
    if (std::isnan(number)) {
      EXPECT_TRUE(std::isnan(toNumber(text))) << text;
    } else {
      EXPECT_EQ(toNumber(text), number) << text;
    }
    EXPECT_EQ(toInt(text), whole) << text;
  }
  // This is 2^32 + 1, which wraps round to 1 in 32 bits.
  EXPECT_EQ(toInt(4294967297.0), 1);
}

TEST(NumbersTest, RoundsHalvesAsNamed) {
  EXPECT_EQ(roundHalfUp(2.5), 3);
  // Halves go up towards the larger number, not away from zero.
  EXPECT_EQ(roundHalfUp(-2.5), -2);
  EXPECT_EQ(cut(-2.7), -2);
}

TEST(JsonTest, RefusesWhatBreaksTheLimits) {
  EXPECT_FALSE(parseJson("{\"a\": "));
  // A hundred nested arrays are too deep, but the same brackets inside a string are plain text and
  // don't count.
  EXPECT_FALSE(parseJson(std::string(100, '[') + std::string(100, ']')));
  EXPECT_TRUE(parseJson("{\"a\": \"" + std::string(100, '[') + "\"}"));
  EXPECT_EQ(asInt(member(*parseJson("{\"b\": \"45\"}"), "b")), 45);
  EXPECT_EQ(asText(member(*parseJson("{\"b\": 0.5}"), "b")), "0.5");
  // Asking an array for a named member gives null instead of failing.
  EXPECT_TRUE(member(*parseJson("[1]"), "b").is_null());
}

}  // namespace om
