/*
 * Builds the reading script for Orientation: after the green button and the play button come two
 * speaker buttons to try, one beside a word and one under a picture, and the green button ends it.
 * A press on a speaker plays nothing by itself; it leads to the next step, whose narration is the
 * word.
 */
#include "assessment/sound/orientELA.hpp"

namespace om::assessment::orientELA {

namespace {

constexpr const char* PLAY = "You can always get directions by pressing the Play button.";
constexpr const char* WORDS = "During this test, you can hear some words by pressing the speaker button.";
constexpr const char* GO = "Press the green button to start.";

}  // namespace

std::vector<Orientation::Step> script() {
  using O = Orientation;
  using Beside = O::Beside;
  constexpr Point TO_PLAY{45, 270};
  constexpr Point TO_WORD{445, 270};
  constexpr Point BED{400, 300};
  constexpr Point TO_GO{800, 520};
  // Moves the word and the speaker beside it together.
  constexpr double NUDGE = 400;

  const O::Step play{.prompt = PLAY, .beside = Beside::Play};
  const O::Step pointed{.prompt = PLAY, .beside = Beside::Play, .picture = "arrow2.png", .at = TO_PLAY};
  const O::Step word{
      .prompt = "can", .beside = Beside::Speaker, .picture = "arrow2.png", .at = TO_WORD, .nudge = NUDGE};
  const O::Step bed{.beside = Beside::SpeakerUnder, .picture = "bed.png", .at = BED};
  // The second and third entry make up the quick lesson and keep their places. Orient_6 is heard
  // out first, as a press does not count yet; the silent step after it then waits for the speaker.
  return {{.narration = "Orient_1.mp3"},
          {.narration = "Orient_2.mp3", .until = O::GO},
          {.until = O::AFTER_GLIDE},
          {.narration = "Orient_good.mp3"},
          play.with("Orient_3.mp3"),
          play.with("Orient_tryitnow.mp3"),
          pointed.with("Orient_3a.mp3", O::PLAY),
          {.narration = "Orient_good.mp3", .prompt = PLAY},
          {.narration = "Orient_4.mp3", .prompt = WORDS},
          {.narration = "Orient_tryitnow.mp3", .prompt = WORDS},
          word.with("Orient_5.mp3", O::SPEAKER),
          word.with("can.mp3"),
          bed.with("Orient_6.mp3"),
          bed.with("", O::SPEAKER),
          bed.with("bed.mp3"),
          {.narration = "Orient_7.mp3", .until = O::GO, .prompt = GO, .picture = "arrow1.png", .at = TO_GO}};
}

}  // namespace om::assessment::orientELA
