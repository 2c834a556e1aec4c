#pragma once

#include "platform/Resources.hpp"

namespace om {

// The fonts that come with the program.
class Fonts {
 public:
  explicit Fonts(const Resources& resources) : _resources(&resources) {}

 private:
  const Resources* _resources;
};

}  // namespace om
