#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// The text of a word problem above the rows of a task; the pupil can drag it out of the way.
class WordProblemController : public Sprite {
 public:
  // A usual problem ends above it; the rows of a task begin there.
  static constexpr double BOTTOM = 176;

  explicit WordProblemController(const std::string& markup, double width = 520);
};

}  // namespace om
