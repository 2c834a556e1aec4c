/*
 * Checks the helpers that prepare text for display: commas in numbers, capitals, and signs written
 * as entities or tags.
 */
#include "assessment/quentaUI/quentaTools.hpp"

#include <gtest/gtest.h>

#include "tests/support/TestPlatform.hpp"

namespace om::assessment {
namespace {

TEST(QuentaToolsTest, NumbersGetTheirCommas) {
  // The commas are counted leftwards from the decimal point. What was typed stays otherwise, even
  // leading zeros or a point at the end.
  for (const auto& [typed, shown] : std::vector<std::pair<const char*, const char*>>{{"300000.125", "300,000.125"},
                                                                                     {"123", "123"},
                                                                                     {".5", ".5"},
                                                                                     {"5.", "5."},
                                                                                     {"0010000", "0,010,000"},
                                                                                     {"", ""}}) {
    EXPECT_EQ(quentaTools::formatNumber(typed), shown);
  }
}

TEST(QuentaToolsTest, AWindowHasOneCapital) {
  // Ñ and É take two bytes in UTF-8, so changing single bytes would not do. × and ÷ lie among the
  // accented letters in Unicode but have no case and must stay as they are.
  for (const auto& [written, shown] : std::vector<std::pair<const char*, const char*>>{
           {"WINTER 2", "Winter 2"}, {"OTOÑO", "Otoño"}, {"été", "Été"}, {"GROß×÷", "Groß×÷"}, {"", ""}}) {
    EXPECT_EQ(quentaTools::upperCase(written), shown);
  }
}

TEST(QuentaToolsTest, EntitiesBecomeSignsAndPassagesKeepTheirTags) {
  // Has to live as long as the texts are being made.
  const TestPlatform platform;
  EXPECT_EQ(quentaTools::makeText("3-2 &times; 4 &#247; 1&deg; 5<per>6")->text(), "3–2 × 4 ÷ 1° 5/6");
  EXPECT_EQ(quentaTools::makeText("<p>Sam\n ran.</p>")->text(), "Sam ran.");
}

}  // namespace
}  // namespace om::assessment
