#pragma once

#include <cstdint>
#include <vector>

#include "platform/drawing/Canvas.hpp"

namespace om {

// The stage's picture as a texture over the whole window, transparent where nothing is drawn. Needs OpenGL ES 2.
class StageLayer {
 public:
  StageLayer();
  ~StageLayer();
  StageLayer(const StageLayer&) = delete;
  StageLayer& operator=(const StageLayer&) = delete;

  void update(const Image& picture, const Rect& part);  // the part that has changed
  void draw() const;

 private:
  unsigned _program;
  unsigned _corners = 0;
  unsigned _texture = 0;
  int _width = 0;
  int _height = 0;
  std::vector<std::uint32_t> _rows;
};

}  // namespace om
