#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "model/SoundCue.hpp"

// How numbers and signs are spoken: the one place that knows the names of their sounds.
namespace om::NumberSpeech {

enum class Style : char {
  Plain,   // 2.05: "two point zero five"
  InParts  // "two and five hundredths"
};

// The sounds of a number: 345 is pre_300, pre_45; 3/4 is 3_4; 7/4 is pre_7, fourths; "2 1/4" is pre_2, and, 1_4. Where
// it closes a sentence the voice falls: post_45. A sign is its word, and any other text its own sound. Spanish and
// British English have small words of their own in it.
[[nodiscard]] std::vector<std::string> of(const std::string& text, bool closing = false, Style style = Style::Plain);
// A number before what is counted, which Spanish hears: "un décimo" and "una parte" are not "uno".
[[nodiscard]] std::vector<std::string> counting(int number, std::string_view thing);
// What stands in for a sound that a server may lack: pre_100 for "ciento", pre_1 for pre_1un. Else the file itself.
[[nodiscard]] std::string usual(const std::string& file);
// All that `of` can answer for it: what is loaded is what is spoken.
[[nodiscard]] std::vector<SoundCue> toLoad(const std::string& text, Style style = Style::Plain);

[[nodiscard]] bool isSpokenIn(std::string_view language);  // "spanish", "british"
// "x" is "times".
[[nodiscard]] std::string sign(std::string_view sign);
// What so many parts of a whole are called: "fourths", "hundredths"; empty when there is no word for them.
[[nodiscard]] std::string partsWord(int denominator);

}  // namespace om::NumberSpeech
