#pragma once

#include <string>

namespace om {

class Sprite;

// The assessment's pictures that are stretched: corners, edges and feet keep their size.
void drawAnswerCard(Sprite& picture, const std::string& member);
void drawGround(Sprite& picture, const std::string& member);

// The keypad for typed numbers. Its keys are children: "key0" to "key9", "deletekey" and "decimalkey".
void drawNumberPad(Sprite& picture, const std::string& member);

}  // namespace om
