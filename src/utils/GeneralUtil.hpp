#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "platform/network/JsonForward.hpp"

// Rounding, random orders and searches.
namespace om::GeneralUtil {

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
