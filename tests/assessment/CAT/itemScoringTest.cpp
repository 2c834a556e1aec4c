/*
 * Checks the score that scoreItem gives for an item and an answer. An item is a map of named
 * fields whose qType chooses the rule, and both answer and score are text in a form of that kind's
 * own. Scores are compared as text, so "1" and "1.0" are different results. The first test goes
 * through the kinds in a table, the others try empty answers and broken keys.
 */
#include "assessment/CAT/itemScoring.hpp"

#include <gtest/gtest.h>

namespace om::assessment {
namespace {

std::string score(std::map<std::string, std::string> item, const std::string& answer) {
  return itemScoring::scoreItem(Item(std::move(item)), answer);
}

TEST(itemScoring, EachKindByItsRule) {
  using Fields = std::map<std::string, std::string>;
  const Fields choice = {{"qType", "1"}, {"sCorrect", "c"}};
  // The answer lists the values for a to d in order. "1,2,3,0" has two right of four and scores
  // 0.66.
  const Fields match = {{"qType", "3"}, {"aCorrect", "1"}, {"bCorrect", "2"}, {"cCorrect", "0"}, {"dCorrect", "3"}};
  // The empty dContent leaves three to match, and one right of three scores 0.5.
  const Fields three = {{"qType", "3"},    {"aCorrect", "2"}, {"bCorrect", "3"},
                        {"cCorrect", "1"}, {"dCorrect", "0"}, {"dContent", ""}};
  // Every equation must hold, whatever the case of its letters. With a = 4 and b = 6 the sum is
  // 10; d appears in no equation, so its 9 does no harm.
  const Fields regions = {{"qType", "4"}, {"sCorrect", "A+B=10, c=3"}};
  // Any one of the listed values is right, compared as a number: ".50" matches 0.5.
  const Fields number = {{"qType", "5"}, {"sCorrect", "0.5, 1<per>2,2"}};
  // Each fact comes with its seconds. 20 is still in time and 21 is not, so "9:21" is lost and two
  // of three remain, written as 0.66.
  const Fields facts = {
      {"qType", "6"}, {"sCorrect", "7"}, {"sCorrect2", "12"}, {"sCorrect3", "9"}, {"timeLimit", "20"}};
  // These answers hold a colon themselves, so the seconds follow the last one: "3:30:5" is 3:30
  // after 5 seconds.
  const Fields times = {{"qType", "6"}, {"sCorrect", "3:30"}, {"sCorrect2", "4:00"}, {"timeLimit", "20"}};
  // A wrong choice takes away a right one: "a,b,c" has two right and one wrong, which leaves one
  // of two, 0.5.
  const Fields several = {{"qType", "8"}, {"aCorrect", "1"}, {"bCorrect", "0"}, {"cCorrect", "1"}};
  // Either entry of the key is enough, and a line may be drawn from either of its ends.
  const Fields grid = {{"qType", "9"}, {"sCorrect", "3:2, 2:1-5:1"}};
  // Solutions are parted by "~", and blanks around them do not count.
  const Fields solutions = {{"qType", "10"},
                            {"Solution_A", "2+3 "},
                            {"Solution_B", "1+4"},
                            {"Solution_C", "5+0"},
                            {"requiredSolutions", "3"}};
  // Here the seconds stand before the answer; without them it scores nothing.
  const Fields timed = {{"qType", "13"}, {"aCorrect", "1"}, {"bCorrect", "0"}, {"fluencySecs", "10"}};
  const struct {
    Fields item;
    const char* answer;
    const char* score;
  } cases[] = {
      {choice, "c", "1.0"},
      {choice, "notassigned", "0.0"},
      {match, "1,2,0,3", "1"},
      {match, "1,2,3,0", "0.66"},
      {match, "-1", "0"},
      {three, "2,0,0,", "0.5"},
      {three, "2,3,1,", "1"},
      {three, "0,0,0,", "0"},
      {regions, "a:4,b:6,c:3,d:9", "1.0"},
      {regions, "a:4,b:6,c:2.5,d:0", "0.0"},
      {regions, "-1", "0.0"},
      {number, ".50", "1.0"},
      {number, "2.0", "1.0"},
      {number, "1", "0.0"},
      {facts, "7:2,12:5,9:21", "0.66"},
      {facts, "7:2,12:20,9:0", "1"},
      {facts, "7,07:1", "0"},
      {facts, "-1", "0"},
      {times, "3:30:5,4:00:21", "0.5"},
      {several, "a,c", "1"},
      {several, "a", "0.5"},
      {several, "a,b,c", "0.5"},
      {several, "a,b", "0"},
      {several, "", "0"},
      {grid, "3:2", "1.0"},
      {grid, "2:1-5:1", "1.0"},
      {grid, "5:1-2:1", "1.0"},
      {grid, "notassigned", "0.0"},
      {solutions, "2+3~ 1+4", "0.66"},
      {solutions, "2+3~1+4~5+0", "1"},
      {{{"qType", "11"}}, "1,0,1", "0.6666666666666666"},
      {{{"qType", "12"}, {"Solution", "abc"}, {"sCorrect", "x"}}, "abc", "1.0"},
      {timed, "10:a", "1"},
      {timed, "11:a", "0"},
      {timed, "a", "0.0"},
      {{{"qType", "7"}, {"sCorrect", "a"}}, "a", "0"},
  };
  for (const auto& each : cases)
    EXPECT_EQ(score(each.item, each.answer), each.score) << each.item.at("qType") << " " << each.answer;
}

// An editor may leave a key empty, end it with a comma, or forget it.
TEST(itemScoring, AnEmptyAnswerIsNeverRight) {
  // Kind 4 is left out because an empty key means something else there, as the next test shows.
  for (const char* const type : {"1", "2", "3", "5", "6", "8", "9", "10", "11", "12", "13"}) {
    for (const char* const key : {"", "a,"}) {
      for (const char* const answer : {"", ",", ":", ":1", "0,0,0,0"}) {
        const auto result = score({{"qType", type},
                                   {"sCorrect", key},
                                   {"Solution", key},
                                   {"sCorrect2", ""},
                                   {"requiredSolutions", "0"},
                                   {"aCorrect", "0"},
                                   {"timeLimit", "9"}},
                                  answer);
        // The kinds write a zero score in two ways, and both are accepted.
        EXPECT_TRUE(result == "0" || result == "0.0") << type << " [" << key << "] [" << answer << "] " << result;
      }
    }
  }
}

TEST(itemScoring, RegionsWithABrokenKeyScoreNothing) {
  const std::string answer = "a:1,b:0,c:0,d:0";
  EXPECT_EQ(score({{"qType", "4"}}, answer), "0.0");
  EXPECT_EQ(score({{"qType", "4"}, {"sCorrect", "x=0"}}, answer), "0.0");
  EXPECT_EQ(score({{"qType", "4"}, {"sCorrect", "a+=1"}}, answer), "0.0");
  // An empty key sets no condition, so the answer meets it; a key that is absent or can't be read
  // scores nothing.
  EXPECT_EQ(score({{"qType", "4"}, {"sCorrect", ""}}, answer), "1.0");
}

}  // namespace
}  // namespace om::assessment
