#pragma once

#include <vector>

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// Scrap paper: the pupil scribbles, takes back the last stroke, pulls it about by its rim. It begins hidden and keeps
// its strokes until it ends.
class sketchpad : public Sprite {
 public:
  sketchpad();

  void toggleCanvas();
  void showCanvas();  // at its own place, wherever it was pulled
  void hideCanvas();

 private:
  void addButtons();
  void beginStroke(Point at);
  void drawTo(Point at);
  void endStroke();
  void undoIt();
  [[nodiscard]] Point pointer() const;  // in its own space

  Ref<Sprite> _paper;
  std::vector<Ref<Sprite>> _strokes;
  std::vector<Point> _ink;  // of the piece of the stroke under way
  Ref<Sprite> _piece;
  bool _drawing = false;
};

}  // namespace om::assessment
