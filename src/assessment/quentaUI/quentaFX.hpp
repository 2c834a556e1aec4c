#pragma once

#include "platform/drawing/Filter.hpp"

// The one set of glows and shadows. What can be carried has two at once: a slot for each.
namespace om::assessment::quentaFX {

inline constexpr Filter HOVER{.colour = 0x0033FF, .alpha = 0.85, .blurX = 8, .blurY = 8};
inline constexpr Filter SELECT{.colour = 0x0033FF, .blurX = 16, .blurY = 16, .strength = 4};
inline constexpr Filter AUDIO_HILITE{.colour = 0xFF9900, .blurX = 8, .blurY = 8};
inline constexpr Filter DRAGGABLE_HILITE{.colour = 0xFFFFFF, .blurX = 10, .blurY = 10};
inline constexpr Filter HOVER_DRAGGABLE{.colour = 0x309DF2, .alpha = 0.85, .blurX = 8, .blurY = 8};
inline constexpr Filter DRAGGABLE_SHADOW{
    .colour = 0x999999, .blurX = 4, .blurY = 4, .strength = 1, .distance = 4, .angle = 45};
inline constexpr Filter DRAG{
    .colour = 0x333333, .alpha = 0.4, .blurX = 4, .blurY = 4, .strength = 1, .distance = 15, .angle = 45};

}  // namespace om::assessment::quentaFX
