#pragma once

#include <string>

#include "platform/drawing/Geometry.hpp"

namespace om {

class Sprite;

// Lengths of the pictures of number bars, so chosen that bars put on, before or beside each other fit: three on five is
// as high as eight, and two tens before three look like fifty.
namespace barMeasures {
inline constexpr double WIDTH = 60;
inline constexpr double UNIT = 34;
inline constexpr double FRAME = 4;  // above and below the units of a column
inline constexpr double TEN_HEIGHT = 10 * UNIT + 2 * FRAME;
inline constexpr Point NEXT_TEN{6.25, 7};
inline constexpr Point NEXT_HUNDRED{58, 4};
inline constexpr Point NEXT_THOUSAND{20, 2};
}  // namespace barMeasures

void drawNumberBar(Sprite& picture, const std::string& value);

}  // namespace om
