/*
 * Plays the tasks from all files of the practice task folder, each with a fresh TaskHand in three
 * ways: solved at once for 2 points, solved after one mistake for 1, and left to hints.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/network/Json.hpp"
#include "server/Content.hpp"
#include "tests/plays/TaskHand.hpp"

namespace om {
namespace {

// Every task that the practice server has, of all families. It takes long, so it is run by hand.
class EveryServedTaskTest : public ::testing::TestWithParam<int> {
 public:
  void expectScore(int points) {
    EXPECT_TRUE(hand.awaits("text \"Score: " + std::to_string(points) + " out of 2\"")) << hand.complaints();
  }

  TaskHand hand;
};

std::vector<int> servedTasks() {
  std::vector<int> ids;
  for (const auto& file : std::filesystem::directory_iterator(std::string(PRACTICE_CONTENT) + "/tasks")) {
    const Json content = readContent(file.path());
    for (const auto& [id, task] : content.items()) ids.push_back(toInt(id));
  }
  // A directory is listed in no set order, so sorting keeps the order of the tests the same
  // everywhere.
  std::sort(ids.begin(), ids.end());
  return ids;
}

TEST_P(EveryServedTaskTest, IsSolvedAtOnce) {
  hand.start(GetParam());
  hand.solve();
  expectScore(2);
}

TEST_P(EveryServedTaskTest, IsSolvedAfterAMistake) {
  hand.start(GetParam());
  hand.err();
  hand.solve();
  expectScore(1);
}

TEST_P(EveryServedTaskTest, IsSolvedByHints) {
  hand.start(GetParam());
  int hints = 0;
  // Each hint costs a point: one leaves 1, two or more leave 0. The limit of 16 ends a task that
  // hints never finish.
  for (; hints < 16 && !hand.isDone(); ++hints) hand.takeHint();
  expectScore(std::max(0, 2 - hints));
}

INSTANTIATE_TEST_SUITE_P(DISABLED_All, EveryServedTaskTest, ::testing::ValuesIn(servedTasks()),
                         [](const auto& task) { return "Task" + std::to_string(task.param); });

}  // namespace
}  // namespace om
