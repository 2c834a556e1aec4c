/*
 * Runs the checking animation on a stage and watches it from outside: when it ends, where its bars
 * are and which layer is visible. check builds the rows of a task, puts the pupil's bar into the
 * last slot and starts the animation; the fixture counts the completion events. The animation
 * plays in the overlay while the display with the task is hidden, so both stand at the same spot.
 * Tests let time pass in small steps, and compare corners in stage coordinates.
 */
#include "controller/task/types/numberBars/checking/CheckingController.hpp"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/checking/CheckingRow.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

class CheckingControllerTest : public PlatformTest, public Owner {
 protected:
  CheckingControllerTest() {
    for (const auto& part : {display, overlay}) {
      stage.add(part);
      part->setPosition(512, 100);
    }
    GlobalDispatcher::getInstance().addEventListener(TaskEvent::CHECKING_ANIMATION_COMPLETE, *this,
                                                     &CheckingControllerTest::onComplete);
  }
  void onComplete() { ++ended; }

  // The last number of the sum is the pupil's.
  void check(const std::string& sum, bool isCorrect) {
    std::istringstream words(sum);
    Sentence sentence;
    for (std::string word; words >> word;) sentence.emplace_back(word);
    const int slot = static_cast<int>(sentence.size()) - 1;
    display->removeAll();
    display->setAlpha(1);
    rows = BarRows(display, sentence, {{"bars", {slot}}}, 5);
    rows.put(make<BarController>("bars", std::vector{sentence.back().first()}, BarOptions{.scale = true}), 0);
    rows.arrange();
    ended = 0;
    checking.showAdditionCheck(rows, isCorrect);
  }
  // Needs a check to have been started, as the overlay is empty before that.
  [[nodiscard]] const Sprite& row() const { return *overlay->children().front(); }
  // Where the bars and signs of a view stand on the stage.
  static void addCorners(const AbstractTypeItemView& view, std::vector<Point>& corners) {
    for (const Rect& place : view.getHighlightPlacement()) corners.push_back(view.toStage({place.x, place.y}));
  }
  [[nodiscard]] std::vector<Point> cornersInRow() const {
    std::vector<Point> corners;
    // Each child of the row must be an item view; the cast to a reference throws for anything
    // else.
    for (const auto& bar : row().children()) addCorners(dynamic_cast<const AbstractTypeItemView&>(*bar), corners);
    return corners;
  }

  AudioController sounds;
  Ref<Sprite> display = make<Sprite>();
  Ref<Sprite> overlay = make<Sprite>();
  CheckingController checking{display, overlay};
  BarRows rows;
  int ended = 0;
};

TEST_F(CheckingControllerTest, EndsOnceAndGivesTheTaskBack) {
  // The task comes back after every wrong answer and after right ones that end by bars meeting.
  // Right answers that end by height, like 3 + 4 = 7 and 20 - 20 = 0, leave the overlay in view.
  const struct {
    const char* sum;
    bool isCorrect;
    bool taskShown;
  } cases[] = {{"8 + 5 = 13", true, true},   {"8 + 5 = 14", false, true},
               {"3 + 4 = 7", true, false},   {"3 + 4 = 8", false, true},
               {"3 - 5 = 1", false, true},   {"645 + 478 = 1123", true, true},
               {"20 - 20 = 0", true, false}, {"9 + 9 + 9 + 9 + 9 = 45", true, true}};
  const Rect room{-10, 50, Stage::WIDTH + 20, Stage::HEIGHT - 50};  // unseen margins of low bars reach a little further
  for (const auto& [sum, isCorrect, taskShown] : cases) {
    check(sum, isCorrect);
    EXPECT_EQ(display->alpha(), 0) << sum;
    EXPECT_EQ(overlay->alpha(), 1) << sum;
    Rect seen;
    for (int step = 0; step < 200 && ended == 0; ++step) {
      run(0.1);
      // Joins the bounds of all steps, so that a bar leaving the room for a moment is noticed too.
      // The row is still read after the step that ends the check.
      seen = seen.joined(row().boundsOnStage());
    }
    EXPECT_TRUE(seen.common(room) == seen) << sum;
    // Five more seconds would reveal a second completion event.
    run(5);
    EXPECT_EQ(ended, 1) << sum;
    EXPECT_EQ(display->alpha(), taskShown ? 1 : 0) << sum;
    EXPECT_EQ(overlay->alpha(), taskShown ? 0 : 1) << sum;
  }
}

TEST_F(CheckingControllerTest, BeginsWithTheTaskAsItStandsAndLaysEqualSidesOnOneAnother) {
  check("8 + 5 = 13", true);
  std::vector<Point> task;
  for (const auto& item : rows.contents(rows.rows().front())) addCorners(*item->item(), task);
  const std::vector<Point> copy = cornersInRow();
  ASSERT_EQ(copy.size(), 6U);  // 8 + 5 = 10 3
  // Signs have corners too, so 8, +, 5, =, 10 and 3 make six. Each must start exactly on its
  // original, or the switch from task to copy would be visible.
  for (std::size_t i = 0; i < copy.size(); ++i) {
    EXPECT_NEAR(copy[i].x, task[i].x, 0.01) << i;
    EXPECT_NEAR(copy[i].y, task[i].y, 0.01) << i;
  }

  // The row is opaque until the closing fade, so the loop stops once the bars have met, or after
  // 20 seconds.
  for (int step = 0; step < 200 && row().alpha() == 1; ++step) run(0.1);
  const std::vector<Point> met = cornersInRow();
  // A corner counts itself, so 2 means exactly one partner.
  const auto hasTwin = [&](Point corner) {
    return std::count_if(met.begin(), met.end(), [&](Point other) {
             return std::abs(other.x - corner.x) + std::abs(other.y - corner.y) < 0.01;
           }) == 2;
  };
  // The traded 10 and 3 lie on the 10 and 3 of the answer, which makes four corners with a twin.
  EXPECT_EQ(std::count_if(met.begin(), met.end(), hasTwin), 4);
}

}  // namespace
}  // namespace om
