/*
 * Checks how count() shares out the dots of a whole among equal groups, how Roles finds groups,
 * size and whole in a sentence, and in which order spots are filled. The counting tests run
 * through many groups, sizes and wholes and hand each result to shares(), which turns the list of
 * taken dots back into a value per group, so that plain arithmetic can judge it. The last two
 * tests compare with results written out by hand.
 */
#include "controller/task/types/dotCards/EqualGroups.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <sstream>

#include "platform/Numbers.hpp"

namespace om::equalGroups {
namespace {

Sentence sentence(const std::string& text) {
  Sentence tokens;
  std::istringstream words(text);
  for (std::string word; words >> word;) tokens.emplace_back(word);
  return tokens;
}

// What each group has taken from the whole, and under LEFT_OVER what none has.
std::map<int, int> shares(const Count& count, int whole) {
  // The dots are walked from the thousands down to the ones, in the order of count.opened. An open
  // dot counts as ten parts of a tenth of its value, each with its own entry in count.taken. For
  // 12 with the ten opened, opened has 3 entries and taken has 10 + 1 + 1 = 12.
  std::map<int, int> sums;
  std::size_t dot = 0;
  std::size_t seen = 0;
  for (int value = 1000; value > 0; value /= 10) {
    for (int i = 0; i < whole / value % 10; ++i) {
      const bool open = count.opened.at(dot++);
      for (int part = 0; part < (open ? 10 : 1); ++part) sums[count.taken.at(seen++)] += open ? value / 10 : value;
    }
  }
  // Entries left over fail here; with too few of them, at() has already thrown.
  EXPECT_EQ(dot, count.opened.size());
  EXPECT_EQ(seen, count.taken.size());
  return sums;
}

TEST(EqualGroupsTest, EachGroupTakesDotsOfItsOwnValue) {
  for (int groups = 1; groups <= 12; ++groups) {
    for (int size = 0; size <= 99; ++size) {
      for (int whole = 0; whole < 100; ++whole) {
        const Count counted = count(std::vector(static_cast<std::size_t>(groups), size), whole);
        // Size 0 is set apart because nothing can be divided by it. With 5 groups of 4 and a whole
        // of 14, 14 / 4 gives 3 steps and 14 - 3 * 4 = 2 is left over.
        const int steps = size == 0 ? 0 : std::min(groups, whole / size);
        ASSERT_EQ(counted.steps, steps) << groups << " x " << size << " and " << whole;
        auto found = shares(counted, whole);
        for (int step = 0; step < steps; ++step) {
          ASSERT_EQ(found[step], size) << groups << " x " << size << " and " << whole;
        }
        // A key that was not filled reads as 0, so a whole that is used up needs no case of its
        // own.
        ASSERT_EQ(found[Count::LEFT_OVER], whole - steps * size) << groups << " x " << size << " and " << whole;
      }
    }
  }
}

// Not every group of a whole of hundreds can be told apart, as ones are too small in a hundred; the verdict is clear.
TEST(EqualGroupsTest, DotsAreLeftOverJustWhenTheWholeIsLarger) {
  for (int groups = 1; groups <= 12; ++groups) {
    for (const int size : {1, 2, 7, 8, 9, 10, 11, 12, 15, 25, 99, 100, 110, 250}) {
      for (const int more : {0, 1, 5, 10, 101}) {
        const int whole = groups * size + more;
        auto found = shares(count(std::vector(static_cast<std::size_t>(groups), size), whole), whole);
        ASSERT_EQ(found[Count::LEFT_OVER] > 0, more > 0) << groups << " x " << size << " and " << whole;
      }
    }
  }
}

TEST(EqualGroupsTest, ASentenceTellsWhereItsGroupsAre) {
  const struct {
    const char* text;
    bool groupsFirst;
    int blankOfSize;  // with three groups
    int blankOfGroups;
  } cases[] = {
      {"3 x 4 = 12", true, 2, 0}, {"12 = 3 x 4", false, 2, 0}, {"12 ÷ 3 = 4", false, 2, 2}, {"4 = 12 ÷ 3", true, 0, 0}};
  for (const auto& test : cases) {
    const auto tokens = sentence(test.text);
    const auto roles = Roles::of(tokens);
    ASSERT_TRUE(roles) << test.text;
    EXPECT_EQ(tokens[roles->groups].first(), "3") << test.text;
    EXPECT_EQ(tokens[roles->size].first(), "4") << test.text;
    EXPECT_EQ(tokens[roles->whole].first(), "12") << test.text;
    EXPECT_EQ(roles->groupsFirst(), test.groupsFirst) << test.text;
    EXPECT_EQ(roles->blankGroup(roles->size, 3), test.blankOfSize) << test.text;
    EXPECT_EQ(roles->blankGroup(roles->groups, 3), test.blankOfGroups) << test.text;
  }
  // Refused are a sum, a product without a result, a comparison, a number in words and a product
  // of three.
  for (const auto* const other : {"3 + 4 = 7", "3 x 4", "3 x 4 > 12", "3 x four = 12", "2 x 3 x 4 = 24"}) {
    EXPECT_FALSE(Roles::of(sentence(other))) << other;
  }
}

TEST(EqualGroupsTest, BuiltGroupsBeginBesideTheEqualsSign) {
  using Spots = std::vector<Spot>;
  EXPECT_EQ(spots(7), (Spots{{0, 0}, {1, 0}, {2, 0}, {3, 0}, {0, 1}, {1, 1}, {2, 1}}));
  EXPECT_EQ(builtSpots(2, true), (Spots{{1, 0}, {0, 0}}));
  // Seven spots are a row of four and a row of three. Built from the right, the lower row comes
  // first and its three spots sit in columns 3 to 1; built from the left, it begins in column 0.
  EXPECT_EQ(builtSpots(7, true), (Spots{{3, 1}, {2, 1}, {1, 1}, {3, 0}, {2, 0}, {1, 0}, {0, 0}}));
  EXPECT_EQ(builtSpots(7, false).front(), (Spot{0, 1}));
}

}  // namespace
}  // namespace om::equalGroups
