/*
 * Plays whole tasks about equal groups, as products and quotients, with bars, numbers or both.
 * Equation describes a generated task and works out its definition, a wrong answer, the drags for
 * an answer and the bars then expected. BarGroupsTest starts such tasks, or ones of the course,
 * and reads the row of bars back as text, so that both can be compared as strings like "4 4 4 =
 * 12". Beyond solving, the tests cover hints, copy buttons, several solutions, spoken answers and
 * a task change during a check.
 */
#include "controller/task/types/numberBars/EqualGroups.hpp"

#include <gmock/gmock.h>

#include <map>

#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "tests/controller/task/types/numberBars/BarTaskTest.hpp"
#include "tests/support/Narration.hpp"
#include "utils/StringUtil.hpp"

namespace om {
namespace {

// A product or a quotient, and what is asked for in it.
struct Equation {
  int groups = 0;
  int amount = 0;
  int type = 10;
  bool resultFirst = false;
  std::string asked = "whole";  // "groups", "amount", "whole"

  [[nodiscard]] bool divides() const { return type > 12; }
  [[nodiscard]] bool inNumbers() const { return type % 3 != 1; }
  [[nodiscard]] int valueOf(const std::string& part) const {
    return part == "groups" ? groups : part == "amount" ? amount : groups * amount;
  }
  // With 3 groups of 4 this gives "3 x 4 = 12" or "12 ÷ 3 = 4", and with the result first "12 = 3
  // x 4" or "4 = 12 ÷ 3".
  [[nodiscard]] std::vector<std::string> parts() const {
    const std::vector<std::string> work = divides() ? std::vector<std::string>{"whole", "÷", "groups"}
                                                    : std::vector<std::string>{"groups", "x", "amount"};
    const std::string result = divides() ? "amount" : "whole";
    return resultFirst ? std::vector{result, std::string("="), work[0], work[1], work[2]}
                       : std::vector{work[0], work[1], work[2], std::string("="), result};
  }
  [[nodiscard]] Json task() const {
    Json sentence = Json::array();
    Json blank = Json::array();
    for (const auto& part : parts()) {
      // The size before the push is the index of the part, so the blank points at what is asked: 4
      // for the whole in 3 x 4 = 12.
      if (part == asked) blank.push_back(sentence.size());
      sentence.push_back(StringUtil::isSign(part) ? part : numberText(valueOf(part)));
    }
    // Types 12 and 15 hide their bars until numbers are set, 11 and 14 show them complete.
    const Json bars = type % 3 == 0 ? Json{-1} : Json::array();
    return {{"taskType", numberText(type)},
            {"sliderType", inNumbers() ? "numbers" : "bars"},
            {"sliderContents", {"1s", "10s", "100s", "1000s"}},
            {"taskArray", {sentence}},
            {"displayArray", inNumbers() ? Json{{{"bars", bars}}, {{"numbers", blank}}} : Json{{{"bars", blank}}}}};
  }
  [[nodiscard]] int answer() const { return valueOf(asked); }
  // Of as many places, so that it can be checked, and no more groups than fit.
  [[nodiscard]] int wrongAnswer() const {
    int unit = 1;
    while (asked != "groups" && answer() >= 10 * unit) unit *= 10;
    // Lowers the leading digit unless it is 1, as this would lose a place: 42 becomes 32, but 12
    // becomes 22. One group becomes two.
    return answer() / unit > 1 ? answer() - unit : answer() + unit;
  }
  // The drags that set an answer.
  [[nodiscard]] std::string drops(int answer) const {
    // A number of groups is set in bars by one group and its copies: 3 groups of 4 are "bars 1 4,
    // +, +".
    if (asked == "groups" && !inNumbers()) {
      std::string copies = dropsOf(amount);
      for (int copy = 1; copy < answer; ++copy) copies += ", +";
      return copies;
    }
    return dropsOf(answer);
  }
  // 3 x 4 = 12 with an answer to what is asked: "4 4 4 = 12"
  [[nodiscard]] std::string bars(int answer) const {
    // Replaces just the asked value. The whole is not worked out anew, so 3 x 4 = 12 with 5 as the
    // amount gives "5 5 5 = 12".
    const auto value = [&](const char* part) { return part == asked ? answer : valueOf(part); };
    std::string all;
    for (int i = 0; i < value("groups"); ++i) all += numberText(value("amount")) + " ";
    const std::string whole = numberText(value("whole"));
    // A quotient starts with its whole unless its result comes first: 12 ÷ 3 = 4 is shown as "12 =
    // 4 4 4", 4 = 12 ÷ 3 as "4 4 4 = 12".
    const bool wholeFirst = divides() != resultFirst;
    return wholeFirst ? whole + " = " + all.substr(0, all.size() - 1) : all + "= " + whole;
  }

 private:
  [[nodiscard]] std::string dropsOf(int value) const {
    std::string drops;
    // One drag for each place, so 12 is set by dropping 10 and then 2 onto the same slot.
    for (const auto& part : StringUtil::separate(numberText(value))) {
      drops += (drops.empty() ? "" : ", ") + std::string(inNumbers() ? "numbers 1 " : "bars 1 ") + part;
    }
    return drops;
  }
};

class BarGroupsTest : public BarTaskTest {
 public:
  void startTask(const std::string& id) { start(course.definition(toInt(id))); }

  // What the row of bars shows, from left to right.
  [[nodiscard]] std::string bars() const {
    std::multimap<double, std::string> values;
    for (const auto& child : display()->children().front()->children()) {
      const auto item = std::dynamic_pointer_cast<const BarController>(child);
      if (item && !item->isFill()) values.emplace(item->x(), item->value());
    }
    std::string text;
    for (const auto& [x, value] : values) text += (text.empty() ? "" : " ") + value;
    return text;
  }
  // Climbs from a slot to its row and on to the display. It needs a slot of the slider's own type;
  // without one, slot throws.
  [[nodiscard]] Ref<Sprite> display() const { return slot(TaskModel::sliderType, 1)->parent()->parent()->ref(); }

  const Course course{PRACTICE_CONTENT};
};

TEST_F(BarGroupsTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const struct {
    const char* id;
    const char* wrong;
    const char* answer;
    int scoreByHints;
  } cases[] = {
      {"51001", "bars 1 10, bars 1 7", "bars 1 10, bars 1 8", 1},
      {"51002", "bars 2 4", "bars 3 5", 1},
      {"51003", "bars 1 4, +, +", "bars 1 4, +", 0},
      {"51004", "bars 1 3, +, +, +, +", "bars 1 3, +, +, +, +, -", 0},
      {"51101", "numbers 1 20, numbers 1 3", "numbers 1 5, numbers 1 20", 0},
      {"51201", "numbers 1 6, numbers 2 20, numbers 2 3", "numbers 1 6, numbers 2 20, numbers 2 4", 0},
      {"817", "bars 1 10, bars 1 5", "bars 1 10, bars 1 4", 1},
      {"818", "bars 1 4", "bars 4 5", 1},
      {"51301", "bars 1 20, bars 1 3", "bars 1 20, bars 1 4", 1},
      {"51302", "bars 1 5", "bars 1 6", 1},
      {"51303", "bars 1 6, +, +", "bars 1 6, +", 0},
      {"51401", "numbers 1 6", "numbers 1 7", 0},
      {"51501", "numbers 1 4, numbers 2 5", "numbers 1 4, numbers 2 7", 0},
      {"1116", "bars 1 4", "bars 1 5", 1},
      {"1117", "numbers 1 5", "numbers 1 6", 0},
      {"1118", "bars 1 10, bars 1 5", "bars 1 10, bars 1 6", 1},
  };
  // Ties the table to the content file: a task added there without a row here fails the test.
  ASSERT_EQ(std::size(cases), readContent(std::string(PRACTICE_CONTENT) + "/tasks/bars-groups.json").size());
  for (const auto& [id, wrong, answer, scoreByHints] : cases) {
    SCOPED_TRACE(id);
    expectToBeSolved(course.definition(toInt(id)), wrong, {answer}, scoreByHints);
  }
}

TEST_F(BarGroupsTest, ShowsEveryAnswerAsItsBarsAndJudgesItByThem) {
  const std::pair<int, int> sizes[] = {{1, 1}, {2, 5}, {3, 14}, {10, 10}, {12, 9}, {12, 100}};
  for (const auto& [groups, amount] : sizes) {
    for (int type = 10; type <= 15; ++type) {
      for (const char* const asked : {"groups", "amount", "whole"}) {
        // The result comes first in every second type, so both orders occur for each size.
        const Equation equation{groups, amount, type, (groups + type) % 2 == 0, asked};
        SCOPED_TRACE(equation.task().dump());
        const int answer = equation.answer();
        for (const int given : {equation.wrongAnswer(), answer}) {
          start(equation.task());
          drop(equation.drops(given));
          // Where bars are the answer or follow the numbers, they show what was given, even if
          // wrong. In types 11 and 14 they belong to the task and keep showing the truth.
          const bool follows = type % 3 == 0 || !equation.inNumbers();
          EXPECT_EQ(bars(), equation.bars(follows ? given : answer));
          task->checkButtonAction();
          // Waits up to 40 seconds until the task is done or the score drops from 2, and checks at
          // each step that nothing leaves the stage by more than 10 pixels at the sides.
          for (int step = 0; step < 80 && done == 0 && TaskModel::score == 2; ++step) {
            run(0.5);
            const Rect seen = task->boundsOnStage();
            ASSERT_GE(seen.left(), -10);
            ASSERT_LE(seen.right(), Stage::WIDTH + 10);
          }
          EXPECT_EQ(done, given == answer ? 1 : 0) << given;
          EXPECT_EQ(TaskModel::score, given == answer ? 2 : 1) << given;
        }
      }
    }
  }
}

// Hidden bars follow the numbers: a hint shows them, but where there are none yet it sets a number first.
TEST_F(BarGroupsTest, NoHintShowsTheEqualsSignAlone) {
  // In 51201 the first hint sets the 6 and shows six groups of 4 with the whole still open; in
  // 51501 the whole is known, so 28 appears.
  for (const auto& [id, shown] : {std::pair("51201", "4 4 4 4 4 4 ="), std::pair("51501", "28 =")}) {
    startTask(id);
    task->hintButtonAction();
    waitUntilFree();
    EXPECT_EQ(bars(), shown) << id;
  }
}

TEST_F(BarGroupsTest, CopiesAreAddedUpToTenAndTakenAway) {
  const auto copies = [this] {
    const std::string shown = bars();
    // Counting digits works because the whole of this task, 8, contains no 4.
    return std::count(shown.begin(), shown.end(), '4');
  };
  const auto dragLast = [this](Point to) {
    const auto& row = slot("bars", 1)->parent()->children();
    drag(row[row.size() - 2]->boundsOnStage().centre(), to);  // under the buttons
    run(0.5);
  };
  startTask("51003");
  // One group and eleven copies would make twelve, but the row stops at ten.
  drop("bars 1 4, +, +, +, +, +, +, +, +, +, +, +");
  EXPECT_EQ(copies(), 10);
  dragLast({512, 700});
  EXPECT_EQ(copies(), 9);
  // A copy dropped back onto the slot is not lost, while one dropped outside is.
  dragLast(slot("bars", 1)->boundsOnStage().centre());
  EXPECT_EQ(copies(), 9);
  // Eight of nine groups go and the last still fills the slot. One more empties it, and the button
  // for taking away disappears with it.
  drop("-, -, -, -, -, -, -, -");
  EXPECT_TRUE(task->allFills());
  drop("-");
  EXPECT_FALSE(task->allFills());
  EXPECT_FALSE(task->find("scissorsLess"));
}

TEST_F(BarGroupsTest, TwoGroupsOfTwelveAreAnotherSolutionThanTwelveGroupsOfTwo) {
  // Alternatives in brackets belong together by position: 2 goes with 12, and 12 with 2.
  const struct {
    const char* type;
    const char* sentence;
    const char* blanks;
  } cases[] = {{"12", R"([["2","12"],"x",["12","2"],"=","24"])", "[0,2]"},
               {"15", R"(["24","÷",["2","12"],"=",["12","2"]])", "[2,4]"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.sentence);
    start({{"taskType", test.type},
           {"sliderType", "numbers"},
           {"requiredSolutions", 2},
           {"taskArray", Json::array({Json::parse(test.sentence)})},
           {"displayArray", {{{"bars", {-1}}}, {{"numbers", Json::parse(test.blanks)}}}}});
    check("numbers 1 2, numbers 2 10, numbers 2 2");
    check("numbers 1 2, numbers 2 10, numbers 2 2");
    EXPECT_EQ(done, 0);
    EXPECT_EQ(TaskModel::score, 2) << "the same again costs nothing";
    check("numbers 1 10, numbers 1 2, numbers 2 2");
    EXPECT_EQ(done, 1);
  }
}

TEST_F(BarGroupsTest, TheDirectionsTellWhichAnswerIsMeant) {
  start({{"taskType", "12"},
         {"sliderType", "numbers"},
         {"sliderContents", {"1s"}},
         {"audReqArray", {0, 2}},
         {"taskArray", R"([[["3","4"],"x",["4","3"],"=","12"]])"},
         {"displayArray", {{{"bars", Json::array()}}, {{"numbers", {0, 2}}}}}});
  // 4 x 3 is also 12 and among the alternatives, but the spoken directions ask for 3 x 4. The
  // answer is therefore turned down and taken out of its slots.
  check("numbers 1 4, numbers 2 3");
  EXPECT_EQ(done, 0);
  EXPECT_FALSE(task->allFills());
  check("numbers 1 3, numbers 2 4");
  EXPECT_EQ(done, 1);
}

TEST_F(BarGroupsTest, ThePupilsOwnAnswerIsRead) {
  http.answer = [](const HttpRequest& request) { return narration(request); };
  const struct {
    const char* type;
    const char* sentence;
    const char* blanks;
    const char* said;
  } cases[] = {{"11", R"([["2","12"],"x",["12","2"],"=","24"])", "[0,2]", "pre_12 groupsOf pre_2 equal post_24"},
               {"12", R"([["2","12"],"x",["12","2"],"=","24"])", "[0,2]", "pre_12 times pre_2 equals post_24"},
               {"15", R"(["24","÷",["2","12"],"=",["12","2"]])", "[2,4]", "pre_24 dividedBy pre_12 equals pre_2"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.type);
    sound.played.clear();
    start({{"taskType", test.type},
           {"sliderType", "numbers"},
           {"taskArray", Json::array({Json::parse(test.sentence)})},
           {"displayArray", {{{"bars", Json::array()}}, {{"numbers", Json::parse(test.blanks)}}}}});
    // The pupil answers with the second alternative, so a reading of the first one would say 2
    // before 12.
    check("numbers 1 10, numbers 1 2, numbers 2 2");
    EXPECT_EQ(done, 1);
    // Only the end is compared, because other sounds may have been played before the answer is
    // read.
    EXPECT_THAT(said(sound), ::testing::EndsWith(test.said));
  }
}

TEST_F(BarGroupsTest, CopiesCanBeAddedAboveARowOfNumbers) {
  start({{"taskType", "10"},
         {"sliderType", "bars"},
         {"taskArray", {{"4", "x", "5", "=", "20"}}},
         {"displayArray", {{{"bars", {0}}}, {{"numbers", Json::array()}}}}});
  // Five groups less one are the four asked for.
  check("bars 1 5, +, +, +, +, -");
  EXPECT_EQ(done, 1);
}

// Low bars can be taken hold of below their line, and the front of high ones stands there.
TEST_F(BarGroupsTest, NoCopyCoversTheButtons) {
  const std::pair<const char*, const char*> cases[] = {
      {"0", "bars 1 0"}, {"1", "bars 1 1"}, {"157", "bars 1 100, bars 1 50, bars 1 7"}};
  for (const auto& [amount, first] : cases) {
    start({{"taskType", "10"},
           {"sliderType", "bars"},
           {"taskArray", {{"3", "x", amount}}},
           {"displayArray", {{{"bars", {0}}}}}});
    // Makes four groups and takes one away again. Each step clicks a button at its place, so a
    // copy lying over it would catch the click and the task would stay unsolved.
    check(std::string(first) + ", +, +, +, -");
    EXPECT_EQ(done, 1) << amount;
  }
}

TEST_F(BarGroupsTest, TheNumberOfGroupsCanBeAskedForAboveNumbersThatNameIt) {
  for (const bool divides : {false, true}) {
    start({{"taskType", divides ? "14" : "11"},
           {"sliderType", "bars"},
           {"taskArray", {divides ? Json{"20", "÷", "4", "=", "5"} : Json{"4", "x", "5", "=", "20"}}},
           {"displayArray", {{{"bars", {divides ? 2 : 0}}}, {{"numbers", Json::array()}}}}});
    // A single drop is enough, without copies, because the numbers below already say that there
    // are four groups.
    check("bars 1 5");
    EXPECT_EQ(done, 1) << divides;
  }
}

TEST_F(BarGroupsTest, GroupsAndTheNumbersBelowThemCanBeAskedForTogether) {
  const struct {
    int asked;
    const char* wrong;
    const char* right;
  } cases[] = {{0, "bars 1 5, numbers 1 20", "bars 1 5, +, +, +, numbers 1 20"},
               {2, "bars 2 4, numbers 1 20", "bars 2 5, numbers 1 20"}};
  // Asked for the groups, one 5 is too few and three copies are needed. Asked for the amount, the
  // four groups are there, and a value dropped into the second fills them all.
  for (const auto& [asked, wrong, right] : cases) {
    expectToBeSolved({{"taskType", "10"},
                      {"sliderType", "barsnumbers"},
                      {"taskArray", {{"4", "x", "5", "=", "20"}}},
                      {"displayArray", {{{"bars", {asked}}}, {{"numbers", {4}}}}}},
                     wrong, {right});
  }
}

TEST_F(BarGroupsTest, AMissTakesTheValueOutOfAllGroups) {
  startTask("51002");
  drop("bars 2 4");
  EXPECT_EQ(bars(), "4 4 4 = 15");
  // Measured before the drag, while the 4 still lies in the slot.
  const Point held = slot("bars", 1)->boundsOnStage().centre();
  drag({held.x, held.y + 60}, {512, 700});
  // The value was dropped once and copied into all three groups, so pulling it out of one empties
  // them all.
  EXPECT_EQ(bars(), "= 15");
}

TEST_F(BarGroupsTest, ANumberAsksForTwelveGroupsAtMost) {
  startTask("51201");
  // 13 is more than can be shown, so no group appears at all, and 12 then fills the row.
  drop("numbers 1 13");
  EXPECT_EQ(bars(), "=");
  drop("numbers 1 12");
  EXPECT_EQ(bars(), "4 4 4 4 4 4 4 4 4 4 4 4 =");
}

TEST_F(BarGroupsTest, NothingOfACheckReachesTheNextTask) {
  // The counter runs on through all rounds, so even the longest wait, 6 seconds, must end before
  // the check does.
  const Heard ends(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
  for (const char* const next : {"51001", "51301"}) {
    for (const double left : {0.0, 1.0, 3.0, 6.0}) {
      startTask("51301");
      drop("bars 1 20, bars 1 3");
      task->checkButtonAction();
      run(left);
      // A second reference keeps the old task alive after the next has started, so that a late
      // event is not hidden by its destruction.
      const auto kept = task;
      startTask(next);
      run(20);
      EXPECT_EQ(ends.times, 0) << left;
      EXPECT_EQ(TaskModel::score, 2) << left;
    }
  }
}

}  // namespace
}  // namespace om
