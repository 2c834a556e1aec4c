#pragma once

#include <string>
#include <vector>

#include "controller/task/types/fractions/PartsSentence.hpp"
#include "model/SoundCue.hpp"

// The narration files of tasks with fraction and decimal bars.
namespace om::fractions::speech {

// "3/4"; uncut bars are whole numbers.
[[nodiscard]] std::string textOf(const Parts& amount);
// All that a task with this sentence may say.
[[nodiscard]] std::vector<SoundCue> soundsOf(const Terms& terms);
// An amount with its two numbers.
[[nodiscard]] std::vector<SoundCue> soundsOf(const Parts& amount);

}  // namespace om::fractions::speech
