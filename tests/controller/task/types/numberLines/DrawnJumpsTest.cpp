/*
 * Draws jumps on a number line by simulated clicks and drags and compares the landings with the
 * picture. The fixture puts a DrawnJumps with one set of rules into a row; pointer events then go
 * to the stage, as a pupil's would, and run lets the time pass on which clicks and animations
 * depend. After a step, expectWholePicture checks that points, curves and total agree with the
 * landings and that nothing is left in the layer for carried things.
 */
#include "controller/task/types/numberLines/DrawnJumps.hpp"

#include <random>

#include "platform/Numbers.hpp"
#include "tests/controller/task/ItemsTest.hpp"

namespace om {
namespace {

template <class T>
std::size_t countOf(const Sprite& inside) {
  std::size_t count = dynamic_cast<const T*>(&inside) ? 1 : 0;
  for (const auto& child : inside.children()) count += countOf<T>(*child);
  return count;
}

// A line from 0 to 20, one tick every 45 units.
class DrawnJumpsTest : public ItemsTest {
 public:
  DrawnJumpsTest() {
    row->setY(400);
    // The ticks reach from 60 to 60 + 45 * 20 = 960 in the row's own units.
    for (int tick = 0; tick <= LAST; ++tick) ticks.push_back(60 + STEP * tick);
  }

  // May be called several times in a test. The jumps before are told to leave first, so that
  // nothing of theirs stays in the hand; the count of changes goes on.
  void begin(std::unique_ptr<JumpRules> rules, std::optional<int> taken = std::nullopt) {
    if (jumps) jumps->leave();
    jumps = row->add(make<DrawnJumps>(
        DrawnJumps::Line{ticks, [](int length) { return numberText(length); }, {0, -280, 1024, 408}, taken},
        std::move(rules), layer));
    jumps->changed = [this] { ++changes; };
    jumps->take(true);
    run(0.1);
  }
  // 413 is the row's 400 plus the 13 at which points sit on the line. A positive distance lies
  // below the line, a negative one above.
  [[nodiscard]] Point at(int tick, double below = 0) const { return {ticks.at(tick), 413 + below}; }
  void put(const std::vector<int>& clicked) {
    for (const int tick : clicked) {
      click(at(tick));
      // Longer than the half second after a click in which the next one is ignored.
      run(0.6);
    }
  }
  // As slowly as a hand.
  void carry(Point from, Point to) {
    stage.pointerMoved(from);
    stage.pointerPressed(from);
    run(0.3);
    stage.pointerMoved(to);
    run(0.3);
    stage.pointerReleased(to);
    run(0.6);
  }
  // The marker under the pointer is of the same class as the curves and the total, so those are
  // subtracted. If a curve were missing, the unsigned result would wrap to a huge number and fail
  // the check for at most one. Not for markRules, which draws no curve.
  [[nodiscard]] std::size_t markers() const { return countOf<AdditionItemView>(*jumps) - curves(); }
  [[nodiscard]] std::size_t curves() const { return jumps->landings().size() + (jumps->total() ? 1 : 0); }
  static bool inHand() { return TaskModel::sliderObjBeingDragged; }

  // What the pupil sees fits together.
  void expectWholePicture() const {
    const auto& landings = jumps->landings();
    // Each curve must tell the distance from the point before, the first one from the start of the
    // line: landings 12 and 7 ask for 12 and 5. Absolute values are compared, as jumps of a
    // division to the right are negative.
    double from = ticks.front();
    for (std::size_t i = 0; i < landings.size(); ++i) {
      const auto& point = *jumps->point(i);
      ASSERT_EQ(point.position(), (Point{ticks.at(landings[i]), 13}));
      ASSERT_FALSE(point.isXactive());
      ASSERT_EQ(std::abs(toInt(jumps->curve(i)->value())) * STEP, std::abs(point.x() - from));
      from = point.x();
    }
    if (jumps->total()) {
      ASSERT_EQ(toInt(jumps->total()->value()), landings.back());
    }
    // Counted on the whole stage, so a point that was left behind elsewhere is found too.
    ASSERT_EQ(countOf<OrangePointController>(stage), landings.size());
    ASSERT_LE(markers(), 1U);
    // A carried point would be in this layer, so the method is for an empty hand only.
    ASSERT_TRUE(layer->children().empty());
  }

 protected:
  static constexpr int LAST = 20;
  static constexpr double STEP = 45;

  std::vector<double> ticks;
  Ref<DrawnJumps> jumps;
  int changes = 0;
};

TEST_F(DrawnJumpsTest, AClickPutsAPointOnTheNearestTick) {
  begin(additionRules(2));
  stage.pointerMoved(at(5, -100));
  EXPECT_EQ(markers(), 1U);

  // 20 units to the right is less than half a step of 22.5, so tick 3 is still the nearest.
  click(at(3) + Point{20, -50});
  EXPECT_EQ(jumps->landings(), JumpRules::Landings{3});
  EXPECT_EQ(markers(), 0U);
  click(at(9));  // in the same half second
  EXPECT_EQ(jumps->landings(), JumpRules::Landings{3});
  run(0.6);
  EXPECT_EQ(markers(), 1U);  // the pointer is still there

  // Exactly halfway between 6 and 7 the lower tick wins.
  click(at(7) + Point{-STEP / 2, 0});  // in the middle between two
  run(0.6);
  EXPECT_EQ(jumps->landings(), (JumpRules::Landings{3, 6}));
  expectWholePicture();
  EXPECT_EQ(markers(), 0U);  // no more are wanted
  click(at(12));
  EXPECT_EQ(jumps->landings().size(), 2U);
  // Clicks that were refused must not be reported as changes.
  EXPECT_EQ(changes, 2);
}

TEST_F(DrawnJumpsTest, APointIsCarriedByTwoClicksOrByOneLongPress) {
  begin(subtractionRules(2));
  put({12, 7});

  click(at(12));
  EXPECT_TRUE(inHand());
  run(0.1);
  // Only 0.1 seconds after the point was taken up, so it must not be put down yet; a double click
  // would otherwise end the carrying at once.
  click(at(12) + Point{8, -8});  // too early after the first
  EXPECT_TRUE(inHand());
  run(0.5);
  click(at(13));
  EXPECT_FALSE(inHand());
  EXPECT_EQ(jumps->landings(), (JumpRules::Landings{13, 7}));
  expectWholePicture();
  click(at(13));  // still the same half second
  EXPECT_FALSE(inHand());
  run(0.6);

  carry(at(7), at(4, 40));
  EXPECT_EQ(jumps->landings(), (JumpRules::Landings{13, 4}));
  expectWholePicture();
}

TEST_F(DrawnJumpsTest, HoweverQuicklyAPointIsDraggedItStaysWhereItIsLetGo) {
  // The times lie closely on both sides of 0.4 seconds. A short press that moves must end on
  // release too, and not count as the first of two clicks.
  for (const double seconds : {0.05, 0.1, 0.2, 0.3, 0.39, 0.41, 0.5}) {
    for (const int to : {6, 8, 20}) {
      begin(to == 8 ? markRules() : additionRules(1));
      put({7});
      stage.pointerMoved(at(7));
      stage.pointerPressed(at(7));
      run(seconds / 2);
      stage.pointerMoved(at(to));
      run(seconds / 2);
      stage.pointerReleased(at(to));
      EXPECT_FALSE(inHand()) << seconds;
      EXPECT_EQ(jumps->landings(), JumpRules::Landings{to}) << seconds;
    }
  }
}

TEST_F(DrawnJumpsTest, APointThatLeavesTheLineIsGoneWhenItIsLetGo) {
  // The last places that still belong to the line and the first that don't: 50 units above or
  // below it, and 60 beyond its end.
  const std::vector<std::pair<Point, bool>> places = {
      {at(5, 50), false},
      {at(5, 51), true},
      {at(5, -51), true},
      {at(20) + Point{60, 0}, false},
      {at(20) + Point{61, 0}, true},
  };
  for (const auto& [place, gone] : places) {
    begin(additionRules(2));
    put({3, 7});
    stage.pointerMoved(at(7));
    stage.pointerPressed(at(7));
    stage.pointerMoved(place);
    EXPECT_EQ(jumps->point(1)->isXactive(), gone) << place.x << ' ' << place.y;
    if (!gone) run(0.5);
    stage.pointerReleased(place);  // at once when it shows its X
    EXPECT_FALSE(inHand());
    EXPECT_EQ(jumps->landings().size(), gone ? 1U : 2U);
    run(0.6);
    expectWholePicture();
  }
}

TEST_F(DrawnJumpsTest, AllEqualJumpsFollowTheOneThatIsCarried) {
  begin(multiplicationRules(LAST));
  // The first click sets the length of 4; the clicks at 15 and 1 only add another jump of it.
  put({4, 15, 1});
  EXPECT_EQ(jumps->landings(), (JumpRules::Landings{4, 8, 12}));
  EXPECT_EQ(jumps->total()->value(), "12");

  carry(at(4), at(5));
  EXPECT_EQ(jumps->landings(), (JumpRules::Landings{5, 10, 15}));
  EXPECT_EQ(jumps->curve(2)->value(), "5");
  EXPECT_EQ(jumps->total()->value(), "15");
  expectWholePicture();
}

// Over short jumps at the line's end it hangs low, below the round button.
TEST_F(DrawnJumpsTest, AHighLabelStaysAboveTheJumpThatGrowsBelowIt) {
  const auto expectRoom = [&](const AdditionItemView& high, const AdditionItemView& low) {
    stage.pointerMoved(at(1));
    stage.pointerPressed(at(1));
    run(0.3);
    // Measured while the point is still held, as the lower curve grows with each move and the
    // label has to make way at once.
    for (const int tick : {3, 10}) {
      stage.pointerMoved(at(tick));
      run(0.1);
      EXPECT_LT(high.item()->boundsOnStage().bottom(), low.curve()->boundsOnStage().y) << tick;
    }
    stage.pointerReleased(at(10));
    run(0.6);
  };
  begin(additionRules(1));
  put({1});
  expectRoom(*jumps->total(), *jumps->curve(0));
  begin(subtractionRules(2));
  put({1, 0});
  expectRoom(*jumps->curve(0), *jumps->curve(1));
}

TEST_F(DrawnJumpsTest, AMarkedNumberIsOnePointBesideTheStart) {
  begin(markRules(), 12);
  // 12 is already taken on this line, so the click there falls to the neighbour 11. A second click
  // is refused, since there is just one mark.
  put({12});
  EXPECT_EQ(jumps->landings(), JumpRules::Landings{11});
  EXPECT_EQ(jumps->curve(0), nullptr);
  put({15});
  EXPECT_EQ(jumps->landings(), JumpRules::Landings{11});
  carry(at(11), at(13));
  EXPECT_EQ(jumps->landings(), JumpRules::Landings{13});
}

TEST_F(DrawnJumpsTest, WhatIsRejectedGoesAndLeavesRoom) {
  begin(subtractionRules(2));
  EXPECT_EQ(jumps->rejectAll(), 0);
  put({12, 7});
  stage.pointerPressed(at(7));  // caught in the hand
  // Tells how long the rejected points take to go, and 0 if there were none. New landings may be
  // shown in the meantime, and neither step counts as a change by the pupil.
  const double seconds = jumps->rejectAll();
  stage.pointerReleased(at(7));
  jumps->show({10});
  EXPECT_EQ(changes, 2);
  run(seconds + 0.1);
  EXPECT_FALSE(inHand());
  expectWholePicture();
  put({6});
  EXPECT_EQ(jumps->landings(), (JumpRules::Landings{10, 6}));
}

TEST_F(DrawnJumpsTest, NothingStaysInTheHandWhenTheTaskLeaves) {
  begin(additionRules(2));
  put({3});
  click(at(3));
  // The flag belongs to TaskModel and would outlive these jumps if leaving did not clear it.
  EXPECT_TRUE(inHand());
  jumps->leave();
  EXPECT_FALSE(inHand());
  EXPECT_TRUE(layer->children().empty());
}

TEST_F(DrawnJumpsTest, WhateverIsPressedThePictureStaysWhole) {
  // A fixed seed, and a remainder instead of a library distribution, give the same 600 steps on
  // every platform, so a failure can be repeated.
  std::mt19937 random(7);
  const auto upTo = [&](int most) { return static_cast<int>(random() % (most + 1)); };
  using Make = std::function<std::unique_ptr<JumpRules>()>;
  for (const Make& rules :
       std::vector<Make>{[] { return additionRules(3); }, [] { return subtractionRules(3); },
                         [] { return multiplicationRules(LAST); }, [] { return divisionRules(LAST); }}) {
    begin(rules());
    std::size_t most = 0;
    for (int step = 0; step < 600; ++step) {
      // Mostly near the line, and sometimes anywhere.
      const Point place = upTo(5) > 0 ? at(upTo(LAST), upTo(40) - 20.0) : Point{upTo(1100) - 40.0, upTo(800) - 20.0};
      stage.pointerMoved(place);
      if (upTo(3) > 0) stage.pointerPressed(place);
      run(upTo(7) / 10.0);
      // One time in four the pointer stays down into the next step, and half of the releases
      // happen at another place than the press.
      if (upTo(3) > 0) stage.pointerReleased(upTo(1) > 0 ? place : at(upTo(LAST)));
      if (upTo(1) > 0) run(0.1);
      most = std::max(most, jumps->landings().size());
      if (!inHand()) expectWholePicture();
      // A failed assert only leaves the method it stands in, so the loop has to end itself.
      if (HasFatalFailure()) return;
    }
    // Proves that the random clicks really built something; an empty line would pass all the
    // checks above.
    EXPECT_GT(most, 2U);
  }
}

}  // namespace
}  // namespace om
