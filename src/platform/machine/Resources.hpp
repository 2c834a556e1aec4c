#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace om {

// The files that come with the program: "art/...", "fonts/...", "sounds/...", "settings.json".
class Resources {
 public:
  explicit Resources(std::string folder) : _folder(std::move(folder)) {}

  [[nodiscard]] bool has(std::string_view name) const;
  [[nodiscard]] std::vector<std::uint8_t> bytes(std::string_view name) const;  // empty when there is none
  [[nodiscard]] std::string text(std::string_view name) const;
  [[nodiscard]] bool complete() const;  // on a page the sounds come while the program already runs

 private:
  std::string _folder;
};

}  // namespace om
