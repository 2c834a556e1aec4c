#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace om {

// What a user does with the program, one step a line: words between blanks, or in double quotes; # begins a remark.
struct Script {
  struct Line {
    int number;
    std::vector<std::string> words;
  };
  std::vector<Line> lines;

  static Script read(std::string_view text);
};

}  // namespace om
