#pragma once

#include <string>

#include "utils/TextField.hpp"

namespace om {

// What the tiles of numbers, of number lines and of blanks are made of.

inline constexpr double TILE_SIZE = 64;

// The picture of a sign or a comparison model; empty for what is written as text.
[[nodiscard]] std::string symbolPicture(const std::string& symbol);

// An empty square whose corners stay as they are when it is stretched.
[[nodiscard]] Ref<Sprite> makeBlankTile(Colour colour, double alpha);

// The number on a tile, centred on a background of this width.
[[nodiscard]] Ref<TextField> makeTileText(const std::string& text, double backgroundWidth);

}  // namespace om
