#pragma once

#include "platform/Canvas.hpp"

namespace om {

struct Image::Store {
  int number;  // of the canvas element; see Canvas.js
};

}  // namespace om
