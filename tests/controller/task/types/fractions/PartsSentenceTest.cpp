/*
 * Checks how a sentence of tokens becomes terms, how bars are planned from these terms, and how
 * parts of bars are paired for counting. read() turns JSON into tokens and hands them to
 * readTerms(); its result goes to kinds() for a summary in letters, or straight into planBars().
 * The pairing tests need no sentence and start from bare lists of parts.
 */
#include "controller/task/types/fractions/PartsSentence.hpp"

#include <gtest/gtest.h>

#include "controller/task/types/fractions/BarPlan.hpp"
#include "controller/task/types/fractions/CountedParts.hpp"
#include "platform/network/Json.hpp"
#include "tests/controller/task/types/fractions/PrintParts.hpp"

namespace om::fractions {
namespace {

// An inner array becomes one token with several accepted texts, so ["3","6"] takes up a single
// position.
Terms read(const char* sentence) {
  Sentence tokens;
  for (const Json& token : Json::parse(sentence)) {
    tokens.push_back(token.is_array() ? Token(asTexts(token)) : Token(asText(token)));
  }
  return readTerms(tokens);
}

// The letters are picked by the numeric value of the kind, so a new order of the kinds has to be
// followed here.
std::string kinds(const Terms& terms) {
  std::string text;
  for (const Term& term : terms) text += "SWFD"[static_cast<std::size_t>(term.kind)];
  return text;
}

TEST(PartsSentenceTest, ReadsFractionsDecimalsAndMixedNumbers) {
  const auto sum = read(R"(["2","1","f","4","+",["3","6"],"f",["4","8"],"=","3"])");
  EXPECT_EQ(kinds(sum), "WFSFSW");
  EXPECT_EQ(sum[1].position, 1);
  // Alternatives belong together by index: 3 with 4 and 6 with 8, but not 3 with 8.
  EXPECT_EQ(sum[3].answers(), (std::vector<Parts>{{3, 4}, {6, 8}}));
  // Tokens 5 and 7 hold the numbers of this fraction, while 6 and 8 are the f and the = beside
  // them.
  EXPECT_TRUE(sum[3].isNamed({7}));
  EXPECT_FALSE(sum[3].isNamed({6, 8}));
  EXPECT_TRUE(followsWhole(sum, 1));
  EXPECT_FALSE(followsWhole(sum, 3));
  // This counts terms, not tokens: the = is term 4 but token 8.
  EXPECT_EQ(middle(sum), 4U);
  EXPECT_EQ(kinds(read(R"(["3","d","10","=","3","f","10"])")), "DSF");
  EXPECT_TRUE(hasImproper(read(R"(["5","f","4"])")));
  EXPECT_FALSE(hasImproper(read(R"(["4","f","4"])")));
}

TEST(PartsSentenceTest, LeavesOutWhatIsNoAmount) {
  EXPECT_EQ(kinds(read(R"(["f","4"])")), "W");
  EXPECT_EQ(kinds(read(R"(["3","f"])")), "W");
  EXPECT_EQ(kinds(read(R"(["+","f","4","d"])")), "SW");
  EXPECT_EQ(kinds(read(R"([])")), "");
}

TEST(BarPlanTest, AFractionAboveOneWholeHasSeveralBars) {
  const auto plans = planBars(read(R"(["7","f","3"])"), 3, {});
  ASSERT_EQ(plans.size(), 3U);
  EXPECT_EQ(plans[1].answers.front(), (Parts{3, 3}));
  EXPECT_EQ(plans[2].answers.front(), (Parts{1, 3}));
  // Two bars of three parts come before, so the third goes on counting at 7.
  EXPECT_EQ(plans[2].firstCircle, 7);
  const auto built = planBars(read(R"(["2","1","f","4"])"), 2, {1, 3});
  ASSERT_EQ(built.size(), 1U);
  // The mixed number is built under one plan, as 2 * 4 + 1 = 9 fourths.
  EXPECT_EQ(built[0].answers.front(), (Parts{9, 4}));
}

TEST(BarPlanTest, JudgesPaintTogetherWithTheCut) {
  const auto plan = planBars(read(R"(["1","f","4","=",["3","6"],"f",["4","8"]])"), 5, {4, 6}).back();
  EXPECT_TRUE(plan.isRight({6, 8}));
  EXPECT_TRUE(plan.isLaterAnswer({2, 8}));
  EXPECT_FALSE(plan.isRight({3, 8}));
  EXPECT_FALSE(plan.isCutRight({3, 5}));
  EXPECT_FALSE(plan.isComplete({0, 4}));
  EXPECT_FALSE(plan.isComplete({1, 1}));
  // With an answer of zero there is nothing to paint, so the cut alone completes the bar.
  EXPECT_TRUE(planBars(read(R"(["0","f","4"])"), 5, {0, 2}).back().isComplete({0, 4}));
}

// 3 x 1/3: a whole is as much, but no cut to go on with.
TEST(BarPlanTest, AnUncutBarIsHelpedToTheFirstAnswer) {
  const BarPlan plan{.answers = {{3, 3}}, .paints = true, .cuts = true, .cutFirst = false, .otherCuts = OtherCuts::All};
  EXPECT_TRUE(plan.isRight({1, 1}));
  EXPECT_EQ(plan.answerFor({0, 1}), (Parts{3, 3}));
  // A cut that can hold the amount is kept: 3/3 is asked for as 6/6.
  EXPECT_EQ(plan.answerFor({0, 6}), (Parts{6, 6}));
}

TEST(CountedPartsTest, PairsThePartsOfBothSidesInTheirOrder) {
  // The 2 is the index of the first bar on the right side. A pair names bar and part on the left,
  // then on the right.
  const auto pairs = pairedParts({{1, 4}, {2, 4}, {3, 4}}, 2);
  EXPECT_EQ(pairs, (PartPairs{{{0, 0}, {2, 0}}, {{1, 0}, {2, 1}}, {{1, 1}, {2, 2}}}));
  EXPECT_EQ(pairedParts({{1, 4}, {3, 4}, {1, 1}}, 2).size(), 4U);  // a whole has four of them
  // The smaller side sets the number of pairs: two parts against one give one.
  EXPECT_EQ(pairedParts({{0, 4}, {2, 4}, {1, 4}}, 2).size(), 1U);
}

TEST(CountedPartsTest, TakesAwayFromTheEndAndPairsTheRest) {
  // The last bar to be subtracted takes the last part of 4/5, the one before it takes the next,
  // and the two parts left are paired with the result.
  const auto [taken, left] = takenParts({{4, 5}, {1, 5}, {1, 5}, {2, 5}}, 3);
  EXPECT_EQ(taken, (PartPairs{{{0, 3}, {2, 0}}, {{0, 2}, {1, 0}}}));
  EXPECT_EQ(left, (PartPairs{{{0, 0}, {3, 0}}, {{0, 1}, {3, 1}}}));
  EXPECT_TRUE(takenParts({{1, 4}, {3, 4}, {2, 4}}, 2).left.empty());
}

}  // namespace
}  // namespace om::fractions
