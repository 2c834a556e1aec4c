/*
 * Plays tasks, a sign-in and an assessment with random input and checks that the program survives
 * it. Each test starts a Player from a script, then lets act() send presses, drags, swipes and
 * keys straight to the stage. One test collects uncaught errors, the other checks that hints still
 * bring up the score. The seed fixes both the beginning and the chain of random numbers, so a
 * failing run can be repeated by its parameter.
 */
#include <gtest/gtest.h>

#include <random>
#include <sstream>
#include <vector>

#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

namespace om {
namespace {

// A child who presses, drags and types anywhere, at any time.
class WildClicksTest : public ::testing::TestWithParam<int> {
 protected:
  void act(Stage& stage) {
    const Point at = number(0, 1) < 0.7 ? somethingToPress(stage) : anywhere();
    // number() stays below 8, so the cast gives 0 to 7: three chances in eight for a click, three
    // for a drag, one for a swipe and one for the keyboard.
    switch (static_cast<int>(number(0, 8))) {
      case 0:
      case 1:
      case 2:
        stage.pointerPressed(at);
        stage.pointerReleased(at);
        break;
      case 3:
      case 4:
      case 5:
        stage.pointerPressed(at);
        stage.pointerMoved(anywhere());
        // The release has a random point of its own, apart from that of the move, and keeps to the
        // inner part of the stage.
        stage.pointerReleased({number(150, 900), number(150, 450)});
        break;
      case 6:
        stage.swiped({number(0, 1) < 0.5 ? -1.0 : 1.0, 0});
        break;
      default:
        stage.keyChanged({.down = true, .code = static_cast<int>(number(0, 1) < 0.5 ? Key::Enter : Key::Tab)});
        stage.textTyped("7");
    }
  }

  Point anywhere() { return {number(0, Stage::WIDTH), number(0, Stage::HEIGHT)}; }

  Point somethingToPress(const Sprite& stage) {
    std::vector<Point> places;
    collect(stage, places);
    // The upper bound is not part of the range, so the index stays below size().
    return places.empty() ? anywhere()
                          : places[static_cast<std::size_t>(number(0, static_cast<double>(places.size())))];
  }

  static void collect(const Sprite& container, std::vector<Point>& places) {
    for (const auto& child : container.children()) {
      // Skips the whole branch, since children of a hidden container can't be seen either. A shown
      // container is searched even if it takes no press itself.
      if (!child->visible() || child->alpha() <= 0) continue;
      const Point centre = child->boundsOnStage().centre();
      if (child->handCursor() && Rect{0, 0, Stage::WIDTH, Stage::HEIGHT}.contains(centre)) places.push_back(centre);
      collect(*child, places);
    }
  }

  double number(double from, double to) { return std::uniform_real_distribution(from, to)(_chance); }

 private:
  std::mt19937 _chance{static_cast<unsigned>(GetParam())};
};

TEST_P(WildClicksTest, NeverThrowsTheProgramOffItsTrack) {
  constexpr const char* SIGN_IN = "signin mia bricks\nawait shown goButton\nwait 1.5\nclick goButton\nwait 6";
  constexpr const char* ASSESSMENT = "signin kim kinds\nawait shown okBtn\nwait 1\nclick okBtn\nwait 2";
  constexpr const char* BEGINNINGS[] = {"start taskID=5105\nwait 6",
                                        "start taskID=5111\nwait 6",
                                        "start taskID=5109\nwait 6",
                                        "start taskID=5108\nwait 6",
                                        "start taskID=37105\nwait 9",
                                        "start taskID=44101\nwait 9",
                                        "start taskID=37114\nwait 9",
                                        "start taskID=44091\nwait 9",
                                        SIGN_IN,
                                        ASSESSMENT};
  std::ostringstream output;
  Player player(beginProgram, output);
  // Ten beginnings for twenty seeds: 3 and 13 both start task 5108, but act differently
  // afterwards.
  ASSERT_TRUE(player.play(Script::read(BEGINNINGS[GetParam() % std::size(BEGINNINGS)]))) << output.str();
  std::string errors;
  // Set after the beginning has been played, so only what happens during the wild clicks is
  // collected.
  player.platform().onUncaught = [&](const UncaughtError& error) {
    errors += error.type + ": " + error.message + "\n";
  };
  for (int i = 0; i < 500; ++i) {
    act(player.platform().stage());
    // One time in ten the program gets 300 frames instead of 12, so actions meet it both in the
    // middle of a movement and after a longer rest.
    const int turns = number(0, 1) < 0.1 ? 300 : 12;
    for (int turn = 0; turn < turns; ++turn) player.turn(Clock::FRAME);
  }
  EXPECT_EQ(errors, "");
}

// Whatever a child has done to a task, its hints still lead to the end.
TEST_P(WildClicksTest, LeavesAWayOutOfATask) {
  constexpr int TASKS[] = {5105, 36006, 37002, 37105, 44091, 45061, 46042, 50201, 66210, 66301};
  std::ostringstream output;
  Player player(beginProgram, output);
  const auto does = [&](const std::string& line) { return player.play(Script::read(line)); };
  const auto isOver = [&] { return Finder{player.platform().stage()}.showsText("Score:"); };
  does("start taskID=" + std::to_string(TASKS[GetParam() % std::size(TASKS)]) + "\nwait 6");
  for (int i = 0; i < 40 && !isOver(); ++i) {
    act(player.platform().stage());
    does(number(0, 1) < 0.2 ? "wait 5" : "wait 0.2");
  }
  constexpr int MOST_HINTS = 20;
  constexpr int LONGEST_CHECK = 60;
  for (int hint = 0; hint < MOST_HINTS; ++hint) {
    // Gives what is still running up to 60 waits of a second before the next hint is asked for,
    // and stops early once the score shows.
    for (int second = 0; second < LONGEST_CHECK && !isOver(); ++second) does("wait 1");
    if (isOver()) return;
    if (Finder{player.platform().stage()}.named("CloseButton")) does("click CloseButton\nwait 1");
    does("click 974 105");
  }
  // Reached when no round saw the score; the tree then shows what was on the stage.
  FAIL() << Finder{player.platform().stage()}.tree();
}

INSTANTIATE_TEST_SUITE_P(Seeds, WildClicksTest, ::testing::Range(0, 20));

}  // namespace
}  // namespace om
