/*
 * Drives the platform's clock by hand and checks what it runs, when and in which order: single and
 * repeated calls, tweens and frame handlers. The fixture has a tile on the stage to be moved and
 * an owner, not on the stage, in whose name things are asked for. Callbacks from note() append to
 * heard, which the tests compare after platform.turn() has let time pass.
 */
#include <gmock/gmock.h>

#include "tests/support/TestPlatform.hpp"

namespace om {

using ::testing::ElementsAre;

class ClockTest : public PlatformTest {
 protected:
  auto note(const std::string& what) {
    return [this, what] { heard.push_back(what); };
  }

  Ref<Sprite> tile = stage.add(make<Sprite>());
  Ref<Sprite> owner = make<Sprite>();
  std::vector<std::string> heard;
};

TEST_F(ClockTest, RunsWhatIsDueInOrderOfTimeAndThenOfAsking) {
  owner->after(0.5, note("second"));
  owner->tween(*tile, 0.5).x(10).then(note("end of tween"));
  // Due at 0.2 + 0.3 = 0.5 like three others, but asked for last, so it is heard after "last".
  owner->after(0.2, [this] { owner->after(0.3, note("asked later")); });
  owner->after(0.5, note("last"));
  owner->after(0.1, note("first"));
  platform.turn(1);
  EXPECT_THAT(heard, ElementsAre("first", "second", "end of tween", "last", "asked later"));
}

TEST_F(ClockTest, GivesTheSameResultInOneStepAndInMany) {
  std::vector<std::vector<double>> ends;
  for (const int steps : {1, 7, 90}) {
    std::vector<double> seen;
    tile->setX(0);
    owner->tween(*tile, 0.4).x(100);
    // Runs between the repeats at 0.2 and 0.4, so the tile's place lands at index 1 of seen. The
    // 1.5 seconds below outlast all four calls, so none is left holding a reference to this
    // round's seen.
    owner->after(0.25, [&] { seen.push_back(tile->x()); });
    owner->every(
        0.2, [&] { seen.push_back(platform.clock().now()); }, 3);
    const double began = platform.clock().now();
    for (int i = 0; i < steps; ++i) platform.turn(1.5 / steps);
    for (std::size_t i = 0; i < seen.size(); ++i) {
      // The clock runs on from round to round, so times are made relative to the start; index 1 is
      // a place and stays as it is.
      if (i != 1) seen[i] -= began;
    }
    ends.push_back(seen);
  }
  for (const auto& seen : ends) {
    ASSERT_EQ(seen.size(), 4U);
    for (std::size_t i = 0; i < seen.size(); ++i) EXPECT_NEAR(seen[i], ends[0][i], 1e-3);
  }
}

TEST_F(ClockTest, NothingRunsForAnOwnerThatIsGoneOrReleased) {
  owner->after(0.1, note("after"));
  owner->every(0.1, note("every"));
  owner->eachFrame(note("frame"));
  owner->tween(*tile, 0.1).x(50).then(note("tween"));
  owner->release();
  platform.turn(1);
  EXPECT_EQ(tile->x(), 0);

  owner->after(0.1, note("after release"));
  const auto other = owner->after(0.1, note("ended"));
  // Ends this one call, while "after release" from the same owner still comes.
  Connection(other).end();
  platform.turn(1);
  owner->after(0.1, note("dead"));
  owner.reset();
  platform.turn(1);
  EXPECT_THAT(heard, ElementsAre("after release"));
}

TEST_F(ClockTest, ALaterTweenTakesOverOnlyWhatItSets) {
  owner->tween(*tile, 1).x(100).y(100).then(note("first"));
  platform.turn(0.5);
  const double y = tile->y();
  owner->tween(*tile, 0.2).y(0).ease(Ease::Linear);
  platform.turn(0.1);
  // Linear and 0.1 of 0.2 seconds along, so half of the way from y to 0 is done.
  EXPECT_NEAR(tile->y(), y / 2, 1e-6);
  platform.turn(1);
  // The first tween has lost y but still brings x to 100 and tells its end.
  EXPECT_EQ(tile->position(), (Point{100, 0}));
  EXPECT_THAT(heard, ElementsAre("first"));
}

TEST_F(ClockTest, ATweenLeftWithNothingEndsSilently) {
  owner->tween(*tile, 1).alpha(0).then(note("out"));
  platform.turn(0.3);
  // A delayed one takes over only when it starts.
  owner->tween(*tile, 0.5).alpha(1).delay(0.2).then(note("in"));
  platform.turn(0.1);
  const double before = tile->alpha();
  platform.turn(0.05);
  // Only 0.15 of the 0.2 seconds of delay are over, so the first tween still fades the tile.
  EXPECT_LT(tile->alpha(), before);
  platform.turn(2);
  EXPECT_EQ(tile->alpha(), 1);
  EXPECT_THAT(heard, ElementsAre("in"));
}

TEST_F(ClockTest, RepeatsBackAndForthAndEndsWhereTheLastRunEnds) {
  const struct {
    int more;
    double end;
  } cases[] = {{0, 10}, {1, 0}, {2, 10}};
  for (const auto& [more, end] : cases) {
    tile->setX(0);
    owner->tween(*tile, 0.5).x(10).repeat(more).backAndForth();
    // With more = 1 there are two runs, 1.01 seconds in all, and the second ends back at 0.
    platform.turn(0.5 * (more + 1) + 0.01);
    EXPECT_EQ(tile->x(), end) << more;
  }
}

TEST_F(ClockTest, AFilterPulsesUntilItIsRemoved) {
  owner->tween(*tile, 0.5).filter("wait", glow(0x91E600, 1, 30)).backAndForth().forever();
  platform.turn(0.5);
  EXPECT_EQ(tile->filter("wait")->blurX, 30);
  platform.turn(0.5);
  EXPECT_EQ(tile->filter("wait")->blurX, 0);
  tile->removeFilter("wait");
  platform.turn(0.25);
  EXPECT_FALSE(tile->filter("wait"));
  // The endless tween must leave the clock along with its filter; with nothing waiting, the time
  // until the next call is negative.
  EXPECT_LT(platform.clock().untilNext(), 0);
}

TEST_F(ClockTest, FinishesEverythingInsideAContainerAtOnce) {
  const auto row = stage.add(make<Sprite>());
  const auto inner = row->add(make<Sprite>())->add(make<Sprite>());
  owner->tween(*inner, 5).x(40).delay(1).then(note("inner"));
  owner->tween(*row, 5).alpha(0);
  owner->tween(*tile, 5).x(40).then(note("outside"));
  owner->tween(*inner, 1).alpha(0.5).forever().backAndForth();
  platform.turn(0.1);
  // Covers the row itself, its grandchild and a tween still in its delay, but not the tile beside
  // it.
  row->finishTweensInside();
  EXPECT_EQ(inner->x(), 40);
  EXPECT_EQ(row->alpha(), 0);
  EXPECT_THAT(heard, ElementsAre("inner"));
  platform.turn(6);
  EXPECT_THAT(heard, ElementsAre("inner", "outside"));
}

TEST_F(ClockTest, AnObjectMayGoInsideItsOwnCallback) {
  auto view = make<Sprite>();
  stage.add(view);
  Sprite* const raw = view.get();
  raw->after(0.1, [this, raw] {
    raw->leave();
    heard.push_back(raw->name());  // still there
  });
  raw->after(0.2, note("too late"));
  raw->setName("view");
  // From here the stage keeps the object alive, so leave() in the callback gives up the last
  // lasting hold on it.
  view.reset();
  platform.turn(0.15);
  platform.turn(1);
  EXPECT_THAT(heard, ElementsAre("view"));
}

TEST_F(ClockTest, AnErrorInACallbackIsReportedAndTheRestGoesOn) {
  std::vector<std::string> errors;
  platform.onUncaught = [&](const UncaughtError& error) { errors.push_back(error.type + ": " + error.message); };
  owner->tween(0, 0, 1, [](double /*now*/) { throw std::logic_error("no"); });
  owner->after(0.1, [] { throw std::runtime_error("oh"); });
  owner->after(0.1, [] { throw 7; });
  owner->after(0.1, note("after it"));
  platform.turn(1);
  // The tween's function throws at its first step and is reported once; a thrown int has no type
  // name, hence the empty start.
  EXPECT_THAT(errors, ElementsAre("std::logic_error: no", "std::runtime_error: oh", ": Thrown Object"));
  EXPECT_THAT(heard, ElementsAre("after it"));
}

}  // namespace om
