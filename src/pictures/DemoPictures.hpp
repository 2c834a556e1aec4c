#pragma once

#include <string>

namespace om {

class Sprite;

// "1" to "6": the button of a section of the stages, with their emblems.
void drawDemoMenuButton(Sprite& picture, const std::string& member);

}  // namespace om
