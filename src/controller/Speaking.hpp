#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "controller/NumberSpeech.hpp"
#include "model/SoundCue.hpp"
#include "platform/Owner.hpp"
#include "platform/display/Ref.hpp"
#include "platform/drawing/Filter.hpp"
#include "view/task/Pulse.hpp"

namespace om {

class Sprite;

// What is spoken, with the objects that glow while it is heard: {"plus", {_sign}}.
struct Spoken {
  Spoken(std::string file, std::vector<Ref<Sprite>> with = {}, const Filter& in = SPOKEN_GLOW)
      : cues{{.file = std::move(file)}}, glowing(std::move(with)), glow(in) {}
  Spoken(SoundCue sound, std::vector<Ref<Sprite>> with = {}, const Filter& in = SPOKEN_GLOW)
      : cues{std::move(sound)}, glowing(std::move(with)), glow(in) {}
  // With all its sounds: 345 has two.
  static Spoken number(const std::string& number, std::vector<Ref<Sprite>> with = {}, bool closing = false,
                       NumberSpeech::Style style = NumberSpeech::Style::Plain);
  // So many of a thing, which is named next.
  static Spoken counting(int number, const std::string& thing, std::vector<Ref<Sprite>> with = {});

  std::vector<SoundCue> cues;  // {.pause = 0.5} is a silence
  std::vector<Ref<Sprite>> glowing;
  Filter glow;
};

// Speaks them after what is being spoken. The answer is the time until all is said. A sound that is missing shows no
// glow and delays none.
double speak(Owner& owner, const std::vector<Spoken>& words);

// What counting sounds like. After the last of its sounds it begins with the first again.
struct CountingSound {
  std::string name;
  int steps = 0;      // 0: always the same sound
  double pause = 0;   // after each, in seconds
  bool down = false;  // three dots: "dot4", "dot3", "dot2"
};
inline const CountingSound COUNT_DOTS{"dot", 10};
inline const CountingSound COUNT_TICKS{"line", 7};
inline const CountingSound COUNT_PARTS{"fractionTick"};

// So many short sounds. `each` is told the number of each, from 0, and how many seconds it lasts, as it starts. The
// answer is the time until all are counted.
double count(Owner& owner, int times, const CountingSound& sound, const std::function<void(int, double)>& each);

// A glow for so long, in a place of its own among the object's filters.
void glowFor(Owner& owner, const Ref<Sprite>& object, double seconds, const Filter& glow = SPOKEN_GLOW);

}  // namespace om
