/*
 * Builds the mathematics script for Orientation: the green button is pressed and glides away, the
 * play button is explained and tried, scrap paper is mentioned, and the green button ends it.
 * Steps that share a prompt are copies of one template with another narration.
 */
#include "assessment/sound/orient.hpp"

namespace om::assessment::orient {

namespace {

constexpr const char* PLAY = "You can always get directions by pressing the play button.";
constexpr const char* PAPER = "You may need scrap paper for some questions. Make sure you have paper and a pencil.";
constexpr const char* GO = "Press the green button to continue.";

}  // namespace

std::vector<Orientation::Step> script() {
  using O = Orientation;
  constexpr auto BESIDE = O::Beside::Play;
  const O::Step play{.prompt = PLAY, .beside = BESIDE};
  const O::Step pointed{.prompt = PLAY, .beside = BESIDE, .picture = "arrow2.png", .at = {45, 260}};
  const O::Step paper{.prompt = PAPER, .beside = BESIDE};
  const O::Step go{.prompt = GO, .beside = BESIDE, .picture = "arrow1.png", .at = {800, 520}};
  // The second and third entry are what a quick lesson consists of, so they keep these places.
  // SAID | GO lets the green button cut the words about paper short.
  return {{.narration = "Orient_Welcome.mp3"},
          {.narration = "Orient_1math.mp3", .until = O::GO},
          {.until = O::AFTER_GLIDE},
          {.narration = "Orient_5.mp3"},
          play.with("Orient_3math.mp3"),
          play.with("Tryitnow.mp3"),
          pointed.with("Orient_3amath.mp3", O::PLAY),
          pointed.with("Orient_5.mp3", O::SAID | O::PLAY),
          paper.with("Orient_6.mp3", O::SAID | O::GO),
          go.with("Orient_1math.mp3", O::GO)};
}

}  // namespace om::assessment::orient
