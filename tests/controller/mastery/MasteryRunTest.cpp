/*
 * Checks the rules by which a run picks questions and decides about mastery, without screen,
 * events or time. levelsOf() makes levels from bare statuses (0 new, 1 right, 2 missed), and a run
 * is then moved on by pairs of choose() and answered(). A champion needs one right answer for each
 * level, while practice needs more than three quarters of a level. Choosing is random within a
 * level, so the tests compare levels, or frequencies under a fixed seed.
 */
#include "controller/mastery/MasteryRun.hpp"

#include <gmock/gmock.h>

#include "utils/MathUtil.hpp"

namespace om {
namespace {

using testing::ElementsAre;

std::vector<MasteryLevel> levelsOf(const std::vector<std::vector<int>>& statuses) {
  std::vector<MasteryLevel> levels;
  for (const auto& level : statuses) {
    levels.push_back({});
    for (const int status : level) levels.back().tasks.push_back({.status = status});
  }
  return levels;
}

TEST(MasteryRun, BeginsByTheAnswersThatThePupilBrings) {
  struct Case {
    std::vector<std::vector<int>> statuses;
    bool champion;
    bool mastered;
    double progress;
  };
  for (const auto& [statuses, champion, mastered, progress] :
       std::vector<Case>{{{{0, 0}, {0, 0}}, true, false, 0},
                         {{{2, 0}, {2, 0}}, true, false, 0},
                         {{{0, 0}, {2, 2}}, false, false, 0},
                         {{{1, 1, 1, 2}, {0}}, true, false, 0},       // just three quarters is not enough
                         {{{1, 1, 1, 1, 2}, {0}}, true, false, 0.5},  // four of five is
                         {{{1, 1, 1, 1, 2}, {1}}, true, true, 1},     // nothing is left to ask
                         {{{1, 1, 1, 1, 1, 1, 1, 2, 2}}, false, true, 1}}) {
    auto levels = levelsOf(statuses);
    const MasteryRun run(levels);
    EXPECT_EQ(run.champion(), champion) << testing::PrintToString(statuses);
    EXPECT_EQ(run.mastered(), mastered) << testing::PrintToString(statuses);
    EXPECT_EQ(run.progress(), progress) << testing::PrintToString(statuses);
  }
}

// The boxes that are asked while the answers are as given; 0 is a miss.
std::vector<int> boxes(MasteryRun& run, const std::vector<int>& answers) {
  std::vector<int> asked;
  for (const int answer : answers) {
    if (!run.choose()) break;
    asked.push_back(run.firstBox());
    run.answered(answer == 1);
  }
  return asked;
}

TEST(MasteryRun, AChampionNeedsOneAnswerOfEachLevelAndHasOneMissFree) {
  auto levels = levelsOf({{0, 0}, {0, 0, 0}, {0}});
  MasteryRun run(levels);
  EXPECT_THAT(boxes(run, {1, 0, 1, 1}), ElementsAre(0, 2, 2, 5));
  // The last answer alone does not finish a champion's run. The choose() that finds nothing more
  // to ask does.
  EXPECT_FALSE(run.mastered());
  EXPECT_FALSE(run.choose());
  EXPECT_TRUE(run.mastered());
  EXPECT_TRUE(run.passed());
}

// Passed although each level that the champion mastered has but one right answer.
TEST(MasteryRun, AfterTheSecondMissOpenLevelsArePractised) {
  auto levels = levelsOf({{0, 0, 0, 0}, {0, 0}});
  MasteryRun run(levels);
  EXPECT_THAT(boxes(run, {1, 0, 0}), ElementsAre(0, 4, 4));
  EXPECT_FALSE(run.champion());
  EXPECT_FALSE(run.passed());
  // Both questions of level 2 must be right, since one of two is below three quarters. The first
  // right answer therefore changes nothing yet.
  EXPECT_THAT(boxes(run, {1}), ElementsAre(4));
  EXPECT_FALSE(run.mastered());
  EXPECT_THAT(boxes(run, {1}), ElementsAre(4));
  EXPECT_TRUE(run.mastered());
  EXPECT_TRUE(run.passed());
}

TEST(MasteryRun, ThreeQuartersPassWithoutMastering) {
  auto levels = levelsOf({{1, 1, 1, 2}, {1, 1, 2, 2}});
  EXPECT_FALSE(MasteryRun(levels).passed());
  // Three of four and six of eight are exactly three quarters: enough to pass, too little to
  // master.
  levels = levelsOf({{1, 1, 1, 2}, {1, 1, 1, 1, 1, 1, 2, 2}});
  const MasteryRun run(levels);
  EXPECT_TRUE(run.passed());
  EXPECT_FALSE(run.mastered());
}

// New questions come about twice as often as missed ones, and none twice in a row while there is another.
TEST(MasteryRun, PractisesNewAndMissedQuestions) {
  MathUtil::seedRandom(3);
  int fresh = 0;
  for (int i = 0; i < 2000; ++i) {
    // Two misses make this practice. Boxes 1 and 3 are new, 0 and 2 missed, and 4 is already
    // right, so it must not come.
    auto levels = levelsOf({{2, 0, 2, 0, 1}});
    MasteryRun run(levels);
    run.choose();
    fresh += run.question().status == 0 ? 1 : 0;
    const int first = run.box();
    run.choose();
    EXPECT_NE(run.box(), first);
    EXPECT_NE(run.box(), 4);
  }
  // About 65 of 100 first questions are new. The margin of 80 is nearly four standard deviations
  // for 2000 draws, so a changed weight shows but chance hardly does.
  EXPECT_NEAR(fresh, 1302, 80);

  // With just two questions left the rule against repeats makes them alternate, whatever is drawn
  // first.
  auto levels = levelsOf({{2, 2}});
  MasteryRun run(levels);
  std::vector<int> order;
  for (int i = 0; i < 4; ++i) {
    run.choose();
    order.push_back(run.box());
  }
  EXPECT_NE(order[0], order[1]);
  EXPECT_EQ(order[0], order[2]);
}

}  // namespace
}  // namespace om
