/*
 * Checks the arithmetic of parts on bars and where the bars stand. Some operations keep the amount
 * and others keep the number of painted parts, and the cases pin down which does what, along with
 * the results for zero parts and zero paint.
 */
#include "controller/task/types/fractions/Parts.hpp"

#include <gmock/gmock.h>

#include "tests/controller/task/types/fractions/PrintParts.hpp"

namespace om::fractions {
namespace {

using ::testing::ElementsAre;

// Full bars are converted and the parts of the last bar keep their number: 7/3 is two bars and 1
// part, so fourths give 2 * 4 + 1 = 9. The amount may change, as from 2/3 to 2/2.
TEST(PartsTest, FullBarsStayFullWhenAllAreCutAnew) {
  const struct {
    Parts before;
    Parts after;
  } cases[] = {{{7, 3}, {9, 4}}, {{2, 3}, {2, 2}}, {{1, 1}, {2, 2}}, {{9, 4}, {7, 3}}, {{0, 5}, {0, 6}}};
  for (const auto& test : cases) EXPECT_EQ(test.before.cutInto(test.after.denominator), test.after);
}

TEST(PartsTest, TellsTheSameAmountInOtherParts) {
  EXPECT_EQ((Parts{3, 4}.in(8)), (Parts{6, 8}));
  EXPECT_EQ((Parts{4, 4}.in(1)), (Parts{1, 1}));
  // 3/4 would be 4.5 sixths, and only whole parts count.
  EXPECT_EQ((Parts{3, 4}.in(6)), std::nullopt);
  EXPECT_EQ((Parts{3, 4}.in(0)), std::nullopt);
  EXPECT_EQ((Parts{3, 0}.in(4)), std::nullopt);
}

TEST(PartsTest, FindsPartsInWhichAllBarsCanBeCounted) {
  EXPECT_EQ(commonParts({{1, 4}, {5, 6}, {1, 1}}), 12);
  EXPECT_EQ(commonParts({{3, 10}, {37, 100}}), 100);
  // 0 means that none were found. Size alone does not decide, as 100 is accepted above.
  EXPECT_EQ(commonParts({{7, 7}, {10, 10}}), 0) << "nobody counts 70 parts";
}

TEST(PartsTest, NeverHasLessThanNothing) {
  EXPECT_EQ((Parts{0, 4}.oneErased()), (Parts{0, 4}));
  EXPECT_EQ((Parts{9, 4}.oneBarLess()), (Parts{5, 4}));
  EXPECT_EQ((Parts{3, 4}.oneBarLess()), (Parts{0, 4}));
}

TEST(PartsTest, SpillsOverBars) {
  EXPECT_THAT(barsOf({0, 4}), ElementsAre(Parts{0, 4}));
  // Without emptyBar an exact number of wholes gets no bar beyond them, but 0/4 still gets one.
  EXPECT_THAT(barsOf({7, 4}), ElementsAre(Parts{4, 4}, Parts{3, 4}));
  EXPECT_THAT(barsOf({8, 4}), ElementsAre(Parts{4, 4}, Parts{4, 4}));
  EXPECT_THAT(barsOf({8, 4}, {.emptyBar = true}), ElementsAre(Parts{4, 4}, Parts{4, 4}, Parts{0, 4}));
  EXPECT_THAT(barsOf({7, 3}, {.uncutWholes = true}), ElementsAre(Parts{1, 1}, Parts{1, 1}, Parts{1, 3}));
  EXPECT_THAT(barsOf({3, 0}), ElementsAre(Parts{3, 0})) << "no parts at all";
}

TEST(PartsTest, StandsInRows) {
  const BarRows squares{.width = 200, .height = 200};
  EXPECT_EQ(squares.place(1), (Point{220, 0}));
  EXPECT_EQ(squares.place(2), (Point{0, 220}));
  EXPECT_EQ(squares.heightOf(2), 200);
  // Two rows of 200 with a gap of 20.
  EXPECT_EQ(squares.heightOf(3), 420);
  const BarRows longBars{.width = 864, .height = 50};
  EXPECT_EQ(longBars.place(1), (Point{0, 70})) << "two have no room side by side";
}

}  // namespace
}  // namespace om::fractions
