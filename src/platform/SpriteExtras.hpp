#pragma once

#include <map>
#include <optional>
#include <string>

#include "platform/Listeners.hpp"
#include "platform/Sprite.hpp"

namespace om {

// What only some sprites have, kept apart so that the thousands of plain ones stay small. For the platform's own code.
struct Sprite::Extras {
  std::string name;
  std::map<std::string, Filter> filters;
  std::optional<Rect> window;
  std::optional<Rect> scaleGrid;
  Colour tint = 0;
  double tintAmount = 0;
  int redOffset = 0;
  int greenOffset = 0;
  int blueOffset = 0;
  std::map<Pointer, Listeners<PointerEvent>> listeners;
};

}  // namespace om
