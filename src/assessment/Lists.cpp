/*
 * Cuts a text at each separator and trims the parts; there is at least one, so "" gives one empty
 * part and "a,,b" three.
 */
#include "assessment/Lists.hpp"

#include "platform/Numbers.hpp"

namespace om::assessment {

std::vector<std::string> split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  while (true) {
    const auto end = text.find(separator);
    parts.emplace_back(trimmed(text.substr(0, end)));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

}  // namespace om::assessment
