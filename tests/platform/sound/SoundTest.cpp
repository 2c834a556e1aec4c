/*
 * Checks how long mp3 data lasts, how it is played while it still arrives, and when channels end.
 * Tone makes mp3 bytes of a known number of samples. These go to mp3Seconds and Sound::fromMp3, or
 * through append and close into an Mp3Voice, whose output heard collects and soundingLength
 * measures. The channel tests need no real data: a sound of one second is played by the test
 * platform, and the moving clock ends it.
 */
#include <cmath>
#include <string>

#include "platform/desktop/Mp3Voice.hpp"
#include "platform/sound/Mp3.hpp"
#include "tests/support/TestPlatform.hpp"
#include "tests/support/Tone.hpp"

namespace om {

namespace {

std::string_view asText(const std::vector<std::uint8_t>& bytes) {
  // The view does not own the bytes. Those of a temporary vector last just until the end of the
  // statement that makes it.
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Plays on for at most so long; the samples of one channel.
std::vector<float> heard(Mp3Voice& voice, std::size_t most) {
  std::vector<float> result;
  while (!voice.over() && result.size() < most) {
    // Left and right take turns, so 200 values are 100 moments and only the left ones are kept.
    // The buffer starts at zero each time, or the last round would be mixed in again. As 100 are
    // added at a time, the result can be up to 99 longer than asked for.
    std::vector<float> both(200);
    voice.mixInto(both);
    for (std::size_t i = 0; i < both.size(); i += 2) result.push_back(both[i]);
  }
  return result;
}

// How much of it sounds, from the first sample that does to the last.
std::size_t soundingLength(const std::vector<float>& samples) {
  const auto sounds = [](float sample) { return std::abs(sample) > 0.02F; };
  const auto first = std::find_if(samples.begin(), samples.end(), sounds);
  // The search from behind gives, through base, the place just after the last sample that sounds.
  // If none does, first is the end and last the beginning, so the length is 0.
  const auto last = std::find_if(samples.rbegin(), samples.rend(), sounds).base();
  return first < last ? static_cast<std::size_t>(last - first) : 0;
}

}  // namespace

TEST(Mp3, IsAsLongAsWhatWasEncoded) {
  // The numbers are rate, channels and samples. The tone of 100 samples is much shorter than a
  // frame of 1152, so counting frames would make it too long.
  for (const Tone tone : {Tone{44100, 1, 30000}, Tone{44100, 2, 100}, Tone{48000, 2, 48000}, Tone{22050, 1, 22050},
                          Tone{16000, 1, 12345}, Tone{11025, 2, 20000}, Tone{8000, 1, 8000}}) {
    SCOPED_TRACE(std::to_string(tone.rate) + " x " + std::to_string(tone.channels));
    std::vector<std::uint8_t> mp3 = tone.mp3();
    EXPECT_DOUBLE_EQ(mp3Seconds(mp3).value_or(0), tone.seconds());

    // Other programs put titles and pictures around it.
    std::string title = std::string("ID3\x04\0\0\0\0\x02\x01", 10) + std::string(257, '\xFF');
    // Each size byte of an ID3 tag counts 7 bits, so 2 and 1 mean 2 * 128 + 1 = 257, the number of
    // bytes that follow. These are 0xFF, with which a frame begins too, so a reader that does not
    // skip the tag would look for frames inside it.
    mp3.insert(mp3.begin(), title.begin(), title.end());
    // The tag at the end is always 128 bytes long, 3 of them its name.
    title = "TAG" + std::string(125, '\xFF');
    mp3.insert(mp3.end(), title.begin(), title.end());
    EXPECT_DOUBLE_EQ(mp3Seconds(mp3).value_or(0), tone.seconds());
  }
}

TEST(Mp3, WithoutTheEncodersNoteLastsAsLongAsItsFrames) {
  const auto seconds = mp3Seconds(Tone{.samples = 30000, .tag = false}.mp3()).value_or(0);
  // Without the note, only whole frames of 1152 samples can be counted. For 30000 samples that
  // means 27, 28 or 29 frames: 26 would be too short, and 30 go beyond the upper limit.
  EXPECT_DOUBLE_EQ(std::fmod(seconds * 44100, 1152), 0);
  EXPECT_GT(seconds * 44100, 30000);
  EXPECT_LT(seconds * 44100, 30000 + 3 * 1152);
}

TEST(Mp3, IsNothingElse) {
  // None of these holds a whole frame. The ID3 header claims 268435455 bytes though none follow,
  // and the last text breaks off within the four bytes of a frame header.
  for (const std::string& text : {std::string(), std::string("<html>not found</html>"), std::string(5000, '\xFF'),
                                  std::string("ID3\x04\0\0\x7F\x7F\x7F\x7F", 10), std::string("\xFF\xFB\x90", 3)}) {
    EXPECT_FALSE(Sound::fromMp3({text.begin(), text.end()})) << text.substr(0, 20);
  }
  auto cut = Tone().mp3();
  // A file that breaks off is still a sound, as long as what is there.
  cut.resize(cut.size() / 2);
  EXPECT_NEAR(Sound::fromMp3(cut)->seconds(), 0.5, 0.05);
}

TEST(Mp3Voice, PlaysExactlyTheSoundAndRepeatsItWithoutAGap) {
  const Tone tone{.samples = 30000};
  for (const int times : {1, 3}) {
    Mp3Voice voice(tone.rate, 1, times);
    voice.append(asText(tone.mp3()));
    // Tells the voice that nothing more comes; until then it cannot know that the end of its data
    // is the end of the sound.
    voice.close();
    const auto samples = heard(voice, 1000000);
    // An encoder fills up the beginning and end with silence. If that were played, three rounds
    // would be far more than 20 samples too long.
    EXPECT_NEAR(static_cast<double>(soundingLength(samples)), 30000.0 * times, 20);
    // Looks at 100 samples at a time, since a single one may be near zero within a wave. The first
    // and last 200 are left out, where the sound may set in or fade a little off.
    for (int at = 200; at + 200 < 30000 * times; at += 100) {
      ASSERT_GT(soundingLength({samples.begin() + at, samples.begin() + at + 100}), 0U) << "silent at " << at;
    }
  }
}

TEST(Mp3Voice, BeginsBeforeTheWholeFileIsThere) {
  const auto mp3 = Tone{.samples = 88200}.mp3();
  Mp3Voice voice(44100, 1, 1);
  // With no data yet the voice gives silence but is not over, so heard stops at the 1000 samples
  // it was asked for.
  EXPECT_EQ(soundingLength(heard(voice, 1000)), 0U);
  voice.append(asText(mp3).substr(0, mp3.size() / 2));
  const std::size_t first = soundingLength(heard(voice, 88200));
  EXPECT_GT(first, 30000U);
  EXPECT_FALSE(voice.over());
  voice.append(asText(mp3).substr(mp3.size() / 2));
  voice.close();
  // Both halves together must be as long as the tone, so nothing is lost or played twice where the
  // data ran out.
  EXPECT_NEAR(static_cast<double>(first + soundingLength(heard(voice, 1000000))), 88200, 100);
  EXPECT_TRUE(voice.over());

  // What is no mp3 ends in silence.
  Mp3Voice noise(44100, 1, 1000);
  // Although 1000 rounds are asked for, data that yields no sound must end the voice, not be tried
  // over and over.
  noise.append(std::string(50000, 'x'));
  noise.close();
  EXPECT_EQ(soundingLength(heard(noise, 1000000)), 0U);
  EXPECT_TRUE(noise.over());
}

class ChannelTest : public PlatformTest {
 protected:
  auto note(const std::string& what) {
    // Adds the name and the time in tenths of a second, so an end after one second reads "once10
    // ". The name is copied because the note is called long after this method has returned.
    return [this, what] { told += what + std::to_string(std::lround(platform.clock().now() * 10)) + " "; };
  }

  // Has no data, only a length of one second, which is enough to tell when it ends.
  Ref<Sound> second = make<Sound>(std::vector<std::uint8_t>(), 1);
  Ref<Sprite> owner = make<Sprite>();
  std::string told;
};

TEST_F(ChannelTest, EndsByTheClockAndTellsItUnlessStopped) {
  auto& audio = platform.audio();
  const auto once = audio.play(second);
  const auto twice = audio.play(second, 0.5, 2);
  const auto stopped = audio.play(second);
  const auto forgotten = audio.play(second);
  owner->whenEnded(*once, note("once"));
  owner->whenEnded(*twice, note("twice"));
  owner->whenEnded(*stopped, note("stopped"));
  // The sprite that listens is gone at the end of this statement, so its note must never be
  // called.
  make<Sprite>()->whenEnded(*forgotten, note("forgotten"));
  run(0.5);
  stopped->stop();
  EXPECT_FALSE(stopped->playing());
  EXPECT_TRUE(once->playing());
  run(2);
  // Two rounds of one second end at 20 tenths. The stopped channel tells nothing, nor does the one
  // whose listener is gone.
  EXPECT_EQ(told, "once10 twice20 ");
  EXPECT_FALSE(twice->playing());
  EXPECT_EQ(sound.played[1].times, 2);
  // What ended by itself is not stopped as well; the records stand in the order of the calls to
  // play.
  EXPECT_FALSE(sound.played[0].stopped);
  EXPECT_TRUE(sound.played[2].stopped);
}

TEST_F(ChannelTest, StopsEverythingThatStillPlays) {
  auto& audio = platform.audio();
  const auto over = audio.play(second);
  // Lets the first sound of one second end, so that stopAll must leave it alone.
  run(1.5);
  const auto stream = audio.stream("http://school.example/sea.mp3", 0.1, 50);
  const auto playing = audio.play(second);
  owner->whenEnded(*stream, note("stream"));
  owner->whenEnded(*playing, note("playing"));
  audio.stopAll();
  run(5);
  EXPECT_EQ(told, "");
  EXPECT_FALSE(sound.played[0].stopped);
  EXPECT_TRUE(sound.played[1].stopped);
  EXPECT_TRUE(sound.played[2].stopped);
}

}  // namespace om
