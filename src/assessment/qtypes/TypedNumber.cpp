/*
 * Edits a typed number key by key: a second point and keys past the limit are dropped, and
 * "delete" on an empty text does nothing.
 */
#include "assessment/qtypes/TypedNumber.hpp"

#include <algorithm>

namespace om::assessment {

TypedNumber::TypedNumber(const std::vector<std::string>& answers) {
  // Answers "12" and "3.75" give a limit of 5.
  for (const auto& answer : answers) _limit = std::max(_limit, answer.size() + 1);
}

void TypedNumber::press(const std::string& key) {
  if (key == "delete") {
    if (!_text.empty()) _text.pop_back();
    return;
  }
  const bool secondPoint = key == "." && _text.find('.') != std::string::npos;
  if (!secondPoint && _text.size() < _limit) _text += key;
}

}  // namespace om::assessment
