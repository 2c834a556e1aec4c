#pragma once

#include <string>
#include <vector>

namespace om::assessment {

// What the pupil has typed on a keypad: digits and at most one point.
class TypedNumber {
 public:
  // As long as the longest answer, and one more so that the length tells nothing.
  explicit TypedNumber(const std::vector<std::string>& answers);

  void press(const std::string& key);  // "0" to "9", "." or "delete"
  void clear() { _text.clear(); }
  [[nodiscard]] const std::string& text() const { return _text; }
  [[nodiscard]] std::size_t limit() const { return _limit; }

 private:
  std::string _text;
  std::size_t _limit = 1;
};

}  // namespace om::assessment
