#include "assessment/quentaUI/quentaTools.hpp"

#include <gtest/gtest.h>

#include "assessment/quentaUI/ItemText.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om::assessment {
namespace {

TEST(QuentaToolsTest, NumbersGetTheirCommas) {
  for (const auto& [typed, shown] : std::vector<std::pair<const char*, const char*>>{{"300000.125", "300,000.125"},
                                                                                     {"123", "123"},
                                                                                     {".5", ".5"},
                                                                                     {"5.", "5."},
                                                                                     {"0010000", "0,010,000"},
                                                                                     {"", ""}}) {
    EXPECT_EQ(quentaTools::formatNumber(typed), shown);
  }
}

TEST(QuentaToolsTest, EntitiesBecomeSignsAndPassagesKeepTheirTags) {
  const TestPlatform platform;
  EXPECT_EQ(quentaTools::makeText("3-2 &times; 4 &#247; 1&deg; 5<per>6")->text(), "3–2 × 4 ÷ 1° 5/6");
  EXPECT_EQ(quentaTools::makeText("<p>Sam\n ran.</p>")->text(), "Sam ran.");
}

TEST(ItemTextTest, MeasuresItsLinesAndWraps) {
  const TestPlatform platform;
  const ItemText line("1 2");
  const ItemText fraction("Eat <f>{1}{2} of it");
  const ItemText longer("Eat <f>{1}{2} of it", ItemTextStyle{.width = 100});
  EXPECT_GT(fraction.height(), line.height());
  EXPECT_GT(longer.height(), fraction.height() + line.height() / 2);
  EXPECT_LE(longer.width(), 102);

  const ItemText blank("7 + <emptybox> = 12", ItemTextStyle{.blank = {80, 60}});
  EXPECT_EQ(blank.blank().width, 80);
  EXPECT_GE(blank.blank().y, 0);
  EXPECT_LE(blank.blank().y + 60, blank.height());
}

TEST(ItemTextTest, BrokenMarkupIsDrawnAsItStands) {
  const TestPlatform platform;
  for (const auto* const text : {"<f>{1", "<f>", "<f>{1}{", "<power>", "2<power>{", "<rpt>", "0.<rpt>{3", "<u>{a b",
                                 "?", "<f>{<f>{1}{2}}{3}", "3<power>{2", "}{", "<f>{}{}", "/", "1/", " ", ""}) {
    const ItemText shown(text, ItemTextStyle{.answerBox = 1});
    EXPECT_GE(shown.height(), 0) << text;
  }
}

}  // namespace
}  // namespace om::assessment
