/*
 * Plays a table of numbered tasks and some single cases, to see that they can be solved, scored,
 * helped by hints and left halfway. An entry gives a right and a wrong answer as short strings,
 * which answer turns into clicks on ticks or drops on blanks. The tests over the table start the
 * task afresh for each attempt, so that nothing of the last one counts. The second fixture writes
 * what blanks and jumps hold as a line of text and compares it from step to step.
 */
#include <algorithm>

#include "controller/task/types/AbstractType.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Numbers.hpp"
#include "tests/plays/NumberLinePlay.hpp"
#include "view/task/types/numberLines/AdditionItemView.hpp"

namespace om {
namespace {

struct Way {
  const char* task;
  const char* right;  // "7" is dropped on the first blank, "2:7" on the second; "@12 7" are clicks on the line
  const char* wrong;
  // Presses needed from a fresh start. They fix the score, too: one leaves 1 point, two or more
  // leave none.
  int hints;  // that solve it
};

// Without it GoogleTest would print the bytes of the struct when a test fails.
void PrintTo(const Way& way, std::ostream* to) { *to << way.task; }

class NumberLineTasksTest : public testing::TestWithParam<Way>, public NumberLinePlay {
 public:
  // What lies right already stays.
  void answer(const std::string& way) {
    // The string must not be empty, as its first character is read at once. The @ holds for the
    // whole of it, so clicks and drops cannot be mixed in one answer.
    const bool clicks = way.front() == '@';
    std::istringstream words(clicks ? way.substr(1) : way);
    // Taken once, before the first drop: each word is compared with what lay there when the answer
    // began, not with what an earlier word has just changed.
    const auto held = values();
    for (std::string word; words >> word;) {
      // 2:40 is split into blank 2 and value 40, while a plain 40 goes to blank 1. toInt gets the
      // whole word and has to stop at the colon.
      const auto colon = word.find(':');
      const int blank = colon == std::string::npos ? 1 : toInt(word);
      const std::string value = word.substr(colon == std::string::npos ? 0 : colon + 1);
      // Clicks are made whatever the line holds already. For drops, at() throws if the word names
      // a blank that cannot be seen, so a mistaken entry fails instead of reading past the end.
      if (clicks) {
        play("click tick " + word + "\nwait 0.6");
      } else if (held.at(static_cast<std::size_t>(blank - 1)) != value) {
        fill({{value, blank, "", 0}});
      }
    }
  }
};

// Three runs of one task: right at once for 2 points, wrong and then right for 1, and at last with
// hints alone.
TEST_P(NumberLineTasksTest, IsSolvedAtOnceAfterAMistakeAndByHints) {
  const auto& [task, right, wrong, hints] = GetParam();
  start(toInt(task));
  answer(right);
  play("click CheckBtn\nwait 15");
  EXPECT_TRUE(hasScore(2));

  start(toInt(task));
  answer(wrong);
  play("click CheckBtn\nwait 10");
  EXPECT_FALSE(isDone());
  answer(right);
  play("click CheckBtn\nwait 15");
  EXPECT_TRUE(hasScore(1));

  start(toInt(task));
  // Not even when a hint has solved it.
  bool checkOffered = false;
  Owner listener;
  // Looks at the stage at the very moment of the event. Once a check button has been in sight,
  // checkOffered stays true to the end of the run.
  GlobalDispatcher::getInstance().addEventListener(AppEvent::SHOW_ERROR, listener, [&] {
    eachShown<Sprite>([&](const Sprite& object) { checkOffered = checkOffered || object.name() == "CheckBtn"; });
  });
  int pressed = 0;
  // The click presses the hint button. No entry needs more than 4 presses, so a task that hints do
  // not solve stops at 8 and fails the comparison below.
  for (; pressed < 8 && !isDone(); ++pressed) play("click 974 105\nwait 15");
  EXPECT_EQ(pressed, hints);
  EXPECT_FALSE(checkOffered);
  EXPECT_TRUE(hasScore(std::max(2 - hints, 0)));
}

TEST_P(NumberLineTasksTest, NothingOfItGoesOnAfterItHasLeft) {
  for (const std::string moment : {"wait 1", "click CheckBtn\nwait 0.3", "click CheckBtn\nwait 1.5",
                                   "click 974 105\nwait 0.8", "click 974 105\nwait 1.6"}) {
    SCOPED_TRACE(moment);
    start(toInt(GetParam().task));
    // Only a check needs an answer first; the hints and the plain wait begin with an untouched
    // task.
    if (moment.starts_with("click CheckBtn")) answer(GetParam().right);
    play(moment);
    // The Ref keeps the task alive through the long wait, so silence cannot be owed to its
    // destruction.
    Ref<AbstractType> task;
    eachShown<AbstractType>([&](AbstractType& shown) { task = shown.ref<AbstractType>(); });
    // A single hint solves some of the tasks, and then there is nothing left to interrupt.
    if (isDone()) continue;
    ASSERT_TRUE(task);
    task->leave();
    Owner listener;
    int events = 0;
    const auto hear = [&](const auto& name) {
      GlobalDispatcher::getInstance().addEventListener(name, listener, [&events] { ++events; });
    };
    hear(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
    hear(TaskEvent::SHOW_CHECK);
    hear(TaskEvent::SHOW_SLIDER);
    hear(TaskEvent::NARRATION_DONE);
    play("wait 20");
    EXPECT_EQ(events, 0);
  }
}

// The task number becomes the name of the test, so it can stand here only once. A fraction takes
// two blanks, the numerator first: 1:1 2:4 3:3 4:4 is 1/4 and 3/4.
INSTANTIATE_TEST_SUITE_P(Records, NumberLineTasksTest,
                         testing::Values(Way{"37001", "1:20 2:40", "1:30 2:50", 2},     //
                                         Way{"37002", "@13", "@15", 2},                 //
                                         Way{"37102", "@35", "@40", 1},                 //
                                         Way{"37003", ">", "<", 2},                     //
                                         Way{"37103", "8", "3", 2},                     //
                                         Way{"37004", "7", "6", 2},                     //
                                         Way{"37104", "5", "4", 1},                     //
                                         Way{"37005", "6", "8", 1},                     //
                                         Way{"37105", "@3 8", "@3 7", 2},               //
                                         Way{"37006", "7", "6", 2},                     //
                                         Way{"44071", "5", "6", 1},                     //
                                         Way{"44073", "7", "8", 1},                     //
                                         Way{"44081", "8", "7", 1},                     //
                                         Way{"44082", "@14 6", "@6 14", 2},             //
                                         Way{"44083", "@16 9", "@16 8", 2},             //
                                         Way{"44091", "5", "6", 3},                     //
                                         Way{"44101", "10 6", "10 4", 1},               //
                                         Way{"44102", "2:4", "3:5", 2},                 //
                                         Way{"44111", "8", "6", 1},                     //
                                         Way{"44112", "@5 1 20", "@3 6 9 12", 3},       //
                                         Way{"44113", "@6 12 18", "@6 12", 3},          //
                                         Way{"44121", "9", "8", 3},                     //
                                         Way{"37013", "2:16", "12", 1},                 //
                                         Way{"37113", "3:6", "3", 2},                   //
                                         Way{"37014", "8", "3", 1},                     //
                                         Way{"37114", "@12 8 15 0", "@12 9 6 3 0", 4},  //
                                         Way{"37015", "2", "4", 2},
                                         // Fractions.
                                         Way{"66201", "1:1 2:4 3:3 4:4", "1:2 2:4 3:3 4:4", 4},  //
                                         Way{"66204", "1:2 2:4", "1:3 2:4", 2},                  //
                                         Way{"66205", "1:2 2:5", "1:2 2:6", 2},                  //
                                         Way{"66225", "@1/6 4/6", "@2/6 4/6", 2},                //
                                         Way{"66245", "@3/5 4/5", "@2/5 4/5", 2},                //
                                         Way{"66265", "@2/4 3/4", "@1/4 2/4", 2},                //
                                         Way{"66206", "1:5 2:7", "1:2 2:7", 3},                  //
                                         Way{"66226", "1:1 2:3 3:4", "1:2 2:3 3:4", 4},          //
                                         Way{"66207", "1:1 2:7", "1:4 2:7", 2},                  //
                                         Way{"66227", "1:4 2:6", "1:3 2:6", 2},                  //
                                         Way{"66208", "1:1 2:2", "1:1 2:5", 2},                  // an equal fraction
                                         Way{"66228", "@4/5 1/5", "@4/5 2/5", 2},                //
                                         Way{"66209", "1:2 2:6", "1:1 2:6", 3},                  //
                                         Way{"66210", "1:3 2:5", "1:1 2:5", 2},                  //
                                         Way{"66230", "1:2 2:5", "1:1 2:5", 2},                  //
                                         Way{"66211", "1:4 2:6", "1:1 2:6", 2},                  //
                                         Way{"66231", "@1/4 2/4 3/4", "@1/4 2/4", 3},            //
                                         Way{"66212", "4", "2", 1},                              //
                                         Way{"66232", "1:4 2:7", "1:2 2:7", 3},                  //
                                         Way{"2227", "1:2 2:4", "1:3 2:4", 2},                   //
                                         Way{"2228", "1:4 2:4", "1:3 2:4", 2},                   //
                                         Way{"2015", "1:2 2:5 3:4 4:5", "1:2 2:5 3:3 4:5", 4},   //
                                         Way{"2016", "1:5 2:6", "1:4 2:6", 2},                   //
                                         Way{"2017", "@2/5 3/5", "@1/5 3/5", 2},                 //
                                         Way{"2018", "1:5 2:8", "1:6 2:8", 3},                   //
                                         // Decimals.
                                         Way{"66301", "1:0.3 2:0.7", "1:0.3 2:0.6", 2},  //
                                         Way{"66302", "@0.5", "@0.3", 1},                //
                                         Way{"66303", ">", "<", 2},                      //
                                         Way{"66304", "0.7", "0.6", 1},                  //
                                         Way{"66305", "0.8", "0.1", 1},                  //
                                         Way{"66325", "@0.4 0.9", "@0.5 0.9", 2},        //
                                         Way{"66306", "0.3", "0.4", 2},                  //
                                         Way{"2527", "0.5", "0.6", 1},                   //
                                         Way{"2528", "0.9", "0.8", 1},                   //
                                         Way{"66307", "0.4", "0.2", 1},                  //
                                         Way{"66327", "0.3", "0.5", 1},                  //
                                         Way{"66308", "0.5", "0.6", 1},                  //
                                         Way{"66328", "@0.6 0.2", "@0.6 0.3", 2},        //
                                         Way{"66309", "1:0.9 2:0.3", "1:0.9 2:0.2", 3}),
                         [](const auto& way) { return std::string(way.param.task); });

// The values in the blanks that can be seen, in reading order; "?" for an empty one.
class NumberLineBlanksTest : public testing::Test, public NumberLinePlay {
 public:
  // A space follows each value, the last one too, so a 7 and an empty blank give "7 ? ". The
  // expected strings need that space at their end.
  std::string blanks() {
    std::string all;
    for (const auto& value : values()) all += (value.empty() ? "?" : value) + " ";
    return all;
  }
  // Takes in all jumps in sight, those given with the task as well as those asked for.
  std::string jumps() {
    std::string shown;
    eachShown<AdditionItemView>([&](const AdditionItemView& jump) { shown += jump.value() + " "; });
    return shown;
  }
};

// One answer is seen in two places, and a change to either has to reach the other. So it is filled
// through the first blank, then emptied and filled again through the second. In between the check
// button has to go, since there is nothing to check.
TEST_F(NumberLineBlanksTest, ATickAndItsJumpHoldTheSame) {
  start(37004);
  play(drop("7"));
  EXPECT_EQ(blanks(), "7 7 ");
  play("drag blank 2 to 512 450\nwait 0.5");
  EXPECT_EQ(blanks(), "? ? ");
  play("await no shown CheckBtn\n" + drop("6", 2) + "await shown CheckBtn");
  EXPECT_EQ(blanks(), "6 6 ");
}

// The third jump is filled and the second emptied, and each time the other two have to follow.
TEST_F(NumberLineBlanksTest, EqualJumpsHoldTheSame) {
  start(44102);
  play(drop("4", 3));
  EXPECT_EQ(blanks(), "4 4 4 ");
  play("drag blank 2 to 512 450\nwait 0.5");
  EXPECT_EQ(blanks(), "? ? ? ");
}

TEST_F(NumberLineBlanksTest, AWrongJumpStaysWhileItIsExplained) {
  start(44091);
  play(drop("6") + "click CheckBtn\nwait 3");
  // Kept from three seconds into the check. Nine seconds later the jumps must read the same, and
  // only the new drop may change them. The search for the 6 makes sure that the wrong value was
  // there to begin with.
  const std::string wrong = jumps();
  EXPECT_NE(wrong.find('6'), std::string::npos) << wrong;
  play("wait 9");
  EXPECT_EQ(jumps(), wrong);
  play(drop("5"));
  EXPECT_NE(jumps(), wrong);
}

// The check button then checks, and does not take the point off the line.
TEST_F(NumberLineBlanksTest, APointIsMendedByAQuickDrag) {
  // Each case puts a point at from and drags it to where the answer wants it. The full score shows
  // that the point was moved, not removed, and that mending it before the check costs nothing.
  const struct {
    int task;
    const char* clicks;
    const char* from;
    const char* to;
  } cases[] = {{37002, "15", "15", "13"},       {37105, "3 7", "7", "8"},         {44082, "14 9", "9", "6"},
               {37114, "12 9", "9", "8"},       {66225, "1/6 5/6", "5/6", "4/6"}, {66325, "0.4 0.7", "0.7", "0.9"},
               {66328, "0.6 0.4", "0.4", "0.2"}};
  // How long the drag takes, different in each case: 0.05 in the first and 0.07 more each time,
  // which makes 0.47 in the seventh.
  double seconds = 0.05;
  for (const auto& [task, clicks, from, to] : cases) {
    SCOPED_TRACE(task);
    start(task);
    std::istringstream ticks(clicks);
    for (std::string tick; ticks >> tick;) play("click tick " + tick + "\nwait 0.6");
    // This task takes four clicks, as its answer in the table does, so two more follow the 12 and
    // the 9.
    if (task == 37114) play("click tick 5\nwait 0.6\nclick tick 1\nwait 0.6");
    // One half passes between press and move, the other between move and release.
    const std::string pause = "\nwait " + numberText(seconds / 2) + "\n";
    play(std::string("move tick ") + from + "\nwait 0.1\npress tick " + from + pause);
    play(std::string("move tick ") + to + pause + "release tick " + to + "\nwait 0.6\nclick CheckBtn\nwait 15");
    EXPECT_TRUE(hasScore(2));
    seconds += 0.07;
  }
}

TEST_F(NumberLineBlanksTest, JumpsThatComeWithTheCheckAreSeenBeforeTheSentenceIsRead) {
  const struct {
    int task;
    std::string drops;
    double seconds;
  } cases[] = {{37006, drop("7"), 0.5},
               {44121, drop("9"), 2},
               {37015, drop("2"), 2},
               {66206, drop("5", 1) + drop("7", 2), 2},
               {66232, drop("4", 1) + drop("7", 2), 3}};
  // Any sprite with the spoken filter counts as a sign that the sentence is being read.
  const auto isRead = [this] {
    bool glows = false;
    eachShown<Sprite>([&](const Sprite& object) { glows = glows || object.filter("spoken"); });
    return glows;
  };
  for (const auto& [task, drops, seconds] : cases) {
    SCOPED_TRACE(task);
    start(task);
    // Looks 0.1 before the given time and 0.2 after it: for 0.5, nothing may glow at 0.4 and
    // something must at 0.7.
    play(drops + "click CheckBtn\nwait " + numberText(seconds - 0.1));
    EXPECT_FALSE(isRead());
    play("wait 0.3");
    EXPECT_TRUE(isRead());
  }
}

TEST_F(NumberLineBlanksTest, AMixedSumWithoutItsFractionEndsAtItsWhole) {
  start(66226);
  // The table solves this task with 1, 3 and 4, which is 1 3/4, the sum of 1, 1/4 and 2/4. With
  // only the whole dropped, the jump of the sum must read a bare 1, so 1 appears twice.
  play("click 974 105\nwait 9\n" + drop("1", 1));
  EXPECT_EQ(jumps(), "1 1 1/4 2/4 ");
}

TEST_F(NumberLineBlanksTest, NothingIsSolvedBeforeItIsAsked) {
  // Scripted by hand instead of calling start, so that the hint button is pressed just four
  // seconds in. The same answer later still earns 2 points, which shows that the early press was
  // not counted as a hint.
  play("start taskID=37004\nwait 4\nclick 974 105\nwait 2");
  EXPECT_FALSE(isDone());
  play("wait 6\n" + drop("7") + "click CheckBtn\nwait 12");
  EXPECT_TRUE(hasScore(2));
}

}  // namespace
}  // namespace om
