#pragma once

#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "model/SoundCue.hpp"

// What is spoken of a number-bar task. Numbers are named in some task types; the others have a tone for each bar.
namespace om::BarSpeech {

[[nodiscard]] bool namesNumbers(int taskType);

// The values of a row, told as a sentence. `task` decides whether tones rise or fall.
[[nodiscard]] std::vector<SoundCue> sentence(const std::vector<std::string>& values, int taskType,
                                             const Sentence& task);
// All that sentences, blanks and comments of this task may need. fills: the positions of the blanks.
[[nodiscard]] std::vector<SoundCue> soundsOf(const Sentence& task, int taskType, const std::vector<int>& fills);

}  // namespace om::BarSpeech
