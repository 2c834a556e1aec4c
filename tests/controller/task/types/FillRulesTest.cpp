/*
 * Pins down in tables the rules by which texts fill a blank. A drop is combined with the text held
 * so far, after answerMeant has picked the answer to go by if there are several, and the result is
 * then tested for being complete and right. The rules keep no state: the tests carry the held text
 * from one call to the next, beginning with an empty one. Other tables cover the choice of the
 * blank under a drop, the limit for drops and the places still open.
 */
#include "controller/task/types/FillRules.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

TEST(FillRulesTest, CombinesDropsPlaceByPlace) {
  // A drop takes over the places it fills and leaves the rest: for 345, 300 and 40 give 340, 20
  // turns that into 320, and 5 makes 325. A sign replaces everything. A full 34 starts anew with a
  // 5, whereas a full 3.45 takes 0.5 into its tenths and becomes 3.55.
  const struct {
    const char* answer;
    std::vector<std::string> drops;
    const char* held;
  } cases[] = {
      {"34", {"30", "4"}, "34"},
      {"34", {"4", "30"}, "34"},
      {"34", {"30", "4", "5"}, "5"},  // complete, so the next one replaces it
      {"345", {"300", "40", "20", "5"}, "325"},
      {"305", {"300", "5"}, "305"},
      {"7", {"3", "7"}, "7"},
      {"<", {">", "<"}, "<"},
      {"34", {"30", "+"}, "+"},
      {"3.45", {"3", "0.4", "0.05"}, "3.45"},
      {"3.45", {"3", "0.4", "0.05", "0.5"}, "3.55"},
      {"3.45", {"3", "0.4", "0"}, "0"},
      {"23.4", {"3", "0.4", "20"}, "23.4"},
      {"3.4", {"0.4", "3"}, "3.4"},
      {"3.4", {"", "3"}, "3"},  // a value that is being taken out counts no more
      // Numbers that a tray has ready-made.
      {"16", {"8", "16"}, "16"},
      {"34", {"8", "45"}, "45"},
      {"345", {"300", "45"}, "345"},
      {"345", {"5", "340"}, "345"},
      {"405", {"300", "45"}, "345"},
      {"405", {"20", "405"}, "405"},
      {"340", {"5", "340"}, "340"},
      {"3.25", {"3", "3.25"}, "3.25"},
      {"3.05", {"3", "0.25"}, "3.25"},
      {"4.5", {"3.25", "4.5"}, "4.5"},
  };
  for (const auto& test : cases) {
    std::string held;
    for (const auto& drop : test.drops) held = FillRules::combined(held, drop, test.answer);
    EXPECT_EQ(held, test.held) << test.answer;
  }
}

TEST(FillRulesTest, AValueGrowsIntoALongerOneOfSeveralAnswers) {
  // With 8, 10 and 12 as answers, 10 can still grow, so a 2 makes it 12, while an 8 gives way to
  // the 10. The order of the answers must not matter: 123 is reached although 5 comes first. A
  // wrong value grows too, as 30 and 2 become 32.
  const struct {
    FillRules::Answers answers;
    std::vector<std::string> drops;
    const char* held;
  } cases[] = {
      {{"8", "10", "12"}, {"10", "2"}, "12"}, {{"8", "10", "12"}, {"8", "10"}, "10"},  // the pupil thought better of it
      {{"8", "10", "12"}, {"5", "10"}, "10"}, {{"5", "123"}, {"100", "20", "3"}, "123"},
      {{"67", "50"}, {"7", "60"}, "67"},      {{"67", "50"}, {"30", "2"}, "32"},
      {{"2", "2.2"}, {"3", "2"}, "2"},
  };
  for (const auto& test : cases) {
    std::string held;
    for (const auto& drop : test.drops) {
      // The answer is picked anew for each drop, since what is held by then can point to another
      // one.
      held = FillRules::combined(held, drop, FillRules::answerMeant(held, drop, test.answers));
    }
    EXPECT_EQ(held, test.held) << "of " << test.answers.size() << " from " << test.answers.front();
  }
}

TEST(FillRulesTest, FindsTheBlankOnWhichAValueIsLetGo) {
  // Three small ticks stand above a wide strip, and the last blank has no area and must not be
  // picked. Where several are covered as a whole, the nearest middle decides: a drop at x 0 with a
  // width of 64 has its middle at 32, which is that of the second tick, 22 + 10.
  const std::vector<Rect> ticks = {{0, 0, 20, 20}, {22, 0, 20, 20}, {44, 0, 20, 20}, {0, 40, 200, 64}, {}};
  const struct {
    Rect dropped;
    std::optional<std::size_t> blank;
  } cases[] = {
      {{-20, -25, 64, 64}, 0},                        // two of them are covered as a whole
      {{0, -25, 64, 64}, 1},                          // all three
      {{30, -15, 64, 64}, 2},  {{0, -4, 64, 64}, 1},  // between a small one and a large one, nearer to the small one
      {{0, 10, 64, 64}, 3},    {{0, 30, 64, 64}, 3}, {{300, 0, 64, 64}, std::nullopt},
  };
  // The pointer difference is the index of the case, to tell which one failed.
  for (const auto& test : cases) EXPECT_EQ(FillRules::blankUnder(test.dropped, ticks), test.blank) << &test - cases;
}

TEST(FillRulesTest, KnowsWhenABlankIsComplete) {
  // Complete does not mean right: 350 passes for 305, as both have two digits other than zero,
  // while 300 has only one and does not. A longer number, 345 for 34, is complete only for cards,
  // which the third argument asks for. Zeros at the end of the decimals make no difference.
  const struct {
    const char* answer;
    const char* value;
    bool numbers;
    bool cards;
  } cases[] = {
      {"34", "34", true, true},       {"34", "30", false, false},    {"305", "350", true, true},
      {"305", "300", false, false},   {"34", "345", false, true},    {"0", "0", true, true},
      {"3.45", "3.45", true, true},   {"3.45", "3.450", true, true}, {"3.45", "3.4", false, false},
      {"3.45", "3.05", false, false}, {"0.25", "0.2", false, false}, {"3.0", "3", true, true},
      {"34", "", false, false},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(FillRules::complete(test.value, test.answer), test.numbers) << test.value << " for " << test.answer;
    EXPECT_EQ(FillRules::complete(test.value, test.answer, true), test.cards) << test.value << " for " << test.answer;
  }
}

TEST(FillRulesTest, JudgesAValue) {
  // A solutionNo of -1 accepts any answer, and so does one beyond the list, such as 5 of two;
  // otherwise only that answer counts. Values are compared as numbers, so 0.5 matches .5.
  // solutionOf gives the first match, 0 for two equal answers, or -1. An empty value is not
  // correct even where the answer is empty.
  const struct {
    const char* value;
    FillRules::Answers answers;
    int solutionNo;
    bool correct;
    int solution;
  } cases[] = {
      {"4", {"3", "4"}, -1, true, 1},    {"4", {"3", "4"}, 0, false, 1}, {"4", {"3", "4"}, 5, true, 1},
      {"5", {"3", "4"}, -1, false, -1},  {"0.5", {".5"}, -1, true, 0},   {"3.40", {"3.4"}, 0, true, 0},
      {"3.00", {"3.0"}, -1, true, 0},    {"0", {"0.0"}, 0, true, 0},     {"10", {"1"}, -1, false, -1},
      {"1.0", {"10"}, -1, false, -1},    {"", {""}, -1, false, 0},       {"1", {"1", "1"}, 1, true, 0},
      {"0.50", {"3", ".5"}, 1, true, 1}, {"3", {}, 0, false, -1},        {"2", {"2.0"}, 0, true, 0},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(FillRules::correct(test.value, test.answers, test.solutionNo), test.correct) << test.value;
    EXPECT_EQ(FillRules::solutionOf(test.value, test.answers), test.solution) << test.value;
  }
}

TEST(FillRulesTest, ReducesToTheLeadingDigit) {
  // 0.003 still becomes 3, but 0.0004 comes back unchanged, as do 0 and signs.
  const struct {
    const char* value;
    const char* digit;
  } cases[] = {{"3000", "3"}, {"30", "3"}, {"3", "3"},    {"0.3", "3"}, {"0.003", "3"},
               {"340", "3"},  {"0", "0"},  {"0.25", "2"}, {"+", "+"},   {"0.0004", "0.0004"}};
  for (const auto& test : cases) EXPECT_EQ(FillRules::leadingDigit(test.value), test.digit) << test.value;
}

TEST(FillRulesTest, AddsDecimalsInAColumn) {
  // Here decimals are added, not replaced: another 0.4 on 3.45 makes 3.85, which is wrong but
  // complete. A ready-made 3.45 on a 3 does replace it, or it would come to 6.45. The two places
  // are padded only if the answer has decimals, so 30 stays 30.
  const struct {
    const char* answer;
    std::vector<std::string> drops;
    const char* held;
    bool complete;
  } cases[] = {
      {"3.45", {"3"}, "3.00", false},
      {"3.45", {"3", "0.4"}, "3.40", false},
      {"3.45", {"3", "0.4", "0.05"}, "3.45", true},
      {"3.45", {"3", "0.4", "0.05", "0.4"}, "3.85", true},
      {"3.45", {"3", "3.45"}, "3.45", true},
      {"34", {"30"}, "30", false},
      {"34", {"30", "4"}, "34", true},
  };
  for (const auto& test : cases) {
    std::string held;
    for (const auto& drop : test.drops) held = FillRules::combinedDigits(held, drop, test.answer, 2);
    EXPECT_EQ(held, test.held);
    EXPECT_EQ(FillRules::completeDigits(held, test.answer), test.complete) << held;
  }
}

TEST(FillRulesTest, EveryAnswerCanBeDroppedAndWhatIsWrongButAsLong) {
  // The limit stays while the answers lie below it. One that reaches or passes it raises it to all
  // nines of the same length: both 1000 and 5000 lead to 9999.
  EXPECT_EQ(FillRules::greatestDrop(1000, {"5", "300"}), 1000);
  EXPECT_EQ(FillRules::greatestDrop(1000, {"5", "5000"}), 9999);
  EXPECT_EQ(FillRules::greatestDrop(1000, {"1000"}), 9999);
  EXPECT_EQ(FillRules::greatestDrop(1000, {"10000"}), 99999);
  EXPECT_EQ(FillRules::greatestDrop(5, {"4"}), 5);
  EXPECT_EQ(FillRules::greatestDrop(5, {"9"}), 9);
}

TEST(FillRulesTest, FindsTheDigitsStillToCome) {
  // The first number is the highest open place, counted from the right, and the second how many
  // are open: 300 for 345 gives place 2 and two digits, 305 gives place 2 and one. Places before
  // the leading digit of the value are not counted, so 5 for 345 has none.
  const struct {
    const char* answer = "";
    const char* value = "";
    FillRules::MissingDigits missing;
  } cases[] = {{"34", "30", {1, 1}},   {"34", "34", {}},       {"305", "300", {1, 1}}, {"340", "300", {2, 1}},
               {"345", "300", {2, 2}}, {"345", "340", {1, 1}}, {"345", "305", {2, 1}}, {"345", "40", {1, 1}},
               {"345", "5", {}},       {"7", "7", {}}};
  for (const auto& test : cases) {
    EXPECT_EQ(FillRules::missingDigits(test.value, test.answer), test.missing) << test.value << " for " << test.answer;
  }
}

}  // namespace
}  // namespace om
