/*
 * Checks the proof of a sum or difference in which dots are paired off step by step. expectProof
 * looks at three things: the dots left over at the end must match the error in the answer, no dot
 * may be used twice or too early, and for a right answer the pairs must add up to it. The first
 * test does this for many numbers with right and wrong answers; the other two pin down which dots
 * make up a ten and how a hundred is opened across a zero.
 */
#include "controller/task/types/dotCards/ColumnProof.hpp"

#include <gtest/gtest.h>

#include <set>

#include "platform/Numbers.hpp"
#include "tests/controller/task/types/dotCards/EveryPair.hpp"

namespace om {
namespace {

using columnProof::Step;
using DotProof::Unit;

using Sentence = std::vector<std::string>;

// No dot is used twice, and none before its card has come.
void expectToBePlayable(const std::vector<Step>& steps, const std::string& sentence) {
  // A dot that was opened is told apart by the first index inside it, a whole dot by -1. So the
  // ten parts of one dot count as ten different ones.
  const auto key = [](const Unit& unit) {
    return std::tuple(unit.item, unit.card, unit.dot, unit.inside.empty() ? -1 : static_cast<int>(unit.inside.front()));
  };
  std::set<std::tuple<std::size_t, Place, std::size_t, int>> gone;
  std::set<std::pair<Place, std::size_t>> above;
  const auto use = [&](const Unit& unit) {
    // A failed ASSERT_TRUE leaves this lambda only, so the dots after it are still looked at.
    ASSERT_TRUE(gone.insert(key(unit)).second) << sentence;
    if (unit.item != columnProof::ABOVE) return;
    ASSERT_TRUE(above.count({unit.card, unit.dot}) == 1) << sentence;
  };
  for (const Step& step : steps) {
    for (const auto& passed : step.passed) {
      // Within a step the dots that go are used first, then the new ones arrive, and the pairs
      // come last. So a ten may be paired in the step that brings it, but can't be made out of
      // itself.
      for (const Unit& dot : passed.dots) use(dot);
      for (int i = 0; i < passed.count; ++i) {
        // A new dot takes the lowest free index on its card. Indices are not given back, so a
        // second ten that comes to the same card becomes dot 1 even if dot 0 is gone.
        std::size_t dot = 0;
        while (!above.insert({passed.card, dot}).second) ++dot;
      }
    }
    for (const auto& pair : step.dots.pairs) {
      use(pair.first);
      use(pair.second);
    }
  }
}

// Pairs of dots, in units of ones: what is taken away, or what both sides have.
int paired(const std::vector<Step>& steps, bool takenAway) {
  int sum = 0;
  for (const Step& step : steps) {
    if (step.dots.takesAway != takenAway) continue;
    for (const auto& [one, other] : step.dots.pairs) {
      EXPECT_EQ(one.place(), other.place());
      sum += toInt(columnMethod::amountOf(1, one.place()));
    }
  }
  return sum;
}

// The dots left over are those by which the lowest wrong digit is too large or too small.
std::size_t missedBy(int answer, int right) {
  // Equal digits at the end are dropped: 45 for 65 becomes 4 for 6, so 2 dots are missing. Equal
  // numbers skip the loop and give 0.
  while (answer != right && answer % 10 == right % 10) {
    answer /= 10;
    right /= 10;
  }
  return static_cast<std::size_t>(std::abs(answer % 10 - right % 10));
}

void expectProof(const std::vector<Step>& steps, const Sentence& sentence, int answer, int right) {
  std::string text;
  for (const auto& word : sentence) text += word + " ";
  // Only the last step is asked for its lone dots, and a proof without steps counts as having
  // none.
  ASSERT_EQ(steps.empty() ? 0 : steps.back().dots.alone.size(), missedBy(answer, right)) << text;
  expectToBePlayable(steps, text);
  if (answer == right) {
    ASSERT_EQ(paired(steps, false), right) << text;
  }
}

TEST(ColumnProofTest, RightAnswersPairOffAndWrongOnesLeaveDotsOver) {
  const auto text = [](int number) { return std::to_string(number); };
  const auto check = [&](int greater, int smaller) {
    for (const int wrong : {0, 1, -20, 100, -1000}) {
      const int difference = greater - smaller;
      for (const bool byColumns : {true, false}) {
        // This leaves out the difference only; the sum further down is still tried with the same
        // wrong amount.
        if (difference + wrong < 0 || difference + wrong > 9999) continue;
        const Sentence sentence = {text(greater), "-", text(smaller), "=", text(difference + wrong)};
        const auto steps = columnProof::takeAway(sentence, byColumns);
        expectProof(steps, sentence, difference + wrong, difference);
        if (wrong == 0) {
          ASSERT_EQ(paired(steps, true), smaller) << greater;
        }
      }
      // The third number lets a column carry more than one ten: in 99 + 99 + 99 the ones make 27
      // and send up 2.
      const int sum = greater + smaller + greater % 100;
      if (sum + wrong < 0 || std::max(sum, sum + wrong) > 9999) continue;
      const Sentence sentence = {text(smaller), "+", text(greater), "+", text(greater % 100), "=", text(sum + wrong)};
      expectProof(columnProof::add(sentence), sentence, sum + wrong, sum);
    }
  };
  forEachPair(numbersOf({0, 1, 9}, 4), check);
  forEachPair(numbersOf({0, 1, 4, 5, 6, 9}, 2), check);
}

TEST(ColumnProofTest, TheTenComesOutOfTheLastDotsAndTheCarriedOne) {
  const auto steps = columnProof::add({"38", "+", "67", "=", "105"});
  ASSERT_EQ(steps.size(), 4U);
  const auto& ones = steps[0].passed.front();
  // The first value is the place of the word in the sentence, so this is the last of the seven
  // ones of 67. Of the 15 ones ten go up and 5 are left to pair; the tens are then 1 + 3 + 6 = 10
  // and all go up as well.
  EXPECT_EQ(ones.dots.front(), (Unit{2, Place::Ones, 6}));
  EXPECT_EQ(ones.column, Place::Tens);
  const auto& tens = steps[1].passed.front();
  EXPECT_EQ(tens.dots.front(), (Unit{columnProof::ABOVE, Place::Tens, 0}));
  EXPECT_EQ(tens.dots.size(), 10U);
  EXPECT_EQ(steps[2].dots.pairs.size(), 5U);
  EXPECT_EQ(steps[3].dots.pairs.front().first, (Unit{columnProof::ABOVE, Place::Hundreds, 0}));
}

TEST(ColumnProofTest, ATenComesDownAcrossAZero) {
  const auto steps = columnProof::takeAway({"305", "-", "17", "=", "288"}, true);
  const auto& loans = steps.front().passed;
  ASSERT_EQ(loans.size(), 2U);
  // The last of the three hundreds is opened into ten tens, and the last of those, index 9, goes
  // on to the ones.
  EXPECT_EQ(loans[0].dots, (std::vector<Unit>{{0, Place::Hundreds, 2}}));
  EXPECT_EQ(loans[0].column, Place::Tens);
  EXPECT_EQ(loans[1].dots, (std::vector<Unit>{{columnProof::ABOVE, Place::Hundreds, 0, {9}}}));
  EXPECT_EQ(loans[1].column, Place::Ones);
  // Its ones are taken away before those that were there.
  EXPECT_EQ(steps.front().dots.pairs.front().second, (Unit{columnProof::ABOVE, Place::Tens, 0, {0}}));
}

}  // namespace
}  // namespace om
