#pragma once

#include "platform/drawing/Filter.hpp"

namespace om {

class Sprite;

inline constexpr Filter HOVER_GLOW{.colour = 0xFFFFFF, .blurX = 16, .blurY = 16, .quality = 3};

// The object glows white while the pointer is over it.
void glowUnderPointer(Sprite& object);

}  // namespace om
