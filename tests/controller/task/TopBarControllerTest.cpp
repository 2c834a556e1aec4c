/*
 * Plays the top bar against the real dispatcher and a view on the stage, with no other part of the
 * screen present. Tests raise events or click buttons, and the fixture notes in a text log which
 * views, dialogs, scores and screen changes are asked for. Reading the log empties it, so each
 * expectation sees only what came since the last reading. User, task and view state is shared by
 * the whole program and is reset before and after each test.
 */
#include "controller/task/TopBarController.hpp"

#include "event/DataEvent.hpp"
#include "event/DialogEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/pictures/Picture.hpp"
#include "tests/support/TestPlatform.hpp"
#include "utils/TextField.hpp"
#include "view/task/TopBarView.hpp"

namespace om {
namespace {

// The bar alone. What it asks of others is noted in `log`.
class TopBarControllerTest : public PlatformTest, public Owner {
 public:
  TopBarControllerTest() {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    // Most tests run as a signed-in pupil. Those that need a preview or demo set the id to -1
    // themselves.
    UserModel::userID = 7;
    stage.add(view);
    view->setVisible(true);
    // Takes over the view change that the rest of the app would make, so that currentView is right
    // for the next click.
    bus.addEventListener(AppEvent::CHANGE_VIEW, *this, [this](const std::string& to) {
      AppModel::currentView = to;
      log += to + " ";
    });
    // A dialog with only an Ok button tells the pupil that something can't be done. Any other asks
    // a question, which a test answers with DIALOG_YES or DIALOG_NO.
    bus.addEventListener(AppEvent::SHOW_DIALOG, *this, [this](const Question& question) {
      log += question.buttons == Question::Buttons::Ok ? "refused " : "warned ";
    });
    bus.addEventListener(DataEvent::SET_TASK_SCORE, *this,
                         [this] { log += "score " + std::to_string(TaskModel::score) + " "; });
    bus.addEventListener(AppEvent::FULLSCREEN_BTN, *this,
                         [this](const FullScreenState& state) { log += state.full ? "full " : "window "; });
    bus.addEventListener(AppEvent::SHOW_NOTICE, *this, [this] { log += "movie "; });
  }
  ~TopBarControllerTest() override {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
  }

 protected:
  // The view's name is logged by the listener and taken out here, so a caller that ignores the
  // result still starts with an empty log.
  std::string change(const std::string& to) {
    bus.dispatchEvent(AppEvent::CHANGE_VIEW, to);
    return taken();
  }
  // A new task, of which some points may be lost already.
  void beginTask(int score) {
    change("task");
    bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, Json::object());
    // Set after the event, so that this score stands whatever the event's listeners did to it.
    TaskModel::score = score;
  }
  void endTask(int score) {
    TaskModel::score = score;
    bus.dispatchEvent(TaskEvent::UPDATE_SCORE);
  }
  std::string clickOn(const Sprite& button) {
    run(1);  // else it would be a double click
    click(button.boundsOnStage().centre());
    return taken();
  }
  std::string answer(EventName<> answer) {
    bus.dispatchEvent(answer);
    return taken();
  }
  std::string taken() { return std::exchange(log, ""); }

  // From chip 1 to 16: + earned, - lost, . open
  [[nodiscard]] std::string chips() const {
    std::string marks;
    for (int i = 1; i <= 16; ++i) {
      const auto chip = view->score()->find<Picture>("chip" + std::to_string(i));
      // An open chip is known by its transparency alone. The frame tells earned from lost only on
      // a chip that can be seen.
      marks += chip->alpha() == 0 ? '.' : chip->frame() == 1 ? '+' : '-';
    }
    return marks;
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  TopBarController controller;
  Ref<TopBarView> view = make<TopBarView>();
  std::string log;
};

// Where a click leads depends on the current view and user: from a task to the board or, for a
// demo user, to the demo, and from there to the matching login. A task that has ended with the go
// button active sends its score on leaving. With SSOsignin signing out is refused, but leaving a
// task still works.
TEST_F(TopBarControllerTest, LeavesATaskForTheBoardAndElseSignsOut) {
  const Sprite& out = *view->logoutBtn();
  beginTask(2);
  EXPECT_EQ(clickOn(out), "board ");
  EXPECT_TRUE(UserModel::masteryRoundLock);
  EXPECT_FALSE(UserModel::bailedMidTask);
  EXPECT_EQ(clickOn(out), "login ");

  beginTask(1);
  endTask(1);
  TaskModel::goButtonActive = true;
  EXPECT_EQ(clickOn(out), "score 1 board ");
  EXPECT_TRUE(UserModel::bailedMidTask);
  EXPECT_EQ(clickOn(out), "login ");  // and sends it no second time

  UserModel::SSOsignin = true;
  change("board");
  EXPECT_EQ(clickOn(out), "refused ");
  beginTask(2);
  EXPECT_EQ(clickOn(out), "board ");
  UserModel::SSOsignin = false;

  UserModel::userID = -1;
  change("taskView");
  EXPECT_EQ(clickOn(out), "login ");
  UserModel::isDemoUser = true;
  beginTask(1);
  EXPECT_EQ(clickOn(out), "demo ");
  EXPECT_EQ(clickOn(out), "demologin ");
}

TEST_F(TopBarControllerTest, ADoubleClickLeavesTheTaskAndSignsNobodyOut) {
  const Point out = view->logoutBtn()->boundsOnStage().centre();
  beginTask(2);
  click(out);
  // No time passes between the two clicks, unlike in clickOn, so the second one must not reach the
  // board's sign-out.
  click(out);
  EXPECT_EQ(taken(), "board ");
}

// With a score of 2 the pupil leaves freely, while with 1 a question comes first. Yes sends a
// score of 0, no leaves the 1 untouched, and a yes without an open question does nothing. After a
// mere change to the task view there is nothing to lose until the task itself has arrived.
TEST_F(TopBarControllerTest, WarnsWhenPointsWouldBeLost) {
  const Sprite& out = *view->logoutBtn();
  beginTask(1);
  EXPECT_EQ(clickOn(out), "warned ");
  EXPECT_EQ(answer(DialogEvent::DIALOG_NO), "");
  EXPECT_EQ(TaskModel::score, 1);
  EXPECT_EQ(answer(DialogEvent::DIALOG_YES), "");  // to somebody else

  EXPECT_EQ(clickOn(out), "warned ");
  EXPECT_EQ(answer(DialogEvent::DIALOG_YES), "score 0 board ");
  EXPECT_TRUE(UserModel::bailedMidTask);
  change("task");  // the next task is still on its way
  EXPECT_EQ(clickOn(out), "board ");

  beginTask(1);
  change("login");  // the session has ended
  change("task");
  EXPECT_EQ(clickOn(out), "board ");
}

TEST_F(TopBarControllerTest, ChargesNothingWhenTheTaskHasEndedDuringTheQuestion) {
  // Leaves the question open while the task ends behind it. The late yes then must not turn the
  // score into 0: a finished task sends its 1, a new one is left without a charge, and on the
  // board the answer is ignored.
  const auto ask = [this] {
    beginTask(1);
    clickOn(*view->logoutBtn());
    endTask(1);
  };
  ask();
  TaskModel::goButtonActive = true;
  EXPECT_EQ(answer(DialogEvent::DIALOG_YES), "score 1 board ");
  ask();
  beginTask(2);  // the next one
  EXPECT_EQ(answer(DialogEvent::DIALOG_YES), "board ");
  ask();
  change("board");
  EXPECT_EQ(answer(DialogEvent::DIALOG_YES), "");
}

TEST_F(TopBarControllerTest, CountsTheChipsOfABlock) {
  TaskModel::tasks = {{1, 2}, {2, 1}, {3, 0}, {4, -1}, {5, 2}, {6, -1}};  // the fourth can't be shown
  TaskModel::taskBlockType = 1;
  TaskModel::levelNum = 3;
  TaskModel::totalScore = 1234;
  change("task");
  bus.dispatchEvent(TaskEvent::SET_SCORE);
  // The scores 2, 1, 0 and 2 earn 5 of 8 points, which fill from the left, and the 3 lost ones
  // fill from the right. A score of -1 counts for neither, so 8 chips stay open.
  EXPECT_EQ(chips(), "+++++........---");
  EXPECT_EQ(TaskModel::taskBlockDeduction, 3);
  EXPECT_EQ(TaskModel::taskGroupIconIdx, 4);
  EXPECT_EQ(TaskModel::tasks[1].score, 1);
  EXPECT_EQ(view->textCoin()->text(), "1,234");
  const auto goal = [this] { return view->score()->find("goal")->x(); };
  const double placement = goal();

  TaskModel::totalScore += 2;
  endTask(2);
  EXPECT_EQ(chips(), "+++++++......---");
  EXPECT_EQ(TaskModel::tasks[4].score, 2);
  EXPECT_GT(view->goldCoin()->frame(), 1);
  // The coin already moves, but the text keeps the old total until later in the animation.
  EXPECT_EQ(view->textCoin()->text(), "1,234");
  run(1.1);
  EXPECT_EQ(view->textCoin()->text(), "1,236");
  run(2);
  EXPECT_EQ(view->goldCoin()->frame(), 1);

  // More tasks than there are chips for, one behind the list's end.
  for (int i = 0; i < 6; ++i) endTask(2);
  // Six more tasks would bring 12 points on top of 7, more than the 16 chips can hold. The 13
  // chips not taken by losses are all earned, and counting further must do no harm.
  EXPECT_EQ(chips().substr(0, 13), "+++++++++++++");

  UserModel::userID = -1;  // a preview
  TaskModel::tasks = {{1, -1}};
  TaskModel::taskBlockType = 2;
  bus.dispatchEvent(TaskEvent::SET_SCORE);
  EXPECT_LT(goal(), placement);
  endTask(2);
  EXPECT_EQ(chips(), "................");
  EXPECT_EQ(TaskModel::taskGroupIconIdx, 0);
}

// The label is made of the arriving definition's three level fields and the model's task id. The
// levelNum of 1 left in the model must not show up, and entering the task view clears the label
// until the next definition comes.
TEST_F(TopBarControllerTest, TellsThePlaceOfTheTaskThatArrives) {
  TaskModel::levelNum = 1;  // of the task before
  TaskModel::taskID = 845;
  const Json definition = {{"levelNum", 12}, {"subLevel", "3"}, {"diffLevel", 2}};
  change("demo");
  bus.dispatchEvent(DataEvent::UPDATE_TASK_DETAILS, definition);
  EXPECT_EQ(view->taskID()->text(), "12.3.2: 845");
  change("task");
  EXPECT_EQ(view->taskID()->text(), "");
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_TASK, definition);
  EXPECT_EQ(view->taskID()->text(), "12.3.2: 845");
}

TEST_F(TopBarControllerTest, ShowsTheStageUntilThePupilSignsOut) {
  UserModel::currentStage = 14;
  bus.dispatchEvent(AppEvent::UPDATE_TINY_BADGE);
  EXPECT_EQ(view->stageNum()->text(), "Stage 14");
  EXPECT_TRUE(view->tinyBadge()->find("assets.ui.badges.fractions"));
  change("task");
  EXPECT_EQ(view->stageNum()->text(), "Stage 14");
  change("login");
  EXPECT_EQ(view->stageNum()->text(), "");
  EXPECT_TRUE(view->tinyBadge()->children().empty());
}

TEST_F(TopBarControllerTest, ChangesBetweenFullScreenAndWindow) {
  host.state = DisplayState::FullScreenInteractive;
  // Waits before reading the log, since the bar may leave full screen only after a delay.
  const auto error = [this](const std::string& code) {
    bus.dispatchEvent(AppEvent::SHOW_ERROR, {code, "Oh."});
    run(1.1);
    return taken();
  };
  EXPECT_EQ(error("5"), "");
  bus.dispatchEvent(DataEvent::GET_STUDENT_SIGN_IN, {});
  EXPECT_EQ(taken(), "window ");
  EXPECT_EQ(clickOn(*view->fullScreenBtn()), "full ");
  EXPECT_EQ(host.state, DisplayState::FullScreen);
  EXPECT_EQ(error(""), "");
  EXPECT_EQ(error("5"), "window ");
  EXPECT_EQ(clickOn(*view->fullScreenBtn()), "full ");
  host.leaveFullScreen();
  EXPECT_EQ(taken(), "window ");
  clickOn(*view->fullScreenBtn());
  // This call empties the log, so the "window " expected below has to come while time runs, not at
  // once.
  change("login");
  run(1.1);
  EXPECT_EQ(taken(), "window ");
}

TEST_F(TopBarControllerTest, TheHowToButtonWorksWhenAMovieIsThere) {
  const Sprite& button = *view->howToBtn();
  EXPECT_EQ(clickOn(button), "");
  bus.dispatchEvent(AppEvent::ENABLE_HOW_TO_BUTTON, true);
  EXPECT_EQ(clickOn(button), "movie ");
  // A notice of "none" only dims the button. It stays clickable until it is disabled by its own
  // event.
  bus.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "none");
  EXPECT_LT(button.alpha(), 1);
  EXPECT_EQ(clickOn(button), "movie ");
  bus.dispatchEvent(AppEvent::ENABLE_HOW_TO_BUTTON, false);
  EXPECT_EQ(clickOn(button), "");
}

TEST_F(TopBarControllerTest, AMessageComesAndGoes) {
  const Sprite& strip = *view->taskMsg();
  // The strip counts as gone when it is transparent or lies above the stage, so the test does not
  // depend on which way it is hidden.
  const auto seen = [&] { return strip.alpha() > 0 && strip.boundsOnStage().bottom() > 0; };
  bus.dispatchEvent(TaskEvent::SHOW_TASK_MESSAGE, "qmark");
  run(6);
  EXPECT_EQ(strip.alpha(), 1);
  EXPECT_GE(strip.boundsOnStage().top(), 0);
  // Replaces the first message at second 6. It is still seen at 9.9 and gone at 10.7.
  bus.dispatchEvent(TaskEvent::SHOW_TASK_MESSAGE, "audio");
  run(3.9);
  EXPECT_TRUE(seen());
  run(0.8);  // the first one's time is up
  EXPECT_FALSE(seen());

  bus.dispatchEvent(TaskEvent::SHOW_TASK_MESSAGE, "thinking");
  run(1);
  clickOn(strip);
  run(0.7);
  EXPECT_FALSE(seen());
  bus.dispatchEvent(TaskEvent::SHOW_TASK_MESSAGE, "thinking");
  run(0.3);
  // A change of view takes the message away within 0.1 seconds, even while it is still new.
  change("board");
  run(0.1);
  EXPECT_FALSE(seen());
}

TEST_F(TopBarControllerTest, ShowsTheProgressOfAMasteryRound) {
  const auto bar = view->find("subprogress");
  EXPECT_FALSE(bar->visible());
  // An event with 0 already shows the bar, at no width. At 0.5 it is 225 wide, half of the full
  // 450.
  for (const double percent : {0.0, 0.5}) {
    bus.dispatchEvent(AppEvent::UPDATE_MASTERY_SUBPROGRESS, {.percent = percent});
    EXPECT_TRUE(bar->visible());
    EXPECT_NEAR(bar->width(), 450 * percent, 0.01);
  }
}

}  // namespace
}  // namespace om
