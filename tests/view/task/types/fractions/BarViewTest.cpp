/*
 * Checks how a bar is divided into parts and which circles and numbers show on them while a pupil
 * counts or compares. updateBar() sets numerator and denominator and comes first; the show calls
 * then bring out some of the parts, and the tests read the result from checkingDots().
 */
#include "view/task/types/fractions/BarView.hpp"

#include <gmock/gmock.h>

#include "tests/support/TestPlatform.hpp"
#include "view/task/types/fractions/DecimalsBarView.hpp"

namespace om::fractions {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Texts = std::vector<std::string>;

class FractionBarViewTest : public PlatformTest {
 public:
  // The numbers of the parts whose circle or number shows.
  template <class Member>
  Texts shown(const BarView& bar, Member member) {
    // What is shown may fade in, so time has to pass before alpha tells anything.
    run(0.6);
    Texts numbers;
    for (const auto& dot : bar.checkingDots()) {
      if ((dot.*member)->alpha() > 0) numbers.push_back(dot.number->text());
    }
    return numbers;
  }
};

TEST_F(FractionBarViewTest, DrawsPartsOfEqualWidth) {
  const auto bar = stage.add(make<BarView>(200, 200, Numbering{.first = 5}));
  // Four parts of 200 are 50 wide each, so three take 150, the middles lie at 25, 75, 125 and 175,
  // and the numbers count up from 5.
  bar->updateBar(3, 4);
  EXPECT_EQ(bar->getNumeratorSpriteForhighlighting()->width(), 150);
  EXPECT_EQ(bar->numeratorHitSprite()->width(), 150);
  Texts numbers;
  std::vector<double> middles;
  for (const auto& dot : bar->checkingDots()) {
    numbers.push_back(dot.number->text());
    middles.push_back(dot.filledCircle->bounds().centre().x);
  }
  EXPECT_THAT(numbers, ElementsAre("5", "6", "7", "8"));
  EXPECT_THAT(middles, ElementsAre(25, 75, 125, 175));

  bar->updateBar(3, 1);
  // One whole is 200 wide and the pile sticks out by 20, the same 20 by which the label is moved.
  EXPECT_EQ(bar->getNumeratorSpriteForhighlighting()->width(), 220) << "three wholes on a pile";
  EXPECT_EQ(bar->getLeftLabelShift(), 20);
  bar->updateBar(2, 0);
  // With a denominator of 0 there are no parts, and callers get null for the sprite.
  EXPECT_EQ(bar->getNumeratorSpriteForhighlighting(), nullptr);
  EXPECT_THAT(bar->checkingDots(), IsEmpty());
}

TEST_F(FractionBarViewTest, CirclesOfNarrowPartsKeepClearOfEachOther) {
  for (const double width : {100.0, 160.0, 200.0, 1000.0}) {
    // Ten parts of 100, or a hundred of 1000, are only 10 wide, half of the smallest circle
    // allowed, so neighbours cannot all lie in one row.
    const auto bar = make<BarView>(width, width > 200 ? 50 : width);
    bar->updateBar(0, width > 200 ? 100 : 10);
    const auto& dots = bar->checkingDots();
    for (std::size_t part = 1; part < dots.size(); ++part) {
      const Rect one = dots[part - 1].filledCircle->bounds();
      const Point apart = dots[part].filledCircle->bounds().centre() - one.centre();
      EXPECT_GE(one.width, 20);
      // Circles keep clear when their centres are at least one width apart; both sides are
      // squared, which saves the root.
      EXPECT_GE(apart.x * apart.x + apart.y * apart.y, one.width * one.width - 1e-6) << width;
    }
  }
}

TEST_F(FractionBarViewTest, HundredthsAreCountedInTens) {
  const auto bar = stage.add(make<DecimalsBarView>(1000, 50));
  bar->updateBar(32, 100);
  bar->showNumeratorCheckingCircles(32);
  bar->showCheckingNumbers();
  // 32 is counted as three tens and then two single parts, so 1 to 9 and their like stay hidden.
  EXPECT_THAT(shown(*bar, &CheckingDot::filledCircle), ElementsAre("10", "20", "30", "31", "32"));
  EXPECT_THAT(shown(*bar, &CheckingDot::number),
              ElementsAre("10", "20", "30", "31", "32", "40", "50", "60", "70", "80", "90", "100"));
  // Only whole tenths are compared: 37 hundredths show 10, 20 and 30, 9 hundredths show none, and
  // in twentieths two parts make a tenth, so 5 of them show 2 and 4.
  const struct {
    int numerator;
    int denominator;
    Texts compared;
  } cases[] = {{3, 10, {"1", "2", "3"}}, {37, 100, {"10", "20", "30"}}, {9, 100, {}}, {1, 1, {}}, {5, 20, {"2", "4"}}};
  for (const auto& test : cases) {
    bar->updateBar(test.numerator, test.denominator);
    bar->showComparisonNumbers();
    EXPECT_EQ(shown(*bar, &CheckingDot::number), test.compared) << test.numerator << '/' << test.denominator;
  }
}

}  // namespace
}  // namespace om::fractions
