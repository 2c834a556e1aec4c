/*
 * Turns words, numbers and counted steps into lists of sound cues and hands them to
 * AudioController::play, whose answer is passed back to the caller. What has to happen on screen
 * hangs on the `heard` callback of a cue, which gets the length of its sound and is tied to the
 * owner's life.
 */
#include "controller/Speaking.hpp"

#include "controller/AudioController.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

namespace {

const char* const SLOT = "spoken";

Spoken together(const std::vector<std::string>& files, std::vector<Ref<Sprite>> with) {
  Spoken spoken("", std::move(with));
  // The constructor has put in a cue for the empty name; it must go, or it would come before the
  // real sounds.
  spoken.cues.clear();
  for (const auto& file : files) spoken.cues.push_back({.file = file});
  return spoken;
}

}  // namespace

Spoken Spoken::number(const std::string& number, std::vector<Ref<Sprite>> with, bool closing,
                      NumberSpeech::Style style) {
  return together(NumberSpeech::of(number, closing, style), std::move(with));
}

Spoken Spoken::counting(int number, const std::string& thing, std::vector<Ref<Sprite>> with) {
  return together(NumberSpeech::counting(number, thing), std::move(with));
}

double speak(Owner& owner, const std::vector<Spoken>& words) {
  std::vector<SoundCue> cues;
  for (const Spoken& word : words) {
    for (const SoundCue& sound : word.cues) {
      SoundCue& cue = cues.emplace_back(sound);
      // Without objects to glow, a cue keeps the `heard` it came with; otherwise that is replaced
      // below.
      if (word.glowing.empty()) continue;
      // Objects and glow are copied, as the cue may be heard after `words` is gone. Each sound of
      // a word starts its own glow: 345 glows for pre_300, then for pre_45.
      cue.heard = {owner.life(), [&owner, objects = word.glowing, glow = word.glow](double seconds) {
                     for (const auto& object : objects) glowFor(owner, object, seconds, glow);
                   }};
    }
  }
  return AudioController::play(cues);
}

double count(Owner& owner, int times, const CountingSound& sound, const std::function<void(int, double)>& each) {
  std::vector<SoundCue> cues;
  for (int i = 0; i < times; ++i) {
    const int step = sound.down ? times - i : i;
    // With 10 steps, i = 0 gives dot1 and i = 10 gives dot1 again. Counting three down, the steps
    // 3, 2, 1 give dot4, dot3, dot2, while `each` is still told 0, 1, 2.
    const std::string file = sound.steps > 0 ? sound.name + std::to_string(step % sound.steps + 1) : sound.name;
    cues.push_back({.file = file, .heard = {owner.life(), [each, i](double seconds) { each(i, seconds); }}});
    // The pause also follows the last sound.
    if (sound.pause > 0) cues.push_back({.pause = sound.pause});
  }
  return AudioController::play(cues);
}

void glowFor(Owner& owner, const Ref<Sprite>& object, double seconds, const Filter& glow) {
  object->setFilter(SLOT, glow);
  owner.after(seconds, [object] { object->removeFilter(SLOT); });
}

}  // namespace om
