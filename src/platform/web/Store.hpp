#pragma once

#include "platform/drawing/Canvas.hpp"

namespace om {

struct Image::Store {
  int number;  // of the canvas element; see Canvas.js
};

}  // namespace om
