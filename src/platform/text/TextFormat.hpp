#pragma once

#include <string>

#include "platform/drawing/Paint.hpp"

namespace om {

enum class Align : char { Left, Centre, Right };

struct TextFormat {
  std::string font = "Open Sans";  // an unknown one falls back to this
  double size = 12;
  Colour colour = 0;
  bool bold = true;
  bool italic = false;
  Align align = Align::Left;
  double leading = 0;  // added between lines

  friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

}  // namespace om
