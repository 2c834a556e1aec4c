/*
 * Puts the space with board and grid on a stage and checks its drawing, its flights, its
 * animations and what it leaves behind. show() builds a fresh space with a small board, and
 * setting space to null ends the visit. count() writes the time of each awaited event into heard,
 * and pass() is the clock for it, whereas plain run() leaves that clock alone. Pictures are really
 * rendered, so a black one means that nothing was drawn.
 */
#include "controller/mastery/ThreeDController.hpp"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "model/AppModel.hpp"
#include "model/UserModel.hpp"
#include "playing/ScenePicture.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

class ThreeDControllerTest : public PlatformTest {
 protected:
  ThreeDControllerTest() {
    UserModel::reset();
    UserModel::masteryRoundAvailability = {0, 0, 0, 0};
  }
  void show() {
    // The new space is built before the assignment destroys a former one, so for a moment two
    // exist when show() is called twice.
    space = std::make_unique<ThreeDController>();
    stage.add(space->view());
    space->board().buildBoardSkin();
    // Six tiles, of which the last two are -1 and hold no round.
    space->board().buildGameBoardTiles({1, 2, 3, 0, -1, -1});
    space->board().buildMasteryTiles();
    const auto path = make<Sprite>();
    path->graphics().rect({200, 2000, 400, 200}, fill(0xFFCC33));
    space->board().drawBoardElement(path);
  }
  // Notes when events of this name come.
  template <class Data>
  void count(EventName<Data> name) {
    // Takes events with or without data, since the listener ignores what they carry.
    dispatcher.addEventListener(name, ears, [this] { heard.push_back(time); });
  }
  void pass(double seconds) {
    for (double left = seconds; left > 1e-9; left -= 0.1) {
      // The clock moves after the step, so an event carries the time at which its step began. The
      // comparison with 1e-9 keeps rounding from adding a step.
      run(0.1);
      time += 0.1;
    }
  }
  bool isBlack() {
    const auto pixels = scenePicture(stage.scene(), 32, 24)->pixels();
    // Opaque black in every pixel. A small picture is enough for that and quick to read back.
    return std::all_of(pixels.begin(), pixels.end(), [](unsigned pixel) { return pixel == 0xFF000000U; });
  }

  AudioController audio;
  GlobalDispatcher& dispatcher = GlobalDispatcher::getInstance();
  Owner ears;
  std::vector<double> heard;
  double time = 0;
  std::unique_ptr<ThreeDController> space;
};

TEST_F(ThreeDControllerTest, IsDrawnWhileItsViewIsOnTheStageAndBlackWhilePaused) {
  show();
  EXPECT_FALSE(isBlack());
  space->pauseRendering();
  EXPECT_TRUE(isBlack());
  space->resumeRendering();
  EXPECT_FALSE(isBlack());
  // Destroying the controller must also take its scene off the stage, or the stage would go on
  // drawing it.
  space = nullptr;
  EXPECT_EQ(stage.scene(), nullptr);
}

TEST_F(ThreeDControllerTest, TheViewGoesToTheGridAndBack) {
  show();
  const CameraLoc before = space->getCameraLoc();
  EXPECT_EQ(before.camera, glm::vec3(0, -300, -699));
  space->grid().buildGrid(10);
  // The flights return their length in seconds, 4 up and 5 back. Running a tenth longer lets the
  // camera come to rest on the exact position.
  EXPECT_EQ(space->transitionUp(), 4);
  run(4.1);
  EXPECT_EQ(space->getCameraLoc().camera, glm::vec3(0, 800, -805));
  EXPECT_EQ(space->setCameraLoc(before), 5);
  run(5.1);
  EXPECT_EQ(space->getCameraLoc().camera, before.camera);
  EXPECT_EQ(space->getCameraLoc().target, glm::vec3(0, -500, 0));
}

TEST_F(ThreeDControllerTest, TwentyVisitsLeaveNothingOnTheGraphicsCard) {
  const auto held = [] {
    int count = 0;
    // Each of these calls gives 1 for a name in use and 0 otherwise, so the sum counts the
    // textures, buffers and programs held.
    for (unsigned name = 1; name < 5000; ++name) count += glIsTexture(name) + glIsBuffer(name) + glIsProgram(name);
    return count;
  };
  const auto visit = [this] {
    show();
    space->grid().buildGrid(4);
    space->activate();
    dispatcher.dispatchEvent(
        MasteryEvent::NEXT_QUESTION,
        {.taskArray = {"1", "plus", "2", "equals", "3"}, .displayArray = {4}, .boxNum = 1, .timeLimit = 5});
    run(2);
    // Drawing is what brings the question's pictures to the graphics card, so each visit has to
    // render before it ends.
    EXPECT_FALSE(isBlack());
    dispatcher.dispatchEvent(MasteryEvent::DISPLAY_ANSWER, {"3"});
    dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, true);
    run(1);
    EXPECT_FALSE(isBlack());
    space = nullptr;
  };
  // What is made once and kept for good comes with this first visit and belongs to the baseline.
  // After that a single object left by each visit would raise the count by 20.
  visit();
  const int before = held();
  for (int i = 0; i < 20; ++i) visit();
  EXPECT_EQ(held(), before);
}

TEST_F(ThreeDControllerTest, AMachineThatCannotDrawItIsToldOnceAndGetsNoRounds) {
  count(AppEvent::SHOW_ERROR);
  for (int visit = 0; visit < 2; ++visit) {
    show();
    // Stands in for a graphics card that refuses the scene. The second visit is refused as well
    // but must not show the error again.
    std::dynamic_pointer_cast<World>(stage.scene())->refused();
    run(0.1);
  }
  EXPECT_EQ(heard.size(), 1U);
  EXPECT_TRUE(UserModel::forceDisableMasteryRound);
}

TEST_F(ThreeDControllerTest, ThePieceTellsWhenItHasArrivedAndTheBoardComesToRest) {
  show();
  count(MasteryEvent::GAMEPIECE_ANIM_DONE);
  // A path of one point leads nowhere, so no arrival is told.
  space->board().animatePieceLoc({{300, 2100}});
  pass(5);
  EXPECT_TRUE(heard.empty());
  space->board().animatePieceLoc({{300, 2100}, {350, 2100}});
  // One step takes between 4.4 and 4.7 seconds, and its end is told once.
  pass(4.4);
  EXPECT_TRUE(heard.empty());
  pass(0.3);
  EXPECT_EQ(heard.size(), 1U);
  pass(12);
  EXPECT_FALSE(isBlack());
  run(1);
  // A board at rest reports no change and so needs no new drawing.
  EXPECT_FALSE(stage.scene()->changed());
}

TEST_F(ThreeDControllerTest, ANewDecorationIsShownForSixSeconds) {
  show();
  count(MasteryEvent::DECORATION_ANIM_DONE);
  Sprite badge;
  badge.graphics().circle({0, 0}, 30, fill(0xFFFFFF));
  space->board().addDecorativeElement(badge, {300, 2000}, true);
  // Two new decorations at the same time still give one event, between 6 and 6.3 seconds.
  space->board().addDecorativeElement(badge, {500, 2000}, true, true);
  pass(6);
  EXPECT_TRUE(heard.empty());
  pass(0.3);
  EXPECT_EQ(heard.size(), 1U);
}

TEST_F(ThreeDControllerTest, CelebrationsOfWhatIsNotThereDoNothing) {
  show();
  // Tile 5 is one of those with -1, 77 is beyond the six tiles, and block "9" is not on the board.
  // There is nothing to compare: the test passes when none of this crashes.
  space->board().celebrateCompletedGameBoardTile(5);
  space->board().celebrateCompletedGameBoardTile(77);
  UserModel::masteryRoundsStatus = {{"masteryRoundBlockID", "9"}};
  dispatcher.dispatchEvent(MasteryEvent::CELEBRATE);
  space->board().celebrateCompletedGameBoardTile(1);
  // Tile 1 does exist, and its celebration gets the time to play to its end.
  run(6);
}

}  // namespace
}  // namespace om
