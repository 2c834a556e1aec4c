/*
 * Plays each chosen task of the dot card file with a Solver of its own, in three ways. Filling in
 * the answer and checking it must give 2 points, and doing so after a checked mistake 1. A task
 * left to hints must give 2 less one for each hint, but not below 0.
 */
#include <gtest/gtest.h>

#include "platform/network/Json.hpp"
#include "server/Content.hpp"
#include "tests/plays/Solver.hpp"
#include "tests/support/Narration.hpp"

namespace om {
namespace {

// Every task with dot cards, but for equal groups, comes to its end, and with the score that it has earned.
class EveryTaskTest : public ::testing::TestWithParam<int> {
  // As a member it is there before the test body makes its Solver, and outlives it.
  const EverythingIsSaid _said;
};

std::vector<int> tasks() {
  std::vector<int> ids;
  const Json content = readContent(std::string(PRACTICE_CONTENT) + "/tasks/dot-cards.json");
  for (const auto& [id, task] : content.items()) {
    const int type = asInt(member(task, "taskType"));
    if (type < 12 || type > 17) ids.push_back(toInt(id));
  }
  return ids;
}

std::string score(int points) { return "text \"Score: " + std::to_string(points) + " out of 2\""; }

TEST_P(EveryTaskTest, IsSolvedAtOnce) {
  Solver solver;
  solver.start(GetParam());
  solver.fill(solver.answer());
  solver.check();
  EXPECT_TRUE(solver.awaits(score(2))) << solver.complaints();
}

TEST_P(EveryTaskTest, IsSolvedAfterAMistake) {
  Solver solver;
  solver.start(GetParam());
  solver.fill(solver.mistake());
  solver.check();
  EXPECT_TRUE(solver.awaits("shown HintBtn_2"));
  solver.does("wait 12");
  solver.fill(solver.answer());
  solver.check();
  EXPECT_TRUE(solver.awaits(score(1))) << solver.complaints();
}

TEST_P(EveryTaskTest, IsSolvedByHints) {
  Solver solver;
  solver.start(GetParam());
  int hints = 0;
  while (hints < 12 && !solver.sees("text Score:")) {
    solver.hint();
    ++hints;
    solver.does("wait 12");
    // After the 12 seconds it waits up to 30 more, until the score shows or the tray is back, so
    // that the next hint is not asked for too early.
    for (int i = 0; i < 30 && !solver.sees("text Score:") && !solver.sees("shown tray 0"); ++i) solver.does("wait 1");
  }
  EXPECT_TRUE(solver.sees(score(std::max(0, 2 - hints)))) << hints << " hints\n" << solver.complaints();
}

INSTANTIATE_TEST_SUITE_P(All, EveryTaskTest, ::testing::ValuesIn(tasks()),
                         [](const auto& task) { return "Task" + std::to_string(task.param); });

}  // namespace
}  // namespace om
