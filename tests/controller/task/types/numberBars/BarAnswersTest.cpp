/*
 * Checks the rules for answers in bar tasks on plain values, without a stage: how drops add up to
 * a number, when a slot is full, which slot a dragged bar meets, and which answers fit together.
 * The tests mostly walk through tables of cases. Lists of answers belong together by position,
 * which judging and the removal of found solutions both rely on.
 */
#include "controller/task/types/numberBars/BarAnswers.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

using BarAnswers::Slot;

TEST(BarAnswersTest, PutsDropsTogether) {
  const struct {
    bool bars;
    const char* answer;
    std::vector<std::string> drops;
    const char* held;
  } cases[] = {
      {false, "45", {"40", "5"}, "45"},
      {false, "45", {"5", "40"}, "45"},
      {false, "45", {"40", "5", "7"}, "47"},
      {false, "7", {"5", "40"}, "40"},
      {false, ">", {"<", ">"}, ">"},
      {true, "45", {"40", "5"}, "45"},
      {true, "45", {"5", "40"}, "40"},
      {true, "345", {"300", "40", "5"}, "345"},
      {true, "345", {"300", "5", "40"}, "345"},
      {true, "40", {"30", "5"}, "5"},
      {true, "1700", {"1000", "700"}, "1700"},
  };
  for (const auto& test : cases) {
    std::string held;
    // Each drop works on what the ones before it left. In a number slot a part replaces its place,
    // so 45 and 7 give 47. Bars depend on the order: 40 after 5 starts anew, but after 300 and 5
    // it still fits in.
    for (const auto& drop : test.drops) held = BarAnswers::afterDrop(held, drop, test.answer, test.bars);
    EXPECT_EQ(held, test.held) << test.answer << (test.bars ? " of bars" : "");
  }
}

TEST(BarAnswersTest, KnowsWhereTheNextPartGoes) {
  // The two questions part ways at 300 for 340 and 340 for 345: bars are lacking there, but no
  // last digit is reported.
  const struct {
    const char* value;
    const char* answer;
    bool digit;
    bool bars;
  } cases[] = {
      {"40", "45", true, true},    {"40", "40", false, false},   {"5", "45", false, false},
      {"300", "345", true, true},  {"300", "305", true, true},   {"300", "340", false, true},
      {"340", "345", false, true}, {"345", "345", false, false},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(BarAnswers::lacksLastDigit(test.value, test.answer), test.digit) << test.value << " for " << test.answer;
    EXPECT_EQ(BarAnswers::lacksBars(test.value, test.answer), test.bars) << test.value << " for " << test.answer;
  }
}

TEST(BarAnswersTest, FindsTheSlotThatIsCoveredMost) {
  // Two slots with a gap from 40 to 60, and an empty one that must never be chosen. A bar from 30
  // to 90 covers 10 of the first and 30 of the second, so the second wins.
  const std::vector<Rect> slots = {{0, 0, 40, 100}, {60, 0, 40, 100}, {}};
  EXPECT_EQ(BarAnswers::slotFor({10, 50, 30, 100}, slots), 0U);
  EXPECT_EQ(BarAnswers::slotFor({30, 50, 60, 100}, slots), 1U);
  EXPECT_EQ(BarAnswers::slotFor({-90, 50, 200, 100}, slots), 0U);  // both as a whole: the nearer one
  EXPECT_EQ(BarAnswers::slotFor({-10, 50, 200, 100}, slots), 1U);
  EXPECT_FALSE(BarAnswers::slotFor({42, 50, 10, 100}, slots));
  EXPECT_FALSE(BarAnswers::slotFor({10, 101, 30, 100}, slots));
}

TEST(BarAnswersTest, IsCompleteWithAsManyPartsAsAnAnswer) {
  EXPECT_TRUE(BarAnswers::complete({{"45"}, "47"}));
  EXPECT_FALSE(BarAnswers::complete({{"45"}, "40"}));
  EXPECT_FALSE(BarAnswers::complete({{"45"}, ""}));
  // One answer with as few parts is enough: 40 has one part like 50, though 45 would need two.
  EXPECT_TRUE(BarAnswers::complete({{"45", "50"}, "40"}));
  EXPECT_FALSE(BarAnswers::complete({{"45", "50"}, "5"}));
  EXPECT_TRUE(BarAnswers::complete({{"45", "50"}, "5"}, true)) << "no bar goes to the left of it";
  EXPECT_TRUE(BarAnswers::complete({{">"}, "<"}));
}

TEST(BarAnswersTest, JudgesAnswersThatBelongTogether) {
  using Wrong = std::vector<std::size_t>;
  // Pairs by position, 3 with 7 and 4 with 6. For 3 and 6 the first slot decides, so the 6 is
  // wrong; if the first is empty, the 6 chooses the second pair. A list with one answer goes with
  // either pair.
  const std::vector<std::string> left = {"3", "4"};
  const std::vector<std::string> right = {"7", "6"};
  const struct {
    std::vector<Slot> slots;
    Wrong wrong;
    std::size_t alternative;
  } cases[] = {
      {{{left, "3"}, {right, "7"}}, {}, 0},
      {{{left, "4"}, {right, "6"}}, {}, 1},
      {{{left, "3"}, {right, "6"}}, {1}, 0},
      {{{left, ""}, {right, "6"}}, {0}, 1},
      {{{left, "3"}, {{"5"}, "4"}, {right, "6"}}, {1, 2}, 0},
      {{{{"3", "3"}, "3"}, {right, "6"}}, {}, 1},
      {{{left, "4"}, {{"10"}, "10"}}, {}, 1},
  };
  for (const auto& test : cases) {
    const auto verdict = BarAnswers::judge(test.slots);
    EXPECT_EQ(verdict.wrong, test.wrong) << &test - cases;
    EXPECT_EQ(verdict.alternative, test.alternative) << &test - cases;
  }
}

TEST(BarAnswersTest, TakesFoundSolutionsOut) {
  using Lists = std::vector<BarAnswers::Answers>;
  using BarAnswers::Order;
  const struct {
    Lists answers;
    std::vector<Slot> found;
    Lists ofSums;
    Lists ofProducts;
  } cases[] = {
      {{{"3", "4", "7"}, {"7", "6", "3"}}, {{{}, "7"}, {{}, "3"}}, {{"4"}, {"6"}}, {{"3", "4"}, {"7", "6"}}},
      {{{"3", "4"}, {"7"}}, {{{}, "3"}, {{}, "7"}}, {{"4"}, {"7"}}, {{"4"}, {"7"}}},
      {{{"3"}, {"7"}}, {{{}, "3"}, {{}, "7"}}, {{"3"}, {"7"}}, {{"3"}, {"7"}}},
      {{{"40", "45"}}, {{{}, "45"}}, {{"40"}}, {{"40"}}},
  };
  for (const auto& test : cases) {
    const auto open = [&](Order order) {
      return BarAnswers::withoutSolution(test.answers, BarAnswers::solutionOf(test.found, order), order);
    };
    EXPECT_EQ(open(Order::Any), test.ofSums) << &test - cases;
    EXPECT_EQ(open(Order::Kept), test.ofProducts) << &test - cases;
  }
}

}  // namespace
}  // namespace om
