/*
 * Clicks through the lists of the task browser as a user would, while the test plays the server
 * and fills each list. Every choice goes through choose(), and its effect is read from the static
 * TaskModel, from the counters of requested data and from the visibility of the list groups. The
 * last two tests place a word problem on the stage and check the limits of its panel.
 */
#include "controller/task/TaskBrowser.hpp"

#include "controller/task/WordProblemController.hpp"
#include "platform/widgets/ComboBox.hpp"
#include "tests/controller/task/TaskScreen.hpp"

namespace om {

class TaskBrowserTest : public PlatformTest {
 protected:
  TaskBrowserTest() { TaskModel::reset(); }

  // As a user does: opens the list and clicks the entry.
  void choose(const TaskSelectorView::Row& row, int entry) {
    const Rect list = row.list->boundsOnStage();
    constexpr double HEIGHT = 24;
    constexpr double ENTRY = 20;
    click({list.x + 10, list.y + HEIGHT / 2});
    click({list.x + 10, list.y + HEIGHT + ENTRY * (entry + 0.5)});
  }

  // Members are built in the order of their declaration. The counters stand before the browser
  // because it asks for the levels without any action of the test.
  Heard levels{DataEvent::GET_TASK_DEF_LEVELS};
  Heard difficulties{DataEvent::GET_TASK_DEF_DIFF_LEVELS};
  Heard ids{DataEvent::GET_TASK_ID_LIST};
  Heard tasks{DataEvent::GET_TASK};
  Heard cleared{AppEvent::CHANGE_VIEW};
  Ref<Sprite> bar = stage.add(make<Sprite>());
  TaskBrowser browser{*bar};
  // Must come after browser, which puts the view into the bar as its first child.
  Ref<TaskSelectorView> view = std::dynamic_pointer_cast<TaskSelectorView>(bar->children().front());
};

TEST_F(TaskBrowserTest, LeadsFromALevelToATaskAndBack) {
  const auto rows = [this] {
    return std::string(view->level().group->visible() ? "level " : "") +
           (view->difficulty().group->visible() ? "difficulty " : "") + (view->id().group->visible() ? "id" : "");
  };
  EXPECT_EQ(levels.times, 1);
  EXPECT_EQ(rows(), "level ");
  // The second level is given as text and the first as a number; both forms must be understood.
  browser.fillLevels(Json::parse(R"([[1,1,"Bars"],["12",10,"Lines"]])"));
  choose(view->level(), 2);
  EXPECT_EQ(TaskModel::levelNum, 12);
  EXPECT_EQ(TaskModel::subLevel, 10);
  EXPECT_EQ(difficulties.times, 1);
  EXPECT_EQ(rows(), "level difficulty ");

  browser.fillDifficulties({1, 2});
  choose(view->difficulty(), 2);
  EXPECT_EQ(TaskModel::diffLevel, 2);
  EXPECT_EQ(ids.times, 1);

  browser.fillIds({5101, 5105});
  choose(view->id(), 2);
  EXPECT_EQ(TaskModel::taskID, 5105);
  EXPECT_EQ(tasks.times, 1);
  // Taking the choice back clears the task but must not request one, so the counter stays at 1.
  choose(view->id(), 0);
  EXPECT_EQ(TaskModel::taskID, 0);
  EXPECT_EQ(tasks.times, 1);
  EXPECT_EQ(rows(), "level difficulty id");

  choose(view->level(), 0);
  EXPECT_EQ(rows(), "level ");
  EXPECT_EQ(view->difficulty().list->selected(), -1) << "it has no entries";
  EXPECT_EQ(difficulties.times, 1);
  // One for each of the five calls of choose(), including the two that take a choice back.
  EXPECT_EQ(cleared.times, 5);
}

TEST_F(TaskBrowserTest, AWordProblemCanBeDraggedAsideButNotAway) {
  constexpr double WIDTH = 832;
  const auto problem = stage.add(make<WordProblemController>("One<br>Two<br>Three", WIDTH));
  const Sprite& panel = *problem->children().front();
  EXPECT_EQ(panel.position(), (Point{(Stage::WIDTH - WIDTH) / 2, 53}));
  // Asks for a shift of 520 to the right and 690 down, more than there is room for, so the panel
  // must stop with its right and lower edges on those of the stage.
  drag({500, 70}, {1020, 760});
  EXPECT_NEAR(panel.x(), Stage::WIDTH - WIDTH, 0.5);
  EXPECT_NEAR(panel.bounds().bottom(), Stage::HEIGHT, 0.5);
  const Point released = panel.position();
  // The pointer moves on after the release; a drag that had not ended would take the panel along.
  stage.pointerMoved({300, 300});
  EXPECT_EQ(panel.position(), released);
  run(1);
  EXPECT_LT(panel.y(), 430);  // a raised tray would hide it
}

TEST_F(TaskBrowserTest, ALongWordProblemLeavesRoomForTheTask) {
  std::string text = "How many streets did they cross?";
  // Each sentence goes to the front, so the question remains the last one, as in a real problem.
  for (int i = 0; i < 5; ++i) text.insert(0, "This morning the bus was so late that they had to run. ");
  const auto problem = stage.add(make<WordProblemController>(text, 832));
  EXPECT_LT(problem->boundsOnStage().bottom(), WordProblemController::BOTTOM);
}

}  // namespace om
