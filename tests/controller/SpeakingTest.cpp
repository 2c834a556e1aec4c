/*
 * Checks that sounds spoken or counted one after another light the right objects and call back in
 * step with the clock. speak and count return the length in seconds, and the tests run the clock
 * by it. The Owner that is passed in bounds the life of what was started.
 */
#include "controller/Speaking.hpp"

#include <gmock/gmock.h>

#include "controller/AudioController.hpp"
#include "platform/display/Sprite.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;

class SpeakingTest : public PlatformTest, public Owner {
 protected:
  Ref<Sprite> show() { return stage.add(make<Sprite>()); }
  static bool glows(const Ref<Sprite>& object) { return object->filter("spoken").has_value(); }

  AudioController audio;
  const Ref<Sprite> first = show();
  const Ref<Sprite> second = show();
};

TEST_F(SpeakingTest, EachSoundLightsItsOwnObjectsAlsoWhenOneIsMissing) {
  const double seconds = speak(*this, {{"dot1", {first}}, {"missing", {first}}, {"dot2", {second}}});
  // These 0.02 seconds put the later looks just past the middle and just past the end.
  run(0.02);
  EXPECT_TRUE(glows(first));
  EXPECT_FALSE(glows(second));
  run(seconds / 2);
  EXPECT_FALSE(glows(first));
  EXPECT_TRUE(glows(second));
  run(seconds / 2);
  EXPECT_FALSE(glows(second));
}

TEST_F(SpeakingTest, AnObjectNamedTwiceGlowsOnWithoutABreak) {
  const double seconds = speak(*this, {{"dot1", {first}}, {"dot1", {first}}});
  // The last 0.35 seconds are left out, since the glow may end there.
  for (double time = 0; time < seconds - 0.35; time += Clock::FRAME) {
    run(Clock::FRAME);
    ASSERT_TRUE(glows(first)) << time;
  }
}

TEST_F(SpeakingTest, CountsAloudAndBeginsAgainAfterTheLastSound) {
  std::vector<int> counted;
  const double seconds = count(*this, 12, COUNT_DOTS, [&](int number, double) { counted.push_back(number); });
  run(seconds);
  EXPECT_THAT(counted, ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11));
}

TEST_F(SpeakingTest, CountsDownToo) {
  CountingSound down = COUNT_DOTS;
  down.down = true;
  run(count(*this, 3, down, [](int, double) {}));
  run(count(*this, 4, COUNT_DOTS, [](int, double) {}));
  const auto& heard = sound.played;
  ASSERT_EQ(heard.size(), 7U);
  // Entries 0 to 2 are the count down and 3 to 6 the count up, so 0 pairs with 6, 1 with 5 and 2
  // with 4.
  for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(heard[i].sound, heard[6 - i].sound) << i;
}

TEST_F(SpeakingTest, NobodyIsToldWhoHasGone) {
  int told = 0;
  {
    Owner task;
    count(task, 3, COUNT_PARTS, [&](int, double) { ++told; });
    run(0.02);
  }
  // The owner went after the first number was told, so the remaining time must add nothing.
  run(3);
  EXPECT_EQ(told, 1);
}

}  // namespace
}  // namespace om
