#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>

namespace om::assessment {

// An item as the server describes it: texts by name. What is missing reads as the empty text.
class Item {
 public:
  explicit Item(std::map<std::string, std::string> fields) : _fields(std::move(fields)) {}

  [[nodiscard]] const std::string& text(const std::string& field) const {
    static const std::string NOTHING;
    const auto found = _fields.find(field);
    return found == _fields.end() ? NOTHING : found->second;
  }
  [[nodiscard]] bool has(const std::string& field) const { return _fields.contains(field); }  // even if it is empty

 private:
  std::map<std::string, std::string> _fields;
};

[[nodiscard]] inline bool isPicture(std::string_view content) {
  return content.find(".png") != std::string_view::npos || content.find(".jpg") != std::string_view::npos;
}

}  // namespace om::assessment
