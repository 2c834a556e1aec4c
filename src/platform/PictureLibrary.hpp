#pragma once

#include "platform/Resources.hpp"

namespace om {

// The pictures that come with the program, read when they are first asked for.
class PictureLibrary {
 public:
  explicit PictureLibrary(const Resources& resources) : _resources(&resources) {}

 private:
  const Resources* _resources;
};

}  // namespace om
