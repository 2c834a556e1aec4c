#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "model/SoundCue.hpp"
#include "platform/network/JsonForward.hpp"

// Spoken numbers, rounding, random orders and searches.
namespace om::GeneralUtil {

// The sound of a sign or of its word: "x" is "times". Any other text is its own sound.
[[nodiscard]] std::string signSound(std::string_view sign);
// The sounds of a number inside a sentence: 345 is pre_300, pre_45, and 2.05 is pre_2, point, pre_0, pre_5. At the end
// of one the voice falls: post_45.
[[nodiscard]] std::vector<std::string> numberSounds(const std::string& number, bool closing = false);
// All that any sentence needs to speak the number, to be loaded.
[[nodiscard]] std::vector<SoundCue> soundsOfNumber(const std::string& number);
// The cues that speak a whole number: 345 is pre_300, post_45. The first takes the prefix. A word is spoken as it is.
[[nodiscard]] std::vector<SoundCue> convertNumberToAudio(const std::string& number, int pos = 0,
                                                         const std::string& prefix = "pre_");

// Rounded to so many places, halves upwards. The second cuts what it rounds to 32 bits.
[[nodiscard]] double setPrecision(double number, int places);
[[nodiscard]] double roundDecimal(double number, int places);

// 0 to total - 1 in a random order. With lockFirst the 0 never comes first, unless it is alone.
[[nodiscard]] std::vector<int> getRandomList(int total, bool lockFirst = false);

// Whether a position is among these, as in a row's blanks.
[[nodiscard]] bool contains(const std::vector<int>& positions, std::ptrdiff_t position);

template <class T, class Element>
[[nodiscard]] std::vector<int> getAllIndices(const std::vector<T>& list, const Element& element) {
  std::vector<int> found;
  for (std::size_t i = 0; i < list.size(); ++i) {
    if (list[i] == element) found.push_back(static_cast<int>(i));
  }
  return found;
}

// The first record of the list with this value, where the number 5 equals the text "5"; a null when there is none.
[[nodiscard]] const Json& findObjectInArray(const Json& list, std::string_view property, const Json& value);
// "name = value,  " for each member.
[[nodiscard]] std::string objectToString(const Json& record);

}  // namespace om::GeneralUtil
