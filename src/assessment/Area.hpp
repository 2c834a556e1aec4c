#pragma once

#include "platform/drawing/Geometry.hpp"

// Where things stand in the area of an assessment.
namespace om::assessment::area {

inline constexpr double WIDTH = 1022;
inline constexpr double HEIGHT = 708;
inline constexpr double TO_THE_TOP_BAR = 8;  // free above it in the application
inline constexpr double BORDER = 40;         // left, right and at the foot
inline constexpr double TOP = 76;
inline constexpr double TEXT_WIDTH = WIDTH - 2 * BORDER;
inline constexpr double PASSAGE_SHARE = 0.63;  // of that width, for a text beside a question
inline constexpr double GAP = 30;
inline constexpr double LEAST_GAP = 15;
inline constexpr double LARGEST_GAP = 80;
inline constexpr double WELL = 230;            // height of the band that holds answers to pick from
inline constexpr Rect NEXT{918, 628, 96, 72};  // the button; above every question
inline constexpr Point PASSAGE{20, TOP};
inline constexpr Point ABOVE_PASSAGE{35, 36};  // the top of its speaker, in the middle; nothing scrolls there
inline constexpr Rect BESIDE_PASSAGE{688, TOP, 294, HEIGHT - BORDER - TOP};
inline constexpr double ABOVE_NEXT = 620;  // foot of what would lie under it otherwise

}  // namespace om::assessment::area
