#include <cmath>

#include "controller/task/TaskTypes.hpp"
#include "controller/task/types/grids/ResizableGridController.hpp"
#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "utils/StringUtil.hpp"

namespace om {
namespace {

class GridTasksTest : public PlayedTaskTest<AbstractType> {
 public:
  GridTasksTest() { view->setVisible(true); }
  Ref<AbstractType> makeTask(const TaskDefinition& definition) override {
    return makeTaskType(definition, *view, drags, *this);
  }

  template <class T>
  static void collect(const Sprite& container, std::vector<Ref<T>>& found) {
    for (const auto& child : container.children()) {
      if (!child->visible()) continue;
      if (const auto item = std::dynamic_pointer_cast<T>(child)) {
        found.push_back(item);
      } else {
        collect(*child, found);
      }
    }
  }
  template <class T>
  [[nodiscard]] std::vector<Ref<T>> all() const {
    std::vector<Ref<T>> found;
    collect(*task, found);
    return found;
  }
  [[nodiscard]] std::vector<Ref<TypeItemController>> blanks() const {
    std::vector<Ref<TypeItemController>> found;
    for (const auto& grid : all<GridItemController>()) collect(*grid, found);
    collect(*task, found);
    std::erase_if(found, [](const auto& item) { return !item->isFill() || item->completeFill(); });
    return found;
  }

  // With the hand, from a place where the tray is.
  void drop(const std::string& value, const TypeItemController& blank) {
    const auto item = drags->add(make<SliderItemController>(value, false, drags, "numbers"));
    item->enable(true, false);
    item->setPosition(20, 690);
    run(0.1);
    drag(item->boundsOnStage().centre(), blank.card()->boundsOnStage().centre());
  }
  // Fills all that is open; the last blank wrong, if asked for.
  void fill(bool right) {
    const auto open = blanks();
    for (const auto& blank : open) {
      const std::string answer = blank->values().front();
      auto parts = StringUtil::separateWithFullDecimalValues(answer);
      if (!right && blank == open.back()) {
        auto& first = parts.front();
        first.front() = first.front() == '9' ? '8' : static_cast<char>(first.front() + 1);
      }
      for (const auto& part : parts) {
        if (toNumber(part) > 0 || parts.size() == 1) drop(part, *blank);
      }
      EXPECT_TRUE(blank->completeFill()) << answer;
    }
  }

  void pull(const char* handle, double cells) {
    const auto grid = all<ResizableGridController>().at(0);
    const Rect cell = grid->view()->part(0, 0, 1, 1);
    const Point from = grid->find(handle)->boundsOnStage().centre();
    const bool width = std::string(handle) == "ExpandWidthButton";
    drag(from, from + (width ? Point{cells * cell.width, 3} : Point{3, cells * cell.height}));
    run(0.1);
  }
  void pullTo(int rows, int columns) {
    const auto grid = all<ResizableGridController>().at(0);
    for (int i = 0; i < 4 && grid->size() != grids::Size{rows, columns}; ++i) {
      pull("ExpandWidthButton", columns - grid->size().columns + 0.2);
      pull("ExpandHeightButton", rows - grid->size().rows + 0.2);
    }
    EXPECT_EQ(grid->size(), (grids::Size{rows, columns}));
  }

  void answer(bool right) {
    if (const auto grids = all<ResizableGridController>(); !grids.empty()) {
      pullTo(goal.rows + (right ? 0 : 1), goal.columns);
    } else {
      fill(right);
    }
    EXPECT_TRUE(task->allFills());
    task->checkButtonAction();
    run(40);
  }

  grids::Size goal;
};

TEST_F(GridTasksTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const Course course(PRACTICE_CONTENT);
  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/grids.json");
  for (const auto& [id, unread] : tasks.items()) {
    SCOPED_TRACE(id);
    const Json data = course.definition(toInt(id));
    start(data);
    const auto numbers = grids::read(TaskDefinition::read(data)->subtasks.front());
    goal = grids::sizesOf(numbers.front()).back();
    const int steps = static_cast<int>(TaskDefinition::read(data)->subtasks.size());
    for (int step = 0; step < steps; ++step) answer(true);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);

    start(data);
    answer(false);
    EXPECT_EQ(TaskModel::score, 1);
    // The hint may already have put a wrong number of the grid right, which solves the task.
    for (int step = 0; step < steps && done == 0; ++step) answer(true);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 1);

    start(data);
    int hints = 0;
    for (; hints < 16 && done == 0; ++hints) {
      task->hintButtonAction();
      run(40);
    }
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, std::max(0, 2 - hints));
  }
}

}  // namespace
}  // namespace om
