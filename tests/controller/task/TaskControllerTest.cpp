/*
 * Runs the driver of a task block by events alone. begin() hands it a block and closes the notice,
 * the driver requests a task, and the test answers with a description or with the reply to a
 * score. What the driver decides is read from the screen it switches to, the counted requests and
 * completions, the reported error and the static state of TaskModel and UserModel. The last suite
 * feeds it spoiled descriptions of real tasks.
 */
#include "controller/task/TaskController.hpp"

#include "server/Content.hpp"
#include "tests/controller/task/TaskScreen.hpp"
#include "tests/support/Damage.hpp"

namespace om {

// The driver with its screen; the test speaks for the server, the top bar and the panels.
class TaskControllerTest : public PlatformTest, public Owner {
 protected:
  TaskControllerTest() {
    // The models are static and would carry the state of the test before into this one.
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    UserModel::userID = 4711;
    stage.add(view)->setVisible(true);
    stage.add(drags);
    bus.dispatchEvent(TaskEvent::SET_DRAG_LAYER, drags);
    bus.addEventListener(TaskEvent::CLEAR_DRAG_LAYER, *this, [this] { drags->removeAll(); });
    bus.addEventListener(AppEvent::CHANGE_VIEW, *this, [this](const std::string& name) { screen = name; });
    bus.addEventListener(AppEvent::SHOW_ERROR, *this, [this](const ErrorMessage& message) { error = message.text; });
    // Closes the dialog at once, within the same dispatch, so the driver has gone on by the time
    // the test looks at the screen.
    bus.addEventListener(AppEvent::SHOW_END_TG_POINTS_DIALOG, *this, [this](const BlockPoints& earned) {
      points = earned.points;
      bus.dispatchEvent(TaskEvent::POINTS_DIALOGUE_CLOSED, earned.blockComplete);
    });
  }
  // Leaving for the login screen makes the driver let go of its task while the view and the drag
  // layer still exist.
  void TearDown() override { bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login"); }

  // The tasks are numbered from 100, so an expected ID is 100 plus the index. A score of -1 marks
  // a task that is still to be done.
  static Json block(int type, const std::vector<int>& scores) {
    Json tasks = Json::array();
    for (std::size_t i = 0; i < scores.size(); ++i) tasks.push_back({{"taskID", 100 + i}, {"taskScore", scores[i]}});
    return {{"taskBlockID", 901}, {"taskBlockType", type}, {"tasks", tasks}};
  }
  // The block alone starts nothing in these tests; the driver takes up the first open task when
  // the notice ends.
  void begin(int type, const std::vector<int>& scores) {
    bus.dispatchEvent(DataEvent::ON_GET_CURRENT_TASK_BLOCK, block(type, scores));
    bus.dispatchEvent(AppEvent::END_TG_NOTICE);
  }
  // By default 2 + 3 = 5 with position 4, the 5, left blank. The lists are JSON texts inside
  // strings, so a test can also pass one that is cut off.
  static Json sum(const std::string& representation = "bars",
                  const std::string& sentence = R"([["2","+","3","=","5"]])") {
    return {{"representation", representation},   {"taskType", "5"},       {"sliderType", "bars"},
            {"sliderContents", R"(["1s"])"},      {"taskArray", sentence}, {"displayArray", R"([{"bars":[4]}])"},
            {"directionsArray", R"(["dropHit"])"}};
  }
  // Whether a task stands between the background and the buttons.
  [[nodiscard]] bool showsTask() const {
    const auto& children = view->children();
    return std::any_of(children.begin(), children.end(),
                       [](const auto& child) { return std::dynamic_pointer_cast<AbstractType>(child) != nullptr; });
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController sounds;
  TaskController driver;
  Ref<TaskView> view = make<TaskView>();
  Ref<Sprite> drags = make<Sprite>();
  Heard requests{DataEvent::GET_STUDENT_TASK};
  Heard completions{DataEvent::SET_TASK_BLOCK_COMPLETE};
  std::string screen;
  std::string error;
  int points = 0;
};

TEST_F(TaskControllerTest, ResumesABlockWithTheHintsThatAreLeft) {
  // Each point short of 2 in a finished task counts as a used hint: scores 0 and 1 make 2 + 1 = 3.
  // Type 1 starts with one hint, types 2 and 3 with two, and what remains stops at 0 instead of
  // becoming negative.
  const struct {
    int type;
    std::vector<int> scores;
    int task;
    int hintsRemaining;
    int hintsUsed;
  } cases[] = {
      {2, {2, 1, -1, -1}, 102, 1, 1}, {2, {0, 1, -1}, 102, 0, 3}, {1, {-1, -1}, 100, 1, 0}, {3, {2, -1}, 101, 2, 0}};
  for (const auto& [type, scores, task, remaining, used] : cases) {
    // Counters keep adding up, so each case starts them again.
    requests.times = 0;
    begin(type, scores);
    EXPECT_EQ(screen, "task");
    EXPECT_EQ(requests.times, 1);
    EXPECT_EQ(TaskModel::taskID, task);
    EXPECT_EQ(UserModel::hintsRemaining, remaining);
    EXPECT_EQ(UserModel::hintsUsed, used);
  }
}

TEST_F(TaskControllerTest, DecidesAfterEachScoreWhetherTheBlockGoesOn) {
  const Json next{{"nextTaskID", 555}};
  // Type 2 goes on with 3 deductions and ends with 4, type 1 goes on with 1 and ends with 2, and
  // type 3 goes on even with 9. With scores 2, 1, -1 the last task is being played, so the block
  // is complete whatever the reply. A reply of -1 before that leads to the board without
  // completing the block. Points are the sum of the scores, 2 + 1 = 3, and are not announced when
  // deductions end the block.
  const struct {
    int type;
    int deductions;
    std::vector<int> scores;
    Json reply;
    const char* screen;
    int completions;
    int points;
  } cases[] = {
      {2, 3, {2, -1, -1}, next, "task", 0, 0},     {2, 4, {2, -1, -1}, next, "board", 1, 0},
      {1, 1, {2, -1, -1}, next, "task", 0, 0},     {1, 2, {2, -1, -1}, next, "board", 1, 0},
      {3, 9, {2, -1, -1}, next, "task", 0, 0},     {2, 0, {2, -1, -1}, Json(-1), "board", 0, 2},
      {2, 0, {2, 1, -1}, Json(-1), "board", 1, 3}, {2, 0, {2, 1, -1}, next, "board", 1, 3},
  };
  for (const auto& [type, deductions, scores, reply, after, complete, earned] : cases) {
    completions.times = points = 0;
    begin(type, scores);
    for (auto& task : TaskModel::tasks) {
      if (task.taskScore >= 0) task.score = task.taskScore;
    }
    // Set between the start and the reply, because the driver decides when the reply arrives.
    TaskModel::taskBlockDeduction = deductions;
    bus.dispatchEvent(DataEvent::ON_SET_TASK_SCORE, reply);
    EXPECT_EQ(screen, after) << type << " with " << deductions;
    EXPECT_EQ(completions.times, complete);
    EXPECT_EQ(points, earned);
    // The next ID from the reply is taken over only if the block goes on.
    EXPECT_EQ(TaskModel::taskID == 555, screen == "task");
  }
}

TEST_F(TaskControllerTest, ABlockWithNothingLeftToDoEndsAtOnce) {
  begin(2, {2, 1});
  EXPECT_EQ(screen, "board");
  EXPECT_EQ(completions.times, 1);
  EXPECT_EQ(requests.times, 0);

  // An empty block is reported as an error and yet completed, which raises the counter from 1 to
  // 2.
  begin(2, {});
  EXPECT_EQ(screen, "board");
  EXPECT_FALSE(error.empty());
  EXPECT_EQ(completions.times, 2);
}

TEST_F(TaskControllerTest, NamesATaskThatCannotBeShownAndGoesOnWithTheNext) {
  begin(2, {-1, -1, -1, -1});
  // A kind that doesn't exist, a list that breaks off and an empty text.
  const std::pair<const char*, const char*> broken[] = {{"clouds", R"([["2"]])"}, {"bars", "[[\"2\","}, {"bars", ""}};
  for (const auto& [representation, sentence] : broken) {
    // Kept before the dispatch, during which the driver already moves on to the next task.
    const int task = TaskModel::taskID;
    bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum(representation, sentence));
    EXPECT_NE(error.find(std::to_string(task)), std::string::npos) << error;
    EXPECT_EQ(TaskModel::taskID, task + 1);
    EXPECT_FALSE(showsTask());
    EXPECT_FALSE(view->hintBtn()->takesPointer() || view->helpBtn()->takesPointer());
  }
  // One request from the start of the block and one after each of the three broken tasks.
  EXPECT_EQ(requests.times, 4);
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum());
  EXPECT_TRUE(showsTask());
  EXPECT_TRUE(view->hintBtn()->takesPointer());
}

TEST_F(TaskControllerTest, BehindATaskThatCannotBeShownNoneIsDoneTwice) {
  begin(3, {2, -1, 2, 1, -1, 2});
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum("clouds"));
  // The tasks 102 and 103 have scores already, so the driver passes over them to the next open
  // one. tbPos counts from 1: index 4 is position 5.
  EXPECT_EQ(TaskModel::taskID, 104);
  EXPECT_EQ(TaskModel::tbPos, 5);
  // The reply names a task that already has a score; the block must end instead of giving it
  // again.
  bus.dispatchEvent(DataEvent::ON_SET_TASK_SCORE, {{"nextTaskID", 105}});
  EXPECT_EQ(screen, "board");
  EXPECT_EQ(completions.times, 1);
}

TEST_F(TaskControllerTest, StartsNoTaskThatLacksWhatItsKindNeeds) {
  const struct {
    const char* representation = "";
    const char* type = "";
    const char* sentence = "";
    const char* rows = "";
    const char* orient = "h";
  } cases[] = {
      {"cards", "6", R"(["3","+","4","=","7"])", R"([{"numbers":[4]}])"},
      {"cards", "9", R"(["7","-","4"])", R"([{"numbers":[4]},{"cards":[-1]}])"},
      {"cards", "24", R"(["3","x","10"])", R"([{"cards":[2]}])"},
      {"cards", "27", R"(["3","+","4","=","7"])", R"([{"cards":[4]}])"},
      {"cards", "18", R"(["52","+","18"])", R"([{"cards":[2]}])", "v"},
      {"cards", "17", R"(["12","÷","3","=","4"])", R"([{"cards":[-1]}])"},
      {"bars", "10", R"(["3","+","4","=","7"])", R"([{"bars":[4]}])"},
      {"bars", "13", R"(["12","÷"])", R"([{"bars":[0]}])"},
      {"decimalBars", "4", R"(["3","d","10","<","5","d","10"])",
       R"([{"decimalBar":[]},{"numbers":[3]},{"numbers":[3]}])"},
  };
  for (const auto& test : cases) {
    begin(2, {-1, -1});
    Json task = sum(test.representation, "[" + std::string(test.sentence) + "]");
    // Replaces these fields of the default task and leaves the others, so each case differs from
    // it only in what the table names.
    task.update({{"taskType", test.type}, {"displayArray", test.rows}, {"orient", test.orient}});
    bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, task);
    EXPECT_FALSE(showsTask()) << task;
    EXPECT_EQ(TaskModel::taskID, 101);
  }
}

TEST_F(TaskControllerTest, TheBoardFollowsALastTaskThatCannotBeShown) {
  // Once no task has been played, once the first has a score; the block must be completed either
  // way. Every description that can't be shown moves the driver on, which is what ends the loop
  // below.
  for (const bool played : {false, true}) {
    completions.times = 0;
    begin(2, {played ? 2 : -1, -1});
    if (played) TaskModel::tasks.front().score = 2;
    while (screen == "task") bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum("clouds"));
    EXPECT_EQ(screen, "board");
    EXPECT_EQ(completions.times, 1) << "the next time nothing more could be shown";
  }
}

TEST_F(TaskControllerTest, StartsNoTaskOnceTheSessionIsOver) {
  Heard ended{AppEvent::SESSION_TIME_LIMIT_REACHED};
  begin(2, {-1, -1});
  // The time runs out after the request and before the answer, so the limit must be checked when
  // the task arrives.
  UserModel::sessionTimeLimitReached = true;
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum());
  EXPECT_EQ(ended.times, 1);
  EXPECT_FALSE(showsTask());
  EXPECT_EQ(view->helpBtn()->alpha(), 0);
}

TEST_F(TaskControllerTest, WhatComesAfterThePupilHasLeftChangesNothing) {
  begin(2, {-1, -1});
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum());
  drags->add(make<Sprite>());
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  // The sprite stands for something still being carried; leaving must have sent the event that
  // empties the layer.
  EXPECT_TRUE(drags->children().empty());
  // Three late messages, each of which would start or continue something if the pupil were still
  // there. The one request is that of begin().
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum());
  bus.dispatchEvent(DataEvent::ON_SET_TASK_SCORE, Json(-1));
  bus.dispatchEvent(AppEvent::END_TG_NOTICE);
  EXPECT_FALSE(showsTask());
  EXPECT_EQ(screen, "login");
  EXPECT_EQ(requests.times, 1);
}

TEST_F(TaskControllerTest, ButtonsRestFromTheEndOfATaskToTheNext) {
  begin(2, {-1, -1});
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum());
  run(1);
  // Called directly in place of a task that has been solved.
  driver.taskDone();
  UserModel::hintsRemaining = 1;
  // Hints are left, and still this refresh must not wake the button between two tasks.
  bus.dispatchEvent(TaskEvent::SET_HINT_BUTTON_STATE);
  EXPECT_EQ(view->hintBtn()->alpha(), 0.5);
  EXPECT_FALSE(view->hintBtn()->takesPointer());
  bus.dispatchEvent(TaskEvent::SHOW_CHECK, {.show = true});
  run(1);
  click(view->checkBtn()->boundsOnStage().centre());  // the solved task may still stand there
  EXPECT_EQ(TaskModel::taskBlockDeduction, 0);

  // The new task brings back the help button, but without hints the hint button stays off.
  UserModel::hintsRemaining = -1;
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, sum());
  EXPECT_FALSE(view->hintBtn()->takesPointer());
  EXPECT_EQ(view->helpBtn()->alpha(), 1);
}

// A teacher's slip, or a line that drops: whatever a description holds, the program goes on.
class DamagedTasksTest : public TaskControllerTest, public testing::WithParamInterface<const char*> {};

// Holds no expectation of its own: it passes if no round throws or crashes.
TEST_P(DamagedTasksTest, DoNotEndTheProgram) {
  constexpr int ROUNDS = 60;
  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + GetParam());
  const std::vector<std::string> parts = {"taskArray", "displayArray", "sliderContents", "audReqArray", "taskType"};
  // The fixed seed repeats the same damage in every run, so a round that fails can be played
  // again.
  Damage damage(1);
  for (int round = 0; round < ROUNDS; ++round) {
    // A copy, so that damage doesn't add up over the rounds. Tasks and parts both follow the round
    // number and start again at their ends: round 7 spoils part 7 % 5 = 2, the sliderContents.
    Json task = *std::next(tasks.begin(), round % static_cast<int>(tasks.size()));
    damage.spoil(task[parts[static_cast<std::size_t>(round) % parts.size()]]);
    // Prints the spoiled description with a failure, since the round number alone would not show
    // it.
    SCOPED_TRACE(task.dump());
    begin(2, {-1, -1});
    bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, task);
    run(3);
    // A damaged task may never appear or may end early, so the clicks stop as soon as none is
    // shown.
    for (int hint = 0; hint < 4 && showsTask(); ++hint) {
      click(view->hintBtn()->boundsOnStage().centre());
      run(6);
      click(view->checkBtn()->boundsOnStage().centre());
      run(6);
    }
  }
}

// File names hold hyphens and dots, which names of tests can't, so no name function is given and
// the tests are numbered.
INSTANTIATE_TEST_SUITE_P(Families, DamagedTasksTest,
                         testing::Values("bars.json", "bars-groups.json", "dot-cards.json", "number-lines.json",
                                         "fraction-bars.json", "decimal-bars.json", "grids.json"));

}  // namespace om
