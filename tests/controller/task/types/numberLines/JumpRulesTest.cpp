/*
 * Checks the arithmetic of the jump rules without a stage. A case is a list of steps, each of
 * which turns landings into new ones by asking the rules; expectEach runs them from an empty line
 * and compares the landings and the length of each jump. Landings are tick numbers, and the rules
 * alone decide about their order, number and spacing.
 */
#include "controller/task/types/numberLines/JumpRules.hpp"

#include <gtest/gtest.h>

#include <functional>
#include <string>

namespace om {
namespace {

using Landings = JumpRules::Landings;
using Step = std::function<Landings(const JumpRules&, const Landings&)>;

// A refused click leaves all as it is.
Step put(int tick) {
  // The rules return no value for a refused click. The tick is captured by copy, because the step
  // runs long after this call has ended.
  return [=](const JumpRules& rules, const Landings& before) { return rules.put(before, tick).value_or(before); };
}
Step carry(std::size_t which, int tick) {
  // The index counts from 0 in the landings as they are when the step runs, not as they were
  // clicked.
  return [=](const JumpRules& rules, const Landings& before) { return rules.moved(before, which, tick); };
}
Step takeOff(std::size_t which) {
  return [=](const JumpRules& rules, const Landings& before) { return rules.removed(before, which); };
}

struct Case {
  std::string what;
  std::vector<Step> steps;
  Landings landings;
  // One for each landing, so a wrong count fails as well.
  std::vector<int> lengths;
};

void expectEach(const JumpRules& rules, const std::vector<Case>& cases) {
  for (const auto& [what, steps, landings, lengths] : cases) {
    Landings made;
    // Each step starts from the result of the one before, so their order is part of the case.
    for (const auto& step : steps) made = step(rules, made);
    EXPECT_EQ(made, landings) << what;
    std::vector<int> told;
    for (std::size_t i = 0; i < made.size(); ++i) told.push_back(rules.length(made, i));
    EXPECT_EQ(told, lengths) << what;
  }
}

TEST(JumpRulesTest, AddendsLieInTheOrderOfTheLine) {
  // Landings are kept sorted. With 3 carried to 9, the line has 7 and 9, which makes jumps of 7
  // and 9 - 7 = 2.
  expectEach(*additionRules(2), {{"3 + 4", {put(3), put(7)}, {3, 7}, {3, 4}},
                                 {"the sum first", {put(7), put(3)}, {3, 7}, {3, 4}},
                                 {"a third is one too many", {put(3), put(7), put(9)}, {3, 7}, {3, 4}},
                                 {"one carried over the other", {put(3), put(7), carry(0, 9)}, {7, 9}, {7, 2}},
                                 {"3 + 0", {put(3), put(3)}, {3, 3}, {3, 0}},
                                 {"room again", {put(3), put(7), takeOff(0), put(9)}, {7, 9}, {7, 2}}});
}

TEST(JumpRulesTest, ADifferenceGoesUpAndThenBack) {
  // Here the order of the clicks is kept. The first length is counted from 0 and the second is the
  // distance without a sign, so 7 to 12 gives 5 just as 12 to 7 does.
  expectEach(*subtractionRules(2), {{"12 - 5", {put(12), put(7)}, {12, 7}, {12, 5}},
                                    {"the wrong way round", {put(7), put(12)}, {7, 12}, {7, 5}},
                                    {"13 - 6", {put(12), put(7), carry(0, 13)}, {13, 7}, {13, 6}},
                                    {"without the first number", {put(12), put(7), takeOff(0)}, {7}, {7}}});
}

TEST(JumpRulesTest, JumpsOfAProductStayEqual) {
  // Where it clicks doesn't matter once there is a first jump. In "the last one longer", the
  // landing at 12 goes to 14, 6 beyond the 8 before it, and all three jumps become 6.
  const Step any = put(1);
  const auto rules = multiplicationRules(20);
  expectEach(*rules, {{"wherever one clicks", {put(4), any, put(19), any}, {4, 8, 12, 16}, {4, 4, 4, 4}},
                      {"not beyond the line", {put(4), any, any, any, any, any}, {4, 8, 12, 16, 20}, {4, 4, 4, 4, 4}},
                      {"a jump of 0 is none", {put(0)}, {}, {}},
                      {"the first one longer", {put(4), any, any, carry(0, 5)}, {5, 10, 15}, {5, 5, 5}},
                      {"the last one longer", {put(4), any, any, carry(2, 14)}, {6, 12, 18}, {6, 6, 6}},
                      {"no new length stands out", {put(4), any, any, carry(1, 10)}, {4, 8, 12}, {4, 4, 4}},
                      {"halves of one jump", {put(4), any, any, any, carry(3, 6)}, {4, 8, 12, 16}, {4, 4, 4, 4}},
                      {"both halved", {put(4), any, carry(1, 2)}, {2, 4}, {2, 2}},
                      {"the last finds no room", {put(4), any, any, any, carry(1, 10)}, {6, 12, 18}, {6, 6, 6}},
                      {"the only one to the start", {put(4), carry(0, 0)}, {4}, {4}},
                      {"the gap closes", {put(4), any, any, any, takeOff(1)}, {4, 8, 12}, {4, 4, 4}},
                      {"a new length after the last is gone", {put(4), takeOff(0), put(3)}, {3}, {3}}});
  Landings ones;
  // Twelve clicks with jumps of 1 would fit on a line of 20, but the rules stop at ten.
  for (int click = 0; click < 12; ++click) ones = put(1)(*rules, ones);
  EXPECT_EQ(ones.size(), 10U);
}

TEST(JumpRulesTest, AQuotientGoesBackInEqualJumps) {
  // The first landing is the whole and the second sets the jump: 12 and 8 give 4, and further
  // clicks go on to 4 and 0. To the right the length is negative, 12 - 16 = -4. With the whole at
  // 9 the jumps end at 1, as the next would pass the start.
  const Step any = put(19);
  const auto rules = divisionRules(20);
  expectEach(*rules,
             {{"12 : 3", {put(12), put(8), any, any, any}, {12, 8, 4, 0}, {12, 4, 4, 4}},
              {"to the right", {put(12), put(16), any, any}, {12, 16, 20}, {12, -4, -4}},
              {"a jump of 0 is none", {put(12), put(12)}, {12}, {12}},
              {"a jump longer", {put(12), put(8), any, any, carry(1, 6)}, {12, 6, 0}, {12, 6, 6}},
              {"a jump carried onto the one before", {put(12), put(8), any, carry(2, 8)}, {12, 8, 4}, {12, 4, 4}},
              {"another whole", {put(12), put(8), any, any, carry(0, 16)}, {16, 12, 8, 4}, {16, 4, 4, 4}},
              {"a whole with less room", {put(12), put(8), any, any, carry(0, 9)}, {9, 5, 1}, {9, 4, 4}},
              {"no room to the right", {put(8), put(12), any, any, carry(0, 14)}, {14, 18}, {14, -4}},
              {"the gap closes", {put(12), put(8), any, any, takeOff(1)}, {12, 8, 4}, {12, 4, 4}},
              {"without the whole", {put(12), put(8), any, any, takeOff(0)}, {8, 4, 0}, {8, 4, 4}},
              {"a new length after all jumps are gone", {put(12), put(8), takeOff(1), put(9)}, {12, 9}, {12, 3}}});
  // The whole at 20 is a landing too, so ten jumps make eleven.
  Landings ones = {20};
  for (int click = 0; click < 12; ++click) ones = put(19)(*rules, ones);
  EXPECT_EQ(ones.size(), 11U);
}

}  // namespace
}  // namespace om
