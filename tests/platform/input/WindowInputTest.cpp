/*
 * Checks how window coordinates become stage coordinates and how several fingers turn into one
 * pointer. The fixture records the pointer events that reach the stage in _heard, in order, and
 * the tests feed fingers in with an id, a window position and a time in seconds. What a second
 * finger does depends on what lies under it and under the first.
 */
#include "platform/input/WindowInput.hpp"

#include "platform/display/StageFit.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

TEST(StageFit, ScalesTheStageAsAWholeAndCentresIt) {
  const Rect stage{0, 0, Stage::WIDTH, Stage::HEIGHT};
  EXPECT_EQ(stageToWindow(1920, 1080).map(stage), (Rect{240, 0, 1440, 1080}));
  // The 4:3 stage fills the width, 512 by 384. The rest, 601 - 384 = 217, is halved and rounded
  // down to 108.
  EXPECT_EQ(stageToWindow(512, 601).map(stage), (Rect{0, 108, 512, 384}));
}

// An empty direction means no swipe: 60 is too short, a whole second too slow, and 150 by 150 has
// no main axis.
TEST(Swipe, IsLongQuickAndStraight) {
  struct Case {
    Point way;
    double seconds = 0;
    Point direction;
  };
  for (const Case& stroke : std::initializer_list<Case>{{{-200, 30}, 0.2, {-1, 0}},
                                                        {{100, -40}, 0.4, {1, 0}},
                                                        {{10, 120}, 0.2, {0, 1}},
                                                        {{-60, 0}, 0.1, {}},
                                                        {{-300, 0}, 1, {}},
                                                        {{150, 150}, 0.2, {}}}) {
    EXPECT_EQ(swipeDirection(stroke.way, stroke.seconds), stroke.direction) << stroke.way.x << ' ' << stroke.way.y;
  }
}

class WindowInputTest : public testing::Test, protected TestPlatform, protected Owner {
 protected:
  WindowInputTest() {
    // Twice the stage size, so window point (200, 200) is (100, 100) on the stage.
    _input.setSize(2048, 1536);
    for (const Pointer kind : {Pointer::Press, Pointer::Release, Pointer::Click, Pointer::Swipe}) {
      on(stage, kind, [this](const PointerEvent& event) { _heard.emplace_back(event.kind, event.stage); });
    }
  }

  std::vector<std::pair<Pointer, Point>> _heard;
  WindowInput _input{stage};
};

TEST_F(WindowInputTest, OnlyTheFirstFingerIsThePointer) {
  const auto button = stage.add(make<Sprite>());
  button->graphics().rect({0, 0, 200, 200}, fill(0));
  button->setHandCursor(true);
  _input.fingerPressed(7, {200, 200}, 0);
  _input.fingerPressed(8, {400, 400}, 0.1);
  // Far and fast enough for a swipe, yet nothing of it may be heard, because finger 7 holds the
  // button.
  _input.fingerReleased(8, {900, 400}, 0.2);
  _input.fingerReleased(7, {220, 200}, 0.3);
  const std::vector<std::pair<Pointer, Point>> expected = {
      {Pointer::Press, {100, 100}}, {Pointer::Release, {110, 100}}, {Pointer::Click, {110, 100}}};
  EXPECT_EQ(_heard, expected);
}

// Who types with two fingers has the second one down before the first is up.
TEST_F(WindowInputTest, EachOfTwoQuickFingersHasItsKey) {
  std::string typed;
  for (const int digit : {1, 2}) {
    const auto key = stage.add(make<Sprite>());
    key->add(make<Sprite>())->setName("face");
    key->children().front()->graphics().rect({0, 0, 60, 60}, fill(0));
    key->setX(100 * digit);
    key->setButton(true);
    on(*key, Pointer::Click, [&typed, digit] { typed += std::to_string(digit); });
  }
  _input.fingerPressed(7, {220, 40}, 0);
  _input.fingerPressed(8, {420, 40}, 0.1);
  _input.fingerReleased(7, {220, 40}, 0.2);
  _input.fingerReleased(8, {420, 40}, 0.3);
  EXPECT_EQ(typed, "12");
}

TEST_F(WindowInputTest, AThumbThatHoldsTheTabletMakesRoom) {
  _input.fingerPressed(7, {200, 200}, 0);
  _input.fingerPressed(8, {400, 400}, 0.1);
  // The first finger rests on the empty stage, so the second becomes the pointer and clicks at 400
  // / 2 = 200.
  _input.fingerReleased(8, {400, 400}, 0.2);
  EXPECT_EQ(_heard.back(), (std::pair{Pointer::Click, Point{200, 200}}));
}

TEST_F(WindowInputTest, AFingerTakenAwayClicksNothing) {
  const auto button = stage.add(make<Sprite>());
  button->graphics().rect({0, 0, 200, 200}, fill(0));
  int clicks = 0;
  on(*button, Pointer::Click, [&] { ++clicks; });
  _input.fingerPressed(1, {20, 20}, 0);
  _input.fingerLost(1);
  EXPECT_EQ(clicks, 0);
  // A new finger must work again after the loss.
  _input.fingerPressed(2, {20, 20}, 1);
  _input.fingerReleased(2, {20, 20}, 1.1);
  EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace om
