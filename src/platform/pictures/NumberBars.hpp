/*
 * Declares a function that takes a Sprite and a value as text.
 */
#pragma once

#include <string>

namespace om {

class Sprite;

void drawNumberBar(Sprite& picture, const std::string& value);

}  // namespace om
