#pragma once

#include <string>

namespace om {

class Sprite;

// What lies on the game board.

void drawPathTile(Sprite& picture, const std::string& member);  // "visitedRightDown", around the middle of its row
void drawStageMilestone(Sprite& picture, const std::string& member);  // "12done" or "12unvisited", 64 across
void drawMilestone(Sprite& picture, const std::string& member);       // "skillUnvisited", "focusCompletedGood" ...

}  // namespace om
