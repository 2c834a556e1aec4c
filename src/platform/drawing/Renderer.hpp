#pragma once

#include <memory>

#include "platform/display/Sprite.hpp"
#include "platform/drawing/Canvas.hpp"

namespace om {

// Draws the display tree. Pictures, texts and groups that stay as they are are kept as bitmaps at the size shown, and
// only the part of the window in which something changed is drawn again.
class Renderer {
 public:
  Renderer();
  ~Renderer();

  // Brings the picture of the window up to date; the places drawn anew, in pixels.
  std::vector<Rect> draw(Stage& stage, Image& window);
  // Something has stopped moving, and is yet to be drawn as it should be; or bitmaps are yet to be made ahead.
  [[nodiscard]] bool restless() const;

  // One object with all that is in it, unclipped, as it is without its own place, scale, alpha and filters.
  static Ref<Image> capture(Sprite& object, const Rect& part, double scale, bool transparent);

 private:
  struct Shown;         // what is remembered of each object
  class AlikeDrawings;  // shares bitmaps of what copies draw
  class Tracker;        // finds what has changed
  class Painter;        // draws it
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace om
