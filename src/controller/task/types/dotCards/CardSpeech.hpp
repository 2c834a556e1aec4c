#pragma once

#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/dotCards/CardTask.hpp"
#include "model/SoundCue.hpp"
#include "utils/Place.hpp"

// What is spoken of a task with dot cards.
namespace om::CardSpeech {

// A finished sentence. Decimals are read digit by digit: "two point three five".
[[nodiscard]] std::vector<SoundCue> sentence(const std::vector<std::string>& values);

// A sound, and the places whose cards are meant by it.
struct Named {
  std::string file;
  std::vector<Place> places = {};
};
// The places of a number one by one: "three ones, two tenths". It ends with the first one that was built differently.
[[nodiscard]] std::vector<Named> places(const std::string& asked, const std::string& built);
// The number as it is called: "three and twenty-five hundredths".
[[nodiscard]] std::vector<Named> decimal(const std::string& number);

// How each dot must change when it is multiplied by this power of ten. `numbers`: they, not dots, are asked for.
[[nodiscard]] std::vector<std::string> powerOfTen(double multiplier, bool division, bool numbers);

// All of the above and of the comments on an answer, to be loaded.
[[nodiscard]] std::vector<SoundCue> soundsOf(const Sentence& sentence, const CardTask& task);

}  // namespace om::CardSpeech
