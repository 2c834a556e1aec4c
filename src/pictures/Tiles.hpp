#pragma once

#include <string>

namespace om {

class Sprite;

// The white card behind a number; the member tells how many letters it has room for.
void drawNumberTile(Sprite& picture, const std::string& member);
// The number on a trading circle, centred on its origin. "d" stands for the decimal point.
void drawTradedNumber(Sprite& picture, const std::string& member);
// 64 x 64, of the keypad: a digit, "Delete", or "Blank" for a place without one.
void drawKey(Sprite& picture, const std::string& member);
// What the values wait on, as wide as the stage, with a handle on top.
void drawTray(Sprite& picture, const std::string& member);

}  // namespace om
