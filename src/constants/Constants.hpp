#pragma once

#include <array>
#include <string_view>

namespace om {

// Whether a slot shows plus and minus buttons that add or remove a copy.
enum class ItemMode : char { Normal, Multiplication };

enum class Side : char { Left, Right };

// The fixed values of the layout.
struct Constants {
  static constexpr double STAGE_WIDTH = 1024;
  static constexpr double STAGE_HEIGHT = 768;

  // Number bars.
  static constexpr double BAR_SCALE = 0.48;
  static constexpr double BAR_FILL_BORDER = 3;  // between a bar and its slot
  static constexpr double BAR_SPACER = 12;      // between groups of bars
  static constexpr double BAR_MAX_HEIGHT = 277;
  static constexpr double TENS_Y_ADJUST = BAR_SCALE * 7;

  static constexpr double STANDARD_DELAY = 0.5;  // seconds; a step of a jump on the number lines

  // The words for the signs; see StringUtil::sign.
  static constexpr std::array<std::string_view, 10> SIGNS = {"divide",   "equals",    "greater",    "less",    "minus",
                                                             "multiply", "notEquals", "notGreater", "notLess", "plus"};
};

}  // namespace om
