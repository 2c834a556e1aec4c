#pragma once

#include <map>
#include <optional>
#include <string>

#include "platform/Listeners.hpp"
#include "platform/display/Sprite.hpp"
#include "platform/drawing/Recolouring.hpp"

namespace om {

// How an object shows in its parent, besides its place and alpha.
struct Sprite::Look {
  std::map<std::string, Filter> filters;
  std::optional<Rect> window;
  std::optional<Rect> scaleGrid;
  Recolouring colours;

  friend bool operator==(const Look&, const Look&) = default;
};

// What only some sprites have, kept apart so that the thousands of plain ones stay small. For the platform's own code.
struct Sprite::Extras {
  std::string name;
  Look look;
  std::map<Pointer, Listeners<PointerEvent>> listeners;
};

}  // namespace om
