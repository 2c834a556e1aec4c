#pragma once

#include <string>

namespace om {

class Sprite;

// What things in space are covered with, on the board and in mastery rounds.

void drawLevelFace(Sprite& picture, const std::string& member);   // 64 x 64, of a mastery level
void drawBoxFace(Sprite& picture, const std::string& member);     // 256 x 256, of a question's box
void drawSoftShadow(Sprite& picture, const std::string& member);  // 200 x 150, beneath something round or square
void drawSpark(Sprite& picture, const std::string& member);       // 64 x 64 around its middle

}  // namespace om
