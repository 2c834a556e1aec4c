#pragma once

#include <string>
#include <vector>

#include "controller/task/types/fractions/PartsSentence.hpp"
#include "model/SoundCue.hpp"

// The narration files of tasks with fraction and decimal bars.
namespace om::fractions::speech {

// "3_4"; above one whole in two words: "pre_5", "fourths".
[[nodiscard]] std::vector<std::string> nameOf(const Parts& amount);
// "fourths"; empty when there is no word for such parts.
[[nodiscard]] std::string partsWord(int denominator);

// All that a task with this sentence may say.
[[nodiscard]] std::vector<SoundCue> soundsOf(const Terms& terms);
// An amount with its two numbers; a whole number is one of uncut bars.
[[nodiscard]] std::vector<SoundCue> soundsOf(const Parts& amount);

}  // namespace om::fractions::speech
