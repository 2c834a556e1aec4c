/*
 * Checks how a served round is turned into levels, time limits and sounds. The first test feeds
 * rows that are damaged in different ways and expects the usable ones, grouped by level. The
 * second compares the sound files of a sentence, and the last takes every round of the practice
 * content through the same reading and recalculates its facts.
 */
#include "controller/mastery/RoundRecord.hpp"

#include <gmock/gmock.h>

#include "platform/Numbers.hpp"
#include "server/MasteryRounds.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using testing::ElementsAre;

class RoundRecord : public PlatformTest {};

TEST_F(RoundRecord, LeavesOutWhatCannotBeAsked) {
  // Rows 2 to 5 have a broken sentence, no blank, a blank outside the sentence and no sentence.
  // The next three entries are too short or no rows at all. Rows 1, "8" and 9 remain, with numbers
  // accepted as text and "u00f7" read as the sign it names.
  const Json record = Json::parse(R"j({"masteryRoundTasks": [
    [1, 0, 1, "2", "[[6,\"u00f7\",2,\"=\",3]]", "[4]", "[]", "2"],
    [2, 0, 1, 1, "[[1,", "[0]", "[]", 0],
    [3, 0, 1, 1, "[[1]]", "[]", "[]", 0],
    [4, 0, 1, 1, "[[1]]", "[1]", "[]", 0],
    [5, 0, 1, 1, "[]", "[0]", "[]", 0],
    [6, 0, 1], 7, null,
    ["8", 0, 4, 1, "[[\"5\",\"+\",\"12\",\"=\",\"17\"],[\"1\"]]", "[0,2]", "[]", 0],
    [9, 0, 1, 2, "[[4]]", "[0]", "[]", 1]]})j");
  const auto levels = roundRecord::levels(record);
  ASSERT_EQ(levels.size(), 2U);
  // Level 2 comes first because its row does: levels keep the order of the record, and row 9 joins
  // the level of row 1.
  EXPECT_EQ(levels[0].diffLevel, 2);
  ASSERT_EQ(levels[0].tasks.size(), 2U);
  EXPECT_THAT(levels[0].tasks[0].taskArray, ElementsAre("6", "÷", "2", "=", "3"));
  EXPECT_EQ(levels[0].tasks[0].status, 2);
  ASSERT_EQ(levels[1].tasks.size(), 1U);
  EXPECT_EQ(levels[1].tasks[0].masteryRoundTaskID, "8");
  // The blanks "5" and "12" take three digits to type and raise the limit from 3 to 5 seconds. A
  // single digit leaves it at 3.
  EXPECT_EQ(roundRecord::timeLimit(levels[1].tasks[0], 3), 5);
  EXPECT_EQ(roundRecord::timeLimit(levels[0].tasks[1], 3), 3);

  for (const char* const nothing : {"{}", R"({"masteryRoundTasks": []})", R"({"masteryRoundTasks": "x"})"}) {
    EXPECT_TRUE(roundRecord::levels(Json::parse(nothing)).empty()) << nothing;
  }
}

TEST_F(RoundRecord, SpeaksTheSentence) {
  struct Case {
    std::vector<std::string> sentence;
    int blank;
    std::string spoken;
  };
  for (const auto& [sentence, blank, spoken] :
       std::vector<Case>{{{"3", "+", "4", "=", "7"}, 4, "pre_3 plus pre_4 equals post_whatNumber "},
                         {{"345", "÷", "5", "=", "69"}, 2, "pre_300 pre_45 dividedBy pre_whatNumber equals pre_69 "},
                         {{"305", ">", "6"}, 2, "pre_300 pre_5 greater post_whatNumber "}}) {
    std::string files;
    for (const auto& cue : roundRecord::spoken({.taskArray = sentence, .displayArray = {blank}})) {
      // Cues without a file play nothing and are left out of the comparison.
      if (!cue.file.empty()) files += cue.file + " ";
    }
    EXPECT_EQ(files, spoken);
  }
}

double solve(double a, const std::string& sign, double b) {
  // Any sign other than the three named is taken as a division.
  return sign == "+" ? a + b : sign == "-" ? a - b : sign == "x" ? a * b : a / b;
}

// Each round of the practice server can be played: its facts are true, and their answers can be typed.
TEST_F(RoundRecord, ServedRoundsAreTrue) {
  const MasteryRounds rounds(PRACTICE_CONTENT);
  ASSERT_EQ(rounds.count(), 11);
  for (int number = 1; number <= rounds.count(); ++number) {
    const Json record = rounds.round(number);
    std::size_t questions = 0;
    for (const auto& level : roundRecord::levels(record)) {
      for (const auto& question : level.tasks) {
        ++questions;
        const auto& fact = question.taskArray;
        ASSERT_EQ(fact.size(), 5U) << question.masteryRoundTaskID;
        EXPECT_EQ(solve(toNumber(fact[0]), fact[1], toNumber(fact[2])), toNumber(fact[4]))
            << question.masteryRoundTaskID;
        for (const int blank : question.displayArray) EXPECT_TRUE(isNumber(fact[static_cast<std::size_t>(blank)]));
      }
    }
    // Reading drops rows that cannot be asked, so equal counts prove that no served row is lost.
    EXPECT_EQ(questions, member(record, "masteryRoundTasks").size());
  }
}

}  // namespace
}  // namespace om
