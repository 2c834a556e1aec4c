#pragma once

#include <string>

#include "pictures/Tones.hpp"

namespace om {

class Sprite;

// The badge book's sheets, and the badges on them that differ by a number. A badge is 240 x 240.

void drawPointsBadge(Sprite& picture, const std::string& member);
void drawMasteryBadge(Sprite& picture, const std::string& member);  // with 1 to 4 stars
void drawGoalSheet(Sprite& picture, const std::string& member);     // 800 x 600 around its middle

// The stars of a mastery level's badge.
[[nodiscard]] int masteryStars(int level);
[[nodiscard]] const tones::Place& masteryTone(int stars);

}  // namespace om
