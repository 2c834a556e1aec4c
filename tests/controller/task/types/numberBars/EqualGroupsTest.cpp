#include "controller/task/types/numberBars/EqualGroups.hpp"

#include <map>

#include "platform/Numbers.hpp"
#include "server/Course.hpp"
#include "tests/controller/task/types/numberBars/BarTaskTest.hpp"
#include "utils/StringUtil.hpp"

namespace om {
namespace {

class EqualGroupsTest : public BarTaskTest {
 public:
  void startTask(const std::string& id) { start(Course(PRACTICE_CONTENT).definition(toInt(id))); }

  // What the row of bars shows: "4 4 4 = 12"; of a blank what lies in it.
  [[nodiscard]] std::string bars() const { return textOf(*rowsOf(*task)->children().front()); }

  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/bars-groups.json");

 private:
  [[nodiscard]] static const Sprite* rowsOf(const Sprite& container) {
    for (const auto& child : container.children()) {
      if (dynamic_cast<const BarController*>(child.get()) != nullptr) return container.parent();
      if (const Sprite* const found = rowsOf(*child)) return found;
    }
    return nullptr;
  }
  static std::string textOf(const Sprite& row) {
    std::multimap<double, std::string> values;
    for (const auto& child : row.children()) {
      const auto& item = dynamic_cast<const BarController&>(*child);
      if (!item.isFill()) values.emplace(item.x(), item.value());
    }
    std::string text;
    for (const auto& [x, value] : values) text += (text.empty() ? "" : " ") + value;
    return text;
  }
};

TEST_F(EqualGroupsTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const struct {
    const char* id;
    const char* wrong;
    const char* answer;
    int scoreByHints;
  } cases[] = {
      {"51001", "bars 1 10, bars 1 3", "bars 1 10, bars 1 2", 1},
      {"51002", "bars 2 5", "bars 3 4", 1},
      {"51003", "bars 1 4, +", "bars 1 4, +, +", 0},
      {"51004", "bars 1 4, +, +, +", "bars 1 4, +, +, +, -", 0},
      {"51101", "numbers 1 10, numbers 1 3", "numbers 1 2, numbers 1 10", 0},
      {"51201", "numbers 1 3, numbers 2 10, numbers 2 3", "numbers 1 3, numbers 2 10, numbers 2 2", 0},
      {"817", "bars 1 10, bars 1 5", "bars 1 10, bars 1 6", 1},
      {"818", "bars 1 4", "bars 4 5", 1},
      {"51301", "bars 1 20, bars 1 3", "bars 1 20, bars 1 4", 1},
      {"51302", "bars 1 5", "bars 1 6", 1},
      {"51303", "bars 1 6, +, +, +, +", "bars 1 6, +, +, +", 0},
      {"51401", "numbers 1 7", "numbers 1 6", 0},
      {"51501", "numbers 1 4, numbers 2 5", "numbers 1 4, numbers 2 6", 0},
      {"1116", "bars 1 4", "bars 1 5", 1},
      {"1117", "numbers 1 5", "numbers 1 6", 0},
      {"1118", "bars 1 10, bars 1 5", "bars 1 10, bars 1 6", 1},
  };
  ASSERT_EQ(std::size(cases), tasks.size());
  for (const auto& [id, wrong, answer, scoreByHints] : cases) {
    SCOPED_TRACE(id);
    startTask(id);
    check(answer);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);

    startTask(id);
    check(wrong);
    EXPECT_EQ(done, 0);
    EXPECT_EQ(TaskModel::score, 1);
    check(answer);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 1);

    startTask(id);
    for (int hint = 0; hint < 6 && done == 0; ++hint) {
      task->hintButtonAction();
      run(25);
    }
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, scoreByHints);
  }
}

}  // namespace
}  // namespace om
