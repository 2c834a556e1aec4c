/*
 * Builds numbers from cards and checks which cards they get, how the dots lie on them and what
 * happens when a dot opens. A view holds its cards from the highest place down, a card holds its
 * dots, and an open dot holds ten small ones of the next lower place, which can open in turn. The
 * small dots are there as soon as open() returns, but sizes and places take time to settle, so the
 * tests let the clock run before they measure.
 */
#include "view/task/types/dotCards/DotView.hpp"

#include <map>

#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

// "3H 4T 5O" for 345; after the point in small letters.
std::string shown(const DotView& view) {
  // Upper and lower case keep tens from tenths and hundreds from hundredths. A place that is not
  // listed makes at() throw and so fails the test.
  static const std::map<Place, char> letters = {
      {Place::Thousands, 'M'}, {Place::Hundreds, 'H'},   {Place::Tens, 'T'},       {Place::Ones, 'O'},
      {Place::Tenths, 't'},    {Place::Hundredths, 'h'}, {Place::Thousandths, 'm'}};
  std::string text;
  for (const auto& card : view.cards()) {
    text += (text.empty() ? "" : " ") + std::to_string(card->digit()) + letters.at(card->place());
  }
  return text;
}

class DotViewTest : public PlatformTest {
 protected:
  Ref<DotView> show(const std::string& value, const DotOptions& options = {}) {
    return stage.add(make<DotView>(value, options));
  }
};

TEST_F(DotViewTest, AValueIsACardForEachPlace) {
  // A zero gets a card only with separateWithZeroes, so 305 is 3H 5O or 3H 0T 5O, but a lone 0
  // keeps its card. Forced places fill up the decimals, 5 with 2 of them becoming 5O 0t 0h, and
  // change nothing without the zeroes; -1 forces none.
  const struct {
    const char* value;
    bool zeroes;
    int forced;
    const char* cards;
  } cases[] = {
      {"345", false, -1, "3H 4T 5O"},    {"305", false, -1, "3H 5O"},    {"305", true, -1, "3H 0T 5O"},
      {"1000", true, -1, "1M 0H 0T 0O"}, {"0", false, 2, "0O"},          {"0.45", false, -1, "4t 5h"},
      {"3.05", false, -1, "3O 5h"},      {"3.05", true, -1, "3O 0t 5h"}, {"0.007", false, -1, "7m"},
      {"5", true, 2, "5O 0t 0h"},        {"3.4", true, 2, "3O 4t 0h"},   {"5", false, 2, "5O"},
  };
  for (const auto& test : cases) {
    const auto view = show(test.value, {.separateWithZeroes = test.zeroes, .forcedDecimalPlaces = test.forced});
    EXPECT_EQ(shown(*view), test.cards) << test.value;
    EXPECT_EQ(view->tileW(), 87) << test.value;
    EXPECT_EQ(view->tileH(), 123) << test.value;
  }
}

TEST_F(DotViewTest, DotsStandApartOnTheirCardInTheOrderOfReading) {
  for (int digit = 1; digit < 10; ++digit) {
    const auto card = stage.add(make<PlaceCard>(Place::Tens, digit));
    ASSERT_EQ(card->digit(), digit);
    // The bounds would be larger than the card if a dot stuck out of it.
    EXPECT_EQ(card->ownBounds(), PlaceCard::CARD) << digit;
    const auto& dots = card->dots();
    for (std::size_t i = 1; i < dots.size(); ++i) {
      const Point before = dots[i - 1]->position();
      const Point here = dots[i]->position();
      // Dots in one row have exactly the same y, so the rows need no tolerance.
      EXPECT_TRUE(here.y > before.y || (here.y == before.y && here.x > before.x)) << digit << ": " << i;
      for (std::size_t other = 0; other < i; ++other) EXPECT_FALSE(dots[i]->touches(*dots[other])) << digit;
    }
  }
}

TEST_F(DotViewTest, OpenDotsHaveRoomOnTheirCard) {
  for (int digit = 1; digit < 10; ++digit) {
    for (int opened = 1; opened <= digit; ++opened) {
      const auto card = stage.add(make<PlaceCard>(Place::Tens, digit));
      const auto& dots = card->dots();
      const Point before = dots.back()->position();
      std::vector<bool> marked(static_cast<std::size_t>(digit));
      // The last dots are the ones that open: with digit 5 and two opened, the marks are three
      // times false and twice true.
      std::fill(marked.end() - opened, marked.end(), true);
      card->open(marked);
      run(Dot::SECONDS + 0.1);
      EXPECT_EQ(card->ownBounds(), PlaceCard::CARD) << digit << ", " << opened;
      for (std::size_t i = 1; i < dots.size(); ++i) EXPECT_FALSE(dots[i]->touches(*dots[i - 1])) << digit << ": " << i;
      card->reset();
      // The reset works at once, without a run(), and brings the dot back to exactly where it was.
      EXPECT_EQ(dots.back()->position(), before);
      card->leave();
    }
  }
}

// Of 307 eight are taken away: one hundred opens, and then one of its tens.
TEST_F(DotViewTest, WhatOpensInsideAnOpenDotIsLargeEnoughToBeCounted) {
  for (int digit = 1; digit < 10; ++digit) {
    const auto card = stage.add(make<PlaceCard>(Place::Hundreds, digit));
    const auto last = static_cast<std::size_t>(digit) - 1;
    card->open(last);
    run(Dot::SECONDS + 0.1);
    // 9 is the last of the ten small dots, counted from 0, which is why the path to the ones takes
    // back() twice.
    card->open(last, {9});
    run(Dot::SECONDS + 0.1);
    const auto ones = card->dots().back()->small().back()->small();
    ASSERT_EQ(ones.size(), 10U);
    // Measured on the card, the width includes the shrinking by both of the dots around it.
    EXPECT_GT(ones.front()->boundsIn(*card).width, 14) << digit;
    EXPECT_EQ(card->ownBounds(), PlaceCard::CARD) << digit;
    const auto& dots = card->dots();
    for (std::size_t i = 1; i < dots.size(); ++i) EXPECT_FALSE(dots[i]->touches(*dots[i - 1])) << digit << ": " << i;
    card->leave();
  }
}

TEST_F(DotViewTest, ALitDotKeepsItsSize) {
  const auto card = stage.add(make<PlaceCard>(Place::Tens, 9));
  // Opening the last of nine makes the others smaller to give it room. A dot that is lit
  // afterwards has to come back to this smaller size, not to 1.
  card->open(8);
  run(Dot::SECONDS + 0.1);
  const double size = card->dots().front()->scaleX();
  card->dots().front()->light();
  run(1);
  EXPECT_LT(size, 1);
  EXPECT_EQ(card->dots().front()->scaleX(), size);
}

TEST_F(DotViewTest, AnOpenTenIsReadAsItsTenOnes) {
  const auto view = show("345");
  const auto tens = view->dots(Place::Tens);
  ASSERT_EQ(tens.size(), 4U);
  const Rect closed = tens.back()->boundsOnStage();
  tens.back()->open(true);
  run(Dot::SECONDS + 0.1);

  const auto dots = view->dots();
  // The open ten gives way to its ten ones: 3 hundreds, 3 closed tens, 10 small ones and the 5 of
  // the last card are 21 dots.
  ASSERT_EQ(dots.size(), 3U + 3U + 10U + 5U);
  const std::pair<Place, std::size_t> stretches[] = {
      {Place::Hundreds, 3}, {Place::Tens, 3}, {Place::Ones, 10}, {Place::Ones, 5}};
  std::size_t at = 0;
  for (const auto& [place, length] : stretches) {
    for (std::size_t end = at + length; at < end; ++at) EXPECT_EQ(dots[at]->place(), place) << at;
  }
  // 3 hundreds and 3 tens come before the first small one, at 6, and ten more places on, at 16,
  // the ones card begins.
  EXPECT_EQ(dots[6], tens.back()->small().front());
  // Asked for by place, the ones begin with those of their own card, not with those inside the
  // ten.
  EXPECT_EQ(dots[16], view->dots(Place::Ones).front());
  EXPECT_TRUE(view->dots(Place::Hundreds).front()->small().empty());
  const Rect open = tens.back()->boundsOnStage();
  EXPECT_EQ(open.centre(), closed.centre());
  EXPECT_EQ(view->cards()[1]->ownBounds(), PlaceCard::CARD);
}

TEST_F(DotViewTest, MarksStayUntilAllIsReset) {
  const auto view = show("23");
  const auto ten = view->dots(Place::Tens).back();
  const auto one = view->dots(Place::Ones).front();
  ten->open();
  ten->small()[6]->crossOut();
  one->crossOut();
  // A dot that is crossed out fades to 0.1, and turning red brings it back to full.
  one->turnRed();  // seen again
  run(1);
  EXPECT_NEAR(ten->small()[6]->alpha(), 0.1, 1e-9);
  EXPECT_EQ(ten->small()[5]->alpha(), 1);
  EXPECT_EQ(one->alpha(), 1);
  EXPECT_EQ(one->scaleX(), 1);
  one->light();
  one->crossOut();
  // Both changes have only just begun. Unless the reset ends them too, they would go on and fade
  // the dot after it.
  view->resetDots();  // also what is still changing
  run(1);
  EXPECT_FALSE(ten->isOpen());
  EXPECT_EQ(one->alpha(), 1);
  EXPECT_EQ(one->scaleX(), 1);
}

TEST_F(DotViewTest, EachDotOpensIntoTheNextLowerPlaceThatIsThere) {
  const auto view = show("1111.111");
  for (const auto& card : view->cards()) {
    const auto dot = card->dots().front();
    dot->open();
    // Below thousandths there is no place to open into, so open() leaves the dot closed.
    if (dot->place() == Place::Thousandths) {
      EXPECT_FALSE(dot->isOpen());
    } else {
      ASSERT_EQ(dot->small().size(), 10U);
      // Places are numbered by their value, so the next lower one is one less.
      EXPECT_EQ(static_cast<int>(dot->small().front()->place()), static_cast<int>(dot->place()) - 1);
    }
  }
}

}  // namespace
}  // namespace om
