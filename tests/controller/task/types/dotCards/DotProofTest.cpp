/*
 * Tests how a sentence is proved with dots: the dots of both sides are paired place by place,
 * larger ones are opened where smaller ones are needed, and what finds no partner is left over.
 * Fixed sentences are compared with a short text of the steps, and random ones with ordinary
 * arithmetic. For powers of ten the digits are moved instead of being opened.
 */
#include "controller/task/types/dotCards/DotProof.hpp"

#include <gtest/gtest.h>

#include <random>
#include <set>
#include <sstream>

#include "platform/Numbers.hpp"

namespace om {
namespace {

using DotProof::Step;
using DotProof::Unit;

std::vector<std::string> words(const std::string& sentence) {
  std::istringstream text(sentence);
  std::vector<std::string> found;
  for (std::string word; text >> word;) found.push_back(word);
  return found;
}

// "tens", then how many were opened, paired and left over: "open 1 pair 12 alone 0".
std::string told(const std::vector<Step>& steps) {
  std::string text;
  for (const Step& step : steps) {
    // Just the sizes are told; which dots were used is tested separately below.
    text += (text.empty() ? "" : ", ") + std::string(step.takesAway ? "-" : "") + std::to_string(step.opened.size()) +
            "/" + std::to_string(step.pairs.size()) + "/" + std::to_string(step.alone.size());
  }
  return text;
}

TEST(DotProofTest, OpensPairsAndLeavesOverWhatTheSentenceNeeds) {
  // For each place: opened/pairs/alone, with a minus where something is taken away.
  const struct {
    const char* sentence;
    // Steps go from the lowest place up, those that take away before those that compare, and
    // places without dots get none. In 25 + 3 = 30 one ten of the 30 is opened, 8 ones find
    // partners and 2 stay alone. That ends the proof, so no step for the tens follows.
    const char* steps;
  } cases[] = {
      {"7 + 5 = 12", "1/12/0"},
      {"15 = 9 + 6", "1/15/0"},
      {"3 + 4 = 8", "0/7/1"},
      {"20 + 5 = 25", "0/5/0, 0/2/0"},
      {"25 + 3 = 30", "1/8/2"},
      {"95 + 5 = 100", "2/10/0, 0/9/0"},
      {"15 + 17 + 18 = 50", "2/20/0, 0/3/0"},
      {"0.4 + 0.5 = 0.8", "0/8/1"},
      {"52 - 18 = 34", "-1/8/0, -0/1/0, 0/4/0, 0/3/0"},
      {"307 - 8 = 299", "-2/8/0, 0/9/0, 0/9/0, 0/2/0"},
      {"34 = 52 - 18", "-1/8/0, -0/1/0, 0/4/0, 0/3/0"},
      {"45 - 10 - 20 = 15", "-0/3/0, 0/5/0, 0/1/0"},
      {"3 - 5 = 2", "-0/3/2"},
      {"5 - 5 = 0", "-0/5/0"},
      {"5 - 5 = 3", "-0/5/0, 0/0/3"},
      {"0 - 0 = 0", ""},
  };
  for (const auto& test : cases) EXPECT_EQ(told(DotProof::prove(words(test.sentence))), test.steps) << test.sentence;
}

TEST(DotProofTest, TakesTheMinuendsLastDotsFirst) {
  // Items are positions in the sentence and dots count from 0, so the fifth ten of 52 is opened.
  // Its two loose ones are used first; the third pair takes the last one inside the opened ten,
  // written {9}.
  const auto first = DotProof::prove(words("52 - 18 = 34")).front();
  EXPECT_EQ(first.opened, (std::vector<Unit>{{0, Place::Tens, 4}}));
  EXPECT_EQ(first.pairs[0], std::pair(Unit{2, Place::Ones, 7}, Unit{0, Place::Ones, 1}));
  EXPECT_EQ(first.pairs[2], std::pair(Unit{2, Place::Ones, 5}, Unit{0, Place::Tens, 4, {9}}));
}

// In thousandths: each place above them multiplies by ten, so a dot in the ones is worth 1000.
int worth(const Unit& unit) {
  int value = 1;
  for (int place = static_cast<int>(unit.place()); place > static_cast<int>(Place::Thousandths); --place) value *= 10;
  return value;
}

// Whatever is added or taken away: no dot is used twice, and some are left over where the numbers differ.
TEST(DotProofTest, ProvesRightSentencesRightAndWrongOnesWrong) {
  // A fixed seed, so each run tests the same sentences.
  std::mt19937 random(7);
  for (int i = 0; i < 4000; ++i) {
    // The number of digits is drawn first, so small numbers turn up as often as large ones.
    const int size = std::uniform_int_distribution(1, 4)(random);
    int limit = 1;
    for (int k = 0; k < size; ++k) limit *= 10;
    const int one = std::uniform_int_distribution(0, limit - 1)(random);
    const int other = std::uniform_int_distribution(0, limit - 1)(random);
    // Sign, right answer and order change every 2, 3 and 5 rounds, so all their combinations come
    // up within 30.
    const bool minus = i % 2 == 0;
    // Takes away no more than there is, so the result is never below zero.
    const int result = minus ? one - std::min(one, other) : one + other;
    // The shift can be 0, so some of these answers are right after all. That is why the
    // expectation below compares the numbers instead of going by the round.
    const int answer = i % 3 == 0 ? result : std::max(0, result + std::uniform_int_distribution(-12, 12)(random));
    if (one + other >= 10000 || answer >= 10000) continue;
    std::vector<std::string> sentence = {numberText(one), minus ? "-" : "+",
                                         numberText(minus ? std::min(one, other) : other), "=", numberText(answer)};
    if (i % 5 == 0) sentence = {sentence[4], "=", sentence[0], sentence[1], sentence[2]};
    const auto steps = DotProof::prove(sentence);
    SCOPED_TRACE(sentence[0] + sentence[1] + sentence[2] + sentence[3] + sentence[4]);
    ASSERT_EQ(DotProof::holds(steps), answer == result);
    std::set<std::string> used;
    for (const Step& step : steps) {
      for (const auto& pair : step.pairs) {
        ASSERT_EQ(worth(pair.first), worth(pair.second));
        for (const Unit& unit : {pair.first, pair.second}) {
          // An opened dot gives ten others, so the path inside it belongs to the name: without it
          // those ten would look like one dot used again.
          std::string name = std::to_string(unit.item) + "/" + std::to_string(static_cast<int>(unit.card)) + "/" +
                             std::to_string(unit.dot);
          for (const auto inner : unit.inside) name += "." + std::to_string(inner);
          ASSERT_TRUE(used.insert(name).second) << name;
        }
      }
    }
  }
}

TEST(DotProofTest, PowersOfTenMoveTheDigits) {
  const struct {
    const char* sentence;
    // Positions of the moved number and of the result, counted in words from 0. The digits move by
    // places, upwards if positive.
    std::size_t number;
    std::size_t result;
    int places;
    // Here the highest digit comes first. In 10 x 23 = 320 the 2 moves to the hundreds and meets 3
    // dots, so one is left over and the proof ends after a single step.
    const char* steps;
  } cases[] = {
      {"10 x 23 = 230", 2, 4, 1, "0/2/0, 0/3/0"},       {"10 x 23 = 320", 2, 4, 1, "0/2/1"},
      {"10 x 23 = 203", 2, 4, 1, "0/2/0, 0/0/3"},       {"230 ÷ 10 = 23", 0, 4, -1, "0/2/0, 0/3/0"},
      {"0.1 x 2.05 = 0.205", 2, 4, -1, "0/2/0, 0/5/0"},
  };
  for (const auto& test : cases) {
    const auto steps = DotProof::proveMoved(words(test.sentence), test.number, test.result, test.places);
    EXPECT_EQ(told(steps), test.steps) << test.sentence;
  }
}

}  // namespace
}  // namespace om
