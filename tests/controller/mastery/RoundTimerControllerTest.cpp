/*
 * Runs the timer by its events and reads the result from the cover that grows over the bar and
 * from the number of timeouts. The cover's left edge moves from 353 to 3, so 350 units stand for
 * the whole limit.
 */
#include "controller/mastery/RoundTimerController.hpp"

#include <gtest/gtest.h>

#include "event/MasteryEvent.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/mastery/RoundTimerView.hpp"

namespace om {
namespace {

class RoundTimerControllerTest : public PlatformTest, public Owner {
 protected:
  RoundTimerControllerTest() {
    bus.addEventListener(MasteryEvent::ROUND_TIMEOUT, *this, [this] { ++timeouts; });
  }
  // Where the cover begins; it ends at 353.
  [[nodiscard]] double cover() const { return view->find("cover")->bounds().x; }
  void pause(bool on) { bus.dispatchEvent(MasteryEvent::PAUSE_TIMER, on); }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  Ref<RoundTimerView> view = stage.add(make<RoundTimerView>());
  int timeouts = 0;
};

TEST_F(RoundTimerControllerTest, CountsOnlyTheTimeInWhichTheRoundGoesOn) {
  view->setMaskWidth(0.7);  // left by the last round
  const RoundTimerController timer(60, view);
  EXPECT_EQ(view->find("cover")->width(), 0);
  // Time before START_TIMER must not count.
  run(5);
  bus.dispatchEvent(MasteryEvent::START_TIMER);
  run(10);
  // A second start must not set the clock back. With it, 30.1 of 60 seconds have passed, which
  // puts the edge near 178.
  bus.dispatchEvent(MasteryEvent::START_TIMER);
  run(20.1);
  pause(true);
  // Pauses are not counted: two of them end with a single pause(false).
  pause(true);
  run(50);
  EXPECT_NEAR(cover(), 178, 1.2);  // half, to a step
  pause(false);
  // Makes 59.1 seconds without the pause, just short of the limit; the next 1.5 go beyond it.
  run(29);
  EXPECT_EQ(timeouts, 0);
  run(1.5);
  EXPECT_EQ(timeouts, 1);
  EXPECT_NEAR(cover(), 3, 0.01);
  pause(false);
  run(90);
  EXPECT_EQ(timeouts, 1);
}

TEST_F(RoundTimerControllerTest, WithoutALimitTheBarStaysFull) {
  // A limit of 0 means none, so neither the cover nor a timeout may come.
  const RoundTimerController timer(0, view);
  bus.dispatchEvent(MasteryEvent::START_TIMER);
  run(10);
  EXPECT_EQ(view->find("cover")->width(), 0);
  EXPECT_EQ(timeouts, 0);
}

}  // namespace
}  // namespace om
