/*
 * Drives the AudioController with the clock, server and sound device of the test platform and
 * compares what it does, and when, with a written log. Listeners on the global bus turn events
 * into lines of the log, as do the callbacks made by noting(). NarrationTest begins with three
 * sounds loaded and checks the queue: when its parts start, what length play() tells and when the
 * end comes. SoundLoadingTest checks the batches: what is asked of the server, who waits for it
 * and when waiting is given up.
 */
#include "controller/AudioController.hpp"

#include <gmock/gmock.h>

#include <cmath>

#include "event/AppEvent.hpp"
#include "event/AudioEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// An mp3 of silent frames, 24 ms each.
std::string mp3(double seconds) {
  std::string frame = {'\xFF', '\xFB', '\x14', '\xC4'};
  frame.resize(96);
  std::string bytes;
  // Lengths should be whole multiples of 0.024: 1.2 seconds make 50 frames. The quotient can fall
  // just short of a whole number, so it is rounded, not cut off.
  for (int frames = static_cast<int>(std::lround(seconds / 0.024)); frames > 0; --frames) bytes += frame;
  return bytes;
}

// Notes what happens and when: "1.2 starts b".
class AudioControllerTest : public PlatformTest, public Owner {
 public:
  AudioControllerTest() {
    AppModel::reset();
    AppModel::assetsPath = "http://assets";
    bus.addEventListener(AppEvent::SHOW_PRELOADER, *this, &AudioControllerTest::onPreloader);
    bus.addEventListener(TaskEvent::SOUNDS_LOAD, *this, &AudioControllerTest::onSoundsLoad);
    bus.addEventListener(TaskEvent::HIGHLIGHT_ITEM, *this, &AudioControllerTest::onHighlight);
    bus.addEventListener(TaskEvent::RESET_HIGHLIGHT_CALLBACK, *this, &AudioControllerTest::onReset);
    bus.addEventListener(AudioEvent::SOUND_STARTS, *this, &AudioControllerTest::onStart);
  }
  ~AudioControllerTest() override { AppModel::reset(); }

 protected:
  void onPreloader(const Preloader& preloader) { note(preloader.show ? "waits" : "goes on"); }
  void onSoundsLoad() { note("loaded"); }
  void onHighlight(const SoundCue& cue) {
    note("highlights " + numberText(*cue.pos) + " for " + numberText(cue.duration));
    details = cue.details;
  }
  void onReset() { note("ends"); }
  void onStart(const std::string& file) { note("starts " + file); }
  void note(const std::string& what) {
    // Rounded to milliseconds, as the small errors of floating-point sums could otherwise show up
    // in the log and spoil the comparison.
    const double now = std::round((platform.clock().now() - began) * 1000) / 1000;
    log.push_back(numberText(now) + " " + what);
  }

  // Has to match the address the controller asks for to the letter, since http.files finds its
  // replies by it.
  static std::string address(const std::string& file, const std::string& folder = "/audio/english/") {
    return "http://assets" + folder + file + ".mp3?v=7.3.00";
  }
  static std::vector<SoundCue> cues(const std::vector<std::string>& files,
                                    const std::string& folder = "/audio/english/") {
    std::vector<SoundCue> list;
    list.reserve(files.size());
    for (const auto& file : files) list.push_back({.file = file, .directory = folder});
    return list;
  }

  // Sounds that the test can play: a of 1.2 s, b of 2.4 s, c of 0.6 s. The log then begins anew.
  void loadThree() {
    http.files = {{address("a"), mp3(1.2)}, {address("b"), mp3(2.4)}, {address("c"), mp3(0.6)}};
    AudioController::loadSounds(cues({"a", "b", "c"}));
    run(1);
    log.clear();
    began = platform.clock().now();
  }
  OwnedCallback<> noting(const std::string& what) {
    return {life(), [this, what] { note(what); }};
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController audio;
  double began = 0;
  std::vector<std::string> log;
  std::any details;
};

class NarrationTest : public AudioControllerTest {
 protected:
  NarrationTest() { loadThree(); }
};

TEST_F(NarrationTest, SpeaksAListAndTellsItsLength) {
  // 1.2 + 0.5 + 0.6 make 2.3, and a list of several cues gets a tail of 0.25 seconds before its
  // end. The cue with a pause alone has no sound and starts nothing.
  EXPECT_DOUBLE_EQ(AudioController::play({{.file = "a", .pos = 0, .details = 7}, {.pause = 0.5}, {.file = "c"}},
                                         {.done = noting("done")}),
                   2.55);
  run(5);
  EXPECT_THAT(log, ElementsAre("0 highlights 0 for 1.2", "0 starts a", "1.7 starts c", "2.55 done", "2.55 ends"));
  EXPECT_EQ(std::any_cast<int>(details), 7);
}

TEST_F(NarrationTest, SpeaksASingleCueWithoutATail) {
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"a"})), 1.2);
  run(2);
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.2 ends"));
}

TEST_F(NarrationTest, AServerThatLacksALanguagesOwnFormOfANumberIsHeardWithTheUsualOne) {
  http.files = {{address("pre_100"), mp3(1.2)}, {address("pre_21"), mp3(0.6)}, {address("pre_21una"), mp3(2.4)}};
  AudioController::loadSounds(cues({"ciento", "pre_21una"}));
  run(1);
  // The server has no "ciento" but has "pre_100", which is heard in its place. "pre_21una" is
  // there, so its 2.4 seconds win over the 0.6 of "pre_21".
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"ciento"})), 1.2);
  run(2);
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"pre_21una"})), 2.4);
}

TEST_F(NarrationTest, PassesOverAMissingSound) {
  // The missing sound takes no time and highlights nothing despite its pos, yet it counts as a
  // cue, so the tail of 0.25 is added to 1.2.
  EXPECT_DOUBLE_EQ(AudioController::play({{.file = "nowhere", .pos = 1}, {.file = "a"}}), 1.45);
  run(2);
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.45 ends"));
}

TEST_F(NarrationTest, CountsTheElementUnderWayInFullWhenMoreIsAdded) {
  AudioController::play(cues({"a", "c"}));
  // Counted from the start of a, not from the call: 1.2 for a, 0.6 and the tail of 0.25 for c,
  // then 0.6 for the new c. A single cue brings no tail of its own.
  after(0.5, [&] { EXPECT_DOUBLE_EQ(AudioController::play(cues({"c"})), 2.65); });
  run(4);
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.2 starts c", "2.05 starts c", "2.65 ends"));
}

TEST_F(NarrationTest, CutsTheLastElementShortThoughItsSoundPlaysOn) {
  AudioController::play(cues({"b"}));
  // b is the last element, so a does not wait for its 2.4 seconds but starts at once. The queue
  // lets go of b while its sound goes on beneath.
  after(1, [&] { EXPECT_DOUBLE_EQ(AudioController::play(cues({"a"})), 1.2); });
  run(4);
  EXPECT_THAT(log, ElementsAre("0 starts b", "1 starts a", "2.2 ends"));
  EXPECT_FALSE(sound.played.at(0).stopped);
}

TEST_F(NarrationTest, SilencesWhatPlaysOnBeneathToo) {
  AudioController::play(cues({"b"}));
  after(1, [&] { AudioController::play(cues({"a"})); });
  after(1.5, [] { AudioController::stop(); });
  run(4);
  EXPECT_TRUE(sound.played.at(0).stopped);
}

TEST_F(NarrationTest, TellsTheLengthOfWhatBeginsWhenTheOneBeforeEnds) {
  // This runs at 2.05, the very moment the queue ends. 2.4 + 0.6 + 0.25 make 3.25 with nothing
  // left over from a and c, so the end comes at 5.3.
  after(AudioController::play(cues({"a", "c"})), [&] {
    EXPECT_DOUBLE_EQ(AudioController::play(cues({"b", "c"})), 3.25);
  });
  run(6);
  EXPECT_THAT(log, ::testing::Contains("5.3 ends"));
}

TEST_F(NarrationTest, QueuesBehindWhatACallbackHasBegun) {
  AudioController::play(cues({"a"}), {.done = {life(), [] { AudioController::play(cues({"b", "c"})); }}});
  after(2, [] { AudioController::play(cues({"c"})); });
  run(7);
  // The end at 1.2 belongs to a alone. b has another element behind it and is heard in full until
  // 3.6; c and the tail reach 4.45, the added c 5.05.
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.2 starts b", "1.2 ends", "3.6 starts c", "4.45 starts c", "5.05 ends"));
}

TEST_F(NarrationTest, KeepsTheCallbacksOfAStoppedQueueForTheNextEnd) {
  AudioController::play(cues({"b"}), {.done = noting("first done")});
  after(1, [&] { AudioController::stop(); });
  after(2, [&] { AudioController::play(cues({"a"}), {.done = noting("second done"), .interruptable = true}); });
  run(4);
  // stop() at 1 brings no end, so the first callback is still waiting when a ends at 2 + 1.2, and
  // it runs before the second.
  EXPECT_THAT(log, ElementsAre("0 starts b", "2 starts a", "3.2 first done", "3.2 second done", "3.2 ends"));
  EXPECT_TRUE(sound.played.at(0).stopped);
}

TEST_F(NarrationTest, ForgetsTheCallbackOfAnOwnerThatIsGone) {
  auto task = std::make_unique<Owner>();
  AudioController::play(cues({"a"}), {.done = {task->life(), [&] { note("late"); }}});
  after(1, [&] { task.reset(); });
  run(2);
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.2 ends"));
}

TEST_F(NarrationTest, EndsInTimeWhenStoppedInAGap) {
  AudioController::play({{.pause = 1}, {.file = "a"}}, {.done = noting("done")});
  after(0.5, [&] { AudioController::stop(); });
  run(3);
  // The pause runs out its full second and then ends the queue; a is never started. Stopped during
  // a sound, as above with b, the queue tells no end.
  EXPECT_THAT(log, ElementsAre("1 done", "1 ends"));
}

TEST_F(NarrationTest, SilencesTheSoundButNotTheEndOfTheQueue) {
  AudioController::play(cues({"a", "c"}), {.done = noting("done")});
  after(0.5, [&] { AudioController::stopCurrentSound(); });
  run(3);
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.2 done", "1.2 ends"));
  EXPECT_TRUE(sound.played.at(0).stopped);
}

TEST_F(NarrationTest, RunsTheCallbackOfAPlayMadeInACallbackInTheSamePass) {
  const auto goOn = [this] {
    EXPECT_DOUBLE_EQ(AudioController::play(cues({"c"}), {.done = noting("inner done")}), 0.6);
  };
  AudioController::play(cues({"a"}), {.done = {life(), goOn}});
  run(3);
  // The inner callback runs at 1.2, with c just begun, since the pass that runs the callbacks also
  // takes those added meanwhile. The end of c at 1.8 then has none left to run.
  EXPECT_THAT(log, ElementsAre("0 starts a", "1.2 starts c", "1.2 inner done", "1.2 ends", "1.8 ends"));
}

TEST_F(NarrationTest, FadesEverythingOut) {
  AudioController::loopSound("c", 1000);
  AudioController::streamAmbienceLoop("/audio/sfx/", "wind", 50);
  AudioController::playSoundFx("a");
  AudioController::play(cues({"b"}));
  // sound.played keeps the order of the calls above: 0 the loop, 1 the wind, 2 the effect, 3 the
  // narration.
  EXPECT_EQ(sound.played.at(1).url, address("wind", "/audio/sfx/"));
  EXPECT_DOUBLE_EQ(sound.played.at(1).volume, 0.045);
  EXPECT_DOUBLE_EQ(sound.played.at(2).volume, 0.7);
  AudioController::stopAll();
  run(0.3);
  EXPECT_LT(sound.played.at(3).volume, 0.5);
  EXPECT_FALSE(sound.played.at(0).stopped);
  run(0.2);
  for (const auto& played : sound.played) EXPECT_TRUE(played.stopped);
}

// The next screen may speak, tick and play before the one before has grown silent.
TEST_F(NarrationTest, WhatBeginsDuringAFadePlaysOn) {
  AudioController::playSoundFx("b");
  AudioController::play(cues({"b", "a"}), {.done = noting("first done")});
  AudioController::stopAll();
  run(0.2);
  log.clear();
  began = platform.clock().now();
  AudioController::play(cues({"a", "c"}), {.done = noting("second done")});
  AudioController::playSoundFx("b");
  AudioController::loopSound("c", 1000);
  AudioController::streamAmbienceLoop("/audio/sfx/", "wind", 50);
  const auto lesson = platform.audio().play(make<Sound>(std::vector<std::uint8_t>(), 1));
  whenEnded(*lesson, [this] { note("lesson told"); });
  run(0.3);
  // Entries 0 and 1, the effect and the narration from before stopAll(), have stopped; the five
  // begun since play on.
  for (std::size_t i = 0; i < sound.played.size(); ++i) EXPECT_EQ(sound.played[i].stopped, i < 2) << i;
  EXPECT_EQ(sound.played.at(2).volume, 1);
  run(2.7);
  EXPECT_THAT(log, ElementsAre("0 starts a", "1 lesson told", "1.2 starts c", "2.05 first done", "2.05 second done",
                               "2.05 ends"));
}

class SoundLoadingTest : public AudioControllerTest {};

TEST_F(SoundLoadingTest, EndsABatchWithNothingToFetchAtOnce) {
  AudioController::loadSounds(cues({"dropHit", ""}, "/audio/sfx/"));
  // Longer than the half minute after which waiting is given up, so a second end would show up in
  // the log.
  run(40);
  EXPECT_THAT(log, ElementsAre("0 waits", "0 goes on", "0 loaded"));
  EXPECT_THAT(http.sent, IsEmpty());
}

TEST_F(SoundLoadingTest, ServesTwoCallsWithOneRequestAndOneEnd) {
  http.files = {{address("a"), mp3(1.2)}};
  AudioController::loadSounds(cues({"a", "a", "missing"}));
  // The name is what counts: with a already asked for, the British folder causes no request of its
  // own.
  AudioController::loadSounds(cues({"a"}, "/audio/british/"));
  EXPECT_THAT(log, ElementsAre("0 waits", "0 waits"));
  log.clear();
  run(1);
  ASSERT_EQ(log.size(), 2U);
  EXPECT_THAT(log[1], ::testing::EndsWith("loaded"));
  EXPECT_EQ(http.sent.size(), 4U);  // three tries for the missing one
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"a"})), 1.2);
}

TEST_F(SoundLoadingTest, StopsWaitingAfterHalfAMinuteAndTakesWhatComesLater) {
  http.files = {{address("a"), mp3(1.2)}};
  http.silent = true;
  AudioController::loadSounds(cues({"a"}));
  run(31);
  EXPECT_THAT(log, ElementsAre("0 waits", "30 goes on", "30 loaded"));
  http.silent = false;
  run(1);
  EXPECT_EQ(log.size(), 3U) << "a batch ends once";
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"a"})), 1.2);
}

TEST_F(SoundLoadingTest, EachBatchEndsWhenItsOwnSoundsAreThere) {
  http.files = {{address("a"), mp3(1.2)}, {address("b"), mp3(2.4)}};
  http.stalled = {address("a")};
  AudioController::loadSounds(cues({"a"}), noting("a is here"));
  AudioController::loadSounds(cues({"dropHit"}), noting("nothing was missing"));
  AudioController::loadSounds(cues({"b"}), noting("b is here"));
  run(1);
  // b is here, but a is not: the callback of b runs, while "goes on" is held back until the last
  // batch that is waited for ends.
  EXPECT_THAT(log,
              ElementsAre("0 waits", "0 waits", "0 nothing was missing", "0 waits", ::testing::EndsWith("b is here")));
  log.clear();
  http.stalled.clear();
  run(1);
  EXPECT_THAT(log, ElementsAre(::testing::EndsWith("goes on"), ::testing::EndsWith("loaded"),
                               ::testing::EndsWith("a is here")));
}

TEST_F(SoundLoadingTest, NobodyWaitsForWhatLoadsInTheBackground) {
  http.files = {{address("a"), mp3(1.2)}};
  AudioController::loadInBackground(cues({"a", "missing"}), noting("in the background"));
  AudioController::loadInBackground(cues({"dropHit"}), noting("at once"));
  run(1);
  EXPECT_THAT(log, ElementsAre("0 at once", ::testing::EndsWith("in the background")));
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"a"})), 1.2);

  http.silent = true;
  AudioController::loadSounds(cues({"b"}));
  log.clear();
  // a is loaded already, so this ends at once. It must not send "goes on" while b is still waited
  // for.
  AudioController::loadInBackground(cues({"a"}));
  EXPECT_THAT(log, IsEmpty()) << "who waits goes on waiting";
}

TEST_F(SoundLoadingTest, WhatLoadsInTheBackgroundIsWaitedForOnceItIsNeeded) {
  http.files = {{address("a"), mp3(1.2)}, {address("b"), mp3(1.2)}};
  AudioController::awaitSounds(noting("nothing is under way"));
  http.stalled = {address("a")};
  AudioController::loadInBackground(cues({"a", "b"}));
  AudioController::loadInBackground(cues({"b"}));
  AudioController::awaitSounds(noting("speaks"));
  // a is stalled, so b would not have been asked for if the two still went one after the other.
  // Asking for b twice sends one request.
  EXPECT_EQ(http.sent.size(), 2U) << "side by side now";
  run(1);
  EXPECT_THAT(log, ElementsAre("0 nothing is under way", "0 waits"));
  log.clear();
  http.stalled.clear();
  run(1);
  EXPECT_THAT(
      log, ElementsAre(::testing::EndsWith("goes on"), ::testing::EndsWith("loaded"), ::testing::EndsWith("speaks")));

  log.clear();
  began = platform.clock().now();
  http.silent = true;
  AudioController::loadInBackground(cues({"c"}));
  AudioController::awaitSounds(noting("speaks without it"));
  run(20);
  // awaitSounds() gives up after 15 seconds, half of what loadSounds() grants.
  EXPECT_THAT(log, ElementsAre("0 waits", "15 goes on", "15 loaded", "15 speaks without it"));
}

// Two minutes of sounds were to come over a slow line. The next task and its check need one each.
TEST_F(SoundLoadingTest, WhatCameTooLateGoesBehindWhatIsNeededNow) {
  std::vector<std::string> late(80);
  for (std::size_t i = 0; i < late.size(); ++i) late[i] = "late" + std::to_string(i);
  AudioController::loadSounds(cues(late));
  http.answer = [](const HttpRequest&) { return HttpReply{.status = 200, .body = mp3(1.2)}; };
  for (const auto& file : late) http.slow[address(file)] = 3;
  run(31);
  log.clear();
  began = platform.clock().now();
  AudioController::loadSounds(cues({"directions"}), noting("begins"));
  // Many late sounds are still to come. Four seconds suffice only if the new sound goes ahead of
  // those not yet asked for.
  run(4);
  AudioController::loadInBackground(cues({"proof"}));
  AudioController::awaitSounds(noting("checks"));
  run(4);
  EXPECT_THAT(log, ElementsAre("0 waits", ::testing::EndsWith("goes on"), ::testing::EndsWith("loaded"),
                               ::testing::EndsWith("begins"), "4 waits", ::testing::EndsWith("goes on"),
                               ::testing::EndsWith("loaded"), ::testing::EndsWith("checks")));
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"directions", "proof"})), 2.65);
}

TEST_F(SoundLoadingTest, DropsWhatArrivesInTheLanguageOfBefore) {
  http.files = {{address("a"), mp3(1.2)}, {address("a", "/audio/spanish/"), mp3(2.4)}};
  http.silent = true;
  AudioController::loadSounds(cues({"a"}));
  // The request for the English a is still out. Its reply must not take the place of the Spanish
  // one, though both go by the name a; 2.4 tells which was kept.
  AudioController::clearAudCache();
  AudioController::loadSounds(cues({"a"}, "/audio/spanish/"));
  http.silent = false;
  run(1);
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"a"})), 2.4);
}

TEST_F(SoundLoadingTest, KeepsTheEffectsWhenAllElseIsForgotten) {
  const double length = AudioController::getDropHitSoundLength();
  loadThree();
  AudioController::clearAudCache(cues({"a"}));
  // play() gives 0 when nothing it is asked for is there. With cues, clearAudCache() forgets just
  // those; without, it forgets b too but keeps dropHit.
  EXPECT_EQ(AudioController::play(cues({"a"}), {.interruptable = true}), 0);
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"b"}), {.interruptable = true}), 2.4);
  AudioController::clearAudCache();
  EXPECT_EQ(AudioController::play(cues({"b"}), {.interruptable = true}), 0);
  EXPECT_DOUBLE_EQ(AudioController::play(cues({"dropHit"}), {.interruptable = true}), length);
}

}  // namespace
}  // namespace om
