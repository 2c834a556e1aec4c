#pragma once

#include <string>

namespace om {

class Sprite;

void drawNumberBar(Sprite& picture, const std::string& value);
void drawBarPlace(Sprite& picture, const std::string& member);

}  // namespace om
