/*
 * Runs the whole program on the test platform and steers it from outside: events on the global
 * dispatcher change views, run moves the time on, and the display tree or the drawn pixels show
 * the result. beginProgram has to come first, and most tests then wait until the login stands. The
 * models hold static state that the program and the tests both read and write, so a test sets the
 * values it depends on itself.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>
#include <stdexcept>

#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/pictures/Picture.hpp"
#include "start/BeginProgram.hpp"
#include "start/OrvantaMath.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/BoardView.hpp"
#include "view/LoginView.hpp"
#include "view/demo/DemoView.hpp"
#include "view/task/TaskView.hpp"
#include "view/task/TopBarView.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;

// The whole program, with a server that knows nothing.
class OrvantaMathTest : public PlatformTest, public Owner {
 protected:
  // Each request succeeds with an empty object, so the screens have to cope with replies that lack
  // every field.
  OrvantaMathTest() {
    http.answer = [](const HttpRequest&) { return HttpReply{.status = 200, .body = "{}"}; };
  }

  void begin() { beginProgram(); }
  // Four seconds outlast both the two-second wait after a launch and the fade of the login.
  void beginAtLogin() {
    begin();
    run(4);
  }
  void change(const std::string& view) { bus.dispatchEvent(AppEvent::CHANGE_VIEW, view); }

  // These accessors rely on the order of children: the program is first on the stage, with the
  // mask below the holder. The cast to a reference throws if another sprite comes first.
  OrvantaMath& program() { return dynamic_cast<OrvantaMath&>(*stage.children().front()); }
  Sprite& mask() { return *program().children()[0]; }
  Sprite& holder() { return *program().children()[1]; }
  Sprite& background() { return *holder().children().front(); }

  // What is fully shown, from the bottom: "login top".
  std::string shown() {
    // A view in the middle of a fade has an alpha below 1 and is left out, so an empty text can
    // also mean that a change is still going on.
    std::string names;
    const auto add = [&](bool is, const Sprite& view, const std::string& name) {
      if (is && view.visible() && view.alpha() == 1) names += (names.empty() ? "" : " ") + name;
    };
    for (const auto& view : holder().children()) {
      add(dynamic_cast<LoginView*>(view.get()) != nullptr, *view, "login");
      add(dynamic_cast<DemoView*>(view.get()) != nullptr, *view, "demo");
      add(dynamic_cast<BoardView*>(view.get()) != nullptr, *view, "board");
      add(dynamic_cast<TaskView*>(view.get()) != nullptr, *view, "task");
      add(dynamic_cast<TopBarView*>(view.get()) != nullptr, *view, "top");
    }
    return names;
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
};

TEST_F(OrvantaMathTest, ShowsTheLoginTwoSecondsAfterALaunch) {
  begin();
  EXPECT_EQ(host.state, DisplayState::FullScreenInteractive);
  run(1.9);
  EXPECT_EQ(shown(), "");
  EXPECT_TRUE(background().visible());
  // A second invoke during the wait must not start it again: 1.9 and 1.2 seconds make 3.1, enough
  // for the login counted from the first launch.
  program().onInvoke({});  // still the same launch
  run(1.2);
  EXPECT_EQ(shown(), "login");

  change("task");
  // Stands for a session that is under way, so that the next invoke has something to clear and a
  // screen to leave.
  UserModel::SSOsignin = true;
  run(2);
  program().onInvoke({});
  EXPECT_FALSE(UserModel::SSOsignin);
  run(3.1);
  EXPECT_EQ(shown(), "login");
}

TEST_F(OrvantaMathTest, ShowsTheLoginInAPageAtOnce) {
  host.type = "PlugIn";
  begin();
  EXPECT_EQ(shown(), "login");
}

TEST_F(OrvantaMathTest, ShowsTheTaskThatAPageNames) {
  host.type = "PlugIn";
  // The id is no number, so it becomes 0, yet the program still goes to the task instead of the
  // login.
  host.query = "taskID=x";
  begin();
  run(4);
  EXPECT_EQ(TaskModel::previewTaskID, 0);
  EXPECT_EQ(shown(), "task top");
}

TEST_F(OrvantaMathTest, ShowsTheScreensOfAView) {
  beginAtLogin();
  const std::vector<std::pair<std::string, std::string>> cases = {
      {"board", "board top"}, {"task", "task top"},      {"taskView", "task top"}, {"assess", "top"},
      {"demo", "demo top"},   {"demologin", "demo top"}, {"login", "login"}};
  for (const auto& [view, screens] : cases) {
    change(view);
    // The change to demologin has to be complete after 0.4 seconds, while the others get 1.1.
    run(view == "demologin" ? 0.4 : 1.1);
    EXPECT_EQ(shown(), screens) << view;
    EXPECT_EQ(AppModel::currentView, view);
  }
}

TEST_F(OrvantaMathTest, ChangesItsMindDuringAFade) {
  beginAtLogin();
  // The pauses catch a change soon after its start and near its end. Whatever the halfway states
  // were, the last request has to win and leave no other screen standing.
  for (const double pause : {0.1, 0.7}) {
    change("board");
    run(pause);
    change("login");
    run(pause);
    change("board");
    run(pause);
    change("login");
    run(1.1);
    EXPECT_EQ(shown(), "login");
  }
}

TEST_F(OrvantaMathTest, AScreenThatGoesTakesNoClicksAndNoKeys) {
  beginAtLogin();
  const Point field{512, 273};
  click(field);
  EXPECT_TRUE(stage.focus());
  // The first click proved that the field is at this point. Without clearing the focus, the checks
  // below could not tell a refused click from an old focus.
  stage.setFocus(nullptr);
  change("board");
  run(0.1);
  click(field);
  EXPECT_FALSE(stage.focus());
  press(Key::Tab);
  EXPECT_FALSE(stage.focus());
}

TEST_F(OrvantaMathTest, AFinishedTaskIsSavedHoweverTheProgramIsLeft) {
  beginAtLogin();
  std::string saved;
  // Notes the userID at the moment of saving, so a program that forgot the pupil before it saved
  // the score would be caught.
  bus.addEventListener(DataEvent::SET_TASK_SCORE, *this, [&] { saved += std::to_string(UserModel::userID) + " "; });
  const std::function<void()> leave[] = {[this] { host.tellClosing(); },
                                         [this] {
                                           host.tellLaunch({});
                                           run(2.1);
                                         }};
  for (const auto& way : leave) {
    UserModel::userID = 7;
    change("task");
    // Marks the task as finished but not yet handed in, which is what leaving has to notice.
    TaskModel::goButtonActive = true;
    way();
    // Leaving a second time must not save again, so the text holds one "7 " and not two.
    way();
    EXPECT_EQ(std::exchange(saved, ""), "7 ");
  }
}

TEST_F(OrvantaMathTest, HidesTheBackgroundBehindTheBoard) {
  beginAtLogin();
  change("board");
  bus.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
  run(2.1);
  EXPECT_FALSE(background().visible());
  change("assess");
  EXPECT_TRUE(background().visible());
  // The background is back in the tree at once but still transparent, so it can fade in instead of
  // jumping.
  EXPECT_EQ(background().alpha(), 0);

  // The task comes before the fade has ended.
  bus.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
  // Stops short of the end of the fade-out. If that fade went on after the change to the task, it
  // would hide the background again.
  run(1.5);
  change("task");
  run(2);
  EXPECT_TRUE(background().visible());
  EXPECT_EQ(background().alpha(), 1);
}

TEST_F(OrvantaMathTest, LetsTheSoundsOfATaskEnd) {
  beginAtLogin();
  const auto playing = [&] {
    // The sound has no data but a length of 60 seconds, so within this test it can only stop
    // because the program stops it.
    const auto channel = platform.audio().play(make<Sound>(std::vector<std::uint8_t>(), 60));
    return [channel] { return channel->playing(); };
  };
  const auto onLogin = playing();
  change("task");
  run(1.1);
  EXPECT_FALSE(onLogin());
  const auto onTask = playing();
  change("board");
  run(0.4);
  // Going from the login to the task cut the sound off, but going from the task to the board lets
  // it play on.
  EXPECT_TRUE(onTask());
}

TEST_F(OrvantaMathTest, GivesTheMouseBackWhenNothingIsAwaited) {
  beginAtLogin();
  const auto free = [&] { return holder().childrenTakePointer(); };
  ASSERT_TRUE(free());
  bus.dispatchEvent(AppEvent::ENABLE_BUTTONS, false);
  bus.dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = true, .reason = "request"});
  bus.dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = true, .reason = "sounds"});
  // Each reason is tracked by itself: the end of "sounds" leaves "request" waiting, so the mouse
  // stays blocked.
  bus.dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = false, .reason = "sounds"});
  EXPECT_FALSE(free());
  bus.dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = false, .reason = "request"});
  // Nothing is loading any more, but the buttons are still disabled. Both holds have to go before
  // the pointer is free.
  EXPECT_FALSE(free());
  bus.dispatchEvent(AppEvent::ENABLE_BUTTONS, true);
  EXPECT_TRUE(free());

  bus.dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = true});
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {.text = "Read me."});
  // An error frees the pointer although the preloader was never told to hide, as otherwise nobody
  // could click the message away.
  EXPECT_TRUE(free());
}

TEST_F(OrvantaMathTest, TellsOfUncaughtErrors) {
  begin();
  std::vector<std::string> messages;
  bus.addEventListener(AppEvent::GLOBAL_ERROR_ENCOUNTERED, *this,
                       [&](const std::string& message) { messages.push_back(message); });
  // An exception is reported with its type and its text. A thrown value of another type, like the
  // text below, carries neither and gets a fixed message.
  after(0, [] { throw std::runtime_error("too much"); });
  after(0, [] { throw "a text"; });
  run(0.1);
  EXPECT_THAT(messages, ElementsAre("std::runtime_error,std::runtime_error: too much,", "Thrown Object"));
}

TEST_F(OrvantaMathTest, FillsAWideWindow) {
  Image window(static_cast<int>(Stage::WIDE.width), static_cast<int>(Stage::WIDE.height));
  const auto sides = [&] {
    stage.draw(window);
    const auto pixels = window.pixels();
    std::set<std::uint32_t> colours;
    for (std::size_t row = 0; row < pixels.size(); row += static_cast<std::size_t>(window.width())) {
      // Columns 476 to 1499 are the 1024 of the stage proper, so the samples touch only the outer
      // and inner edges of the two side strips.
      for (const std::size_t column : {0U, 475U, 1500U, 1975U}) colours.insert(pixels[row + column]);
    }
    return colours;
  };
  const auto covered = [&] {
    const auto colours = sides();
    // The top byte of a pixel is its alpha, and 255 means that no gap shows through.
    return std::all_of(colours.begin(), colours.end(), [](std::uint32_t colour) { return colour >> 24U == 255; });
  };
  beginAtLogin();
  EXPECT_TRUE(covered());
  const auto bright = sides();
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "Oh."});
  for (const std::uint32_t colour : sides()) EXPECT_FALSE(bright.contains(colour));  // the veil reaches there too
  // Closes the error, so that the views below are drawn without its veil.
  press(Key::Enter);
  for (const auto* const view : {"board", "task", "demo"}) {
    change(view);
    run(3);
    EXPECT_TRUE(covered()) << view;
  }
}

TEST_F(OrvantaMathTest, LeavesAHoleForAVideo) {
  beginAtLogin();
  const auto controls = make<Sprite>();
  bus.dispatchEvent(AppEvent::MASK_APP, {.hole = Rect{0, 0, 400, 300}, .controls = controls});
  EXPECT_FALSE(holder().visible());
  EXPECT_EQ(controls->parent(), &mask());
  const auto alphaAt = [&](Point at) {
    const auto pixel = Stage::capture(stage, {at.x, at.y, 1, 1})->pixels().front();
    return pixel >> 24U;
  };
  // The hole of 400 by 300 is centred, not placed at the 0, 0 of its Rect: it runs from 312 to 711
  // across and from 234 to 533 down, so these are its first and last pixels.
  EXPECT_EQ(alphaAt({312, 234}), 0U);
  EXPECT_EQ(alphaAt({711, 533}), 0U);
  // One pixel beyond each of the four edges must be opaque, which pins the size of the hole
  // exactly.
  for (const Point frame : {Point{311, 300}, Point{712, 300}, Point{500, 233}, Point{500, 534}}) {
    EXPECT_EQ(alphaAt(frame), 255U);
  }

  // An event without hole or controls ends the masking and brings the screens back.
  bus.dispatchEvent(AppEvent::MASK_APP, {});
  EXPECT_TRUE(holder().visible());
  EXPECT_FALSE(mask().visible());
}

}  // namespace
}  // namespace om
