#include "controller/task/types/dotCards/ColumnProof.hpp"

#include <gtest/gtest.h>

#include <random>
#include <set>

#include "platform/Numbers.hpp"

namespace om {
namespace {

using columnProof::Step;
using DotProof::Unit;

using Sentence = std::vector<std::string>;

bool holds(const std::vector<Step>& steps) { return steps.empty() || steps.back().dots.alone.empty(); }

// No dot is used twice, and none before its card has come.
void expectToBePlayable(const std::vector<Step>& steps, const std::string& sentence) {
  const auto key = [](const Unit& unit) {
    return std::tuple(unit.item, unit.card, unit.dot, unit.inside.empty() ? -1 : static_cast<int>(unit.inside.front()));
  };
  std::set<std::tuple<std::size_t, Place, std::size_t, int>> gone;
  std::set<std::pair<Place, std::size_t>> above;
  const auto use = [&](const Unit& unit) {
    ASSERT_TRUE(gone.insert(key(unit)).second) << sentence;
    if (unit.item != columnProof::ABOVE) return;
    ASSERT_TRUE(above.count({unit.card, unit.dot}) == 1) << sentence;
  };
  for (const Step& step : steps) {
    for (const auto& passed : step.passed) {
      for (const Unit& dot : passed.dots) use(dot);
      for (int i = 0; i < passed.count; ++i) {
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

TEST(ColumnProofTest, RightAnswersPairOffAndWrongOnesLeaveDotsOver) {
  std::mt19937 random(2);
  std::uniform_int_distribution any(0, 9999);
  const auto text = [](int number) { return std::to_string(number); };
  for (int i = 0; i < 1500; ++i) {
    const int one = any(random);
    const int other = i % 2 == 0 ? any(random) : any(random) % 10 * 1000 + any(random) % 10;
    const int most = std::max(one, other);
    const int least = std::min(one, other);
    const int third = any(random) % 500;
    const int sum = least + (most - least) % 4000 + third;
    for (const int wrong : {0, 1, -1, 10, 100}) {
      const int difference = most - least + wrong;
      const std::string what = text(most) + " - " + text(least) + " = " + text(difference);
      for (const bool byColumns : {true, false}) {
        if (difference < 0 || difference > 9999) continue;
        const auto steps = columnProof::takeAway({text(most), "-", text(least), "=", text(difference)}, byColumns);
        ASSERT_EQ(holds(steps), wrong == 0) << what;
        expectToBePlayable(steps, what);
      }
      if (sum + wrong < 0 || sum + wrong > 9999) continue;
      const auto steps =
          columnProof::add({text(least), "+", text((most - least) % 4000), "+", text(third), "=", text(sum + wrong)});
      ASSERT_EQ(holds(steps), wrong == 0) << sum;
      expectToBePlayable(steps, text(sum));
    }
  }
}

TEST(ColumnProofTest, TheTenComesOutOfTheLastDotsAndTheCarriedOne) {
  const auto steps = columnProof::add({"38", "+", "67", "=", "105"});
  ASSERT_EQ(steps.size(), 4U);
  const auto& ones = steps[0].passed.front();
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
  EXPECT_EQ(loans[0].dots, (std::vector<Unit>{{0, Place::Hundreds, 2}}));
  EXPECT_EQ(loans[0].column, Place::Tens);
  EXPECT_EQ(loans[1].dots, (std::vector<Unit>{{columnProof::ABOVE, Place::Hundreds, 0, {9}}}));
  EXPECT_EQ(loans[1].column, Place::Ones);
  // Its ones are taken away before those that were there.
  EXPECT_EQ(steps.front().dots.pairs.front().second, (Unit{columnProof::ABOVE, Place::Tens, 0, {0}}));
}

}  // namespace
}  // namespace om
