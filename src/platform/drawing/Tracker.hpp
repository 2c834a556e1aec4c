#pragma once

#include "platform/drawing/ChangedArea.hpp"
#include "platform/drawing/Shown.hpp"

namespace om {

// Goes through the display tree beside what was shown last, notes what has changed and where that can be seen.
class Renderer::Tracker {
 public:
  // scale: pixels to a unit of the stage. time: counts the window's drawings.
  Tracker(ChangedArea& changes, double scale, unsigned time) : _changes(changes), _scale(scale), _time(time) {}

  // The topmost object, whose own place in a container does not count.
  void followTop(Shown& shown, const Sprite& sprite, const Matrix& place);

 private:
  // Where the things in an object stand, and what lies between them and the window.
  struct Place {
    const Place* container = nullptr;
    Matrix matrix;
    double reach = 0;                           // of the object's filters
    std::optional<Rect> window = std::nullopt;  // in pixels
    bool marked = false;                        // all of it is drawn again anyway
    bool reshaped = false;                      // it grows, shrinks or turns
  };

  void follow(Shown& shown, const Sprite& sprite, const Place& container);
  bool place(Shown& shown, const Matrix& matrix, const Place& container);
  bool settle(Shown& shown, const Place& container);
  static void takeLook(Shown& shown, const Sprite::Look& look);
  [[nodiscard]] double ownReach(const Sprite::Look& look) const;
  void followInside(Shown& shown, const Sprite& sprite, const Place& place);
  void followDrawing(Shown& shown, const Sprite& sprite, const Place& place);
  void matchChildren(Shown& shown, const Sprite& sprite, const Place& place);
  static Rect seen(Rect pixels, const Place& place);
  void mark(const Rect& pixels, const Place& place);

  ChangedArea& _changes;
  double _scale;
  unsigned _time;
  double _settling = 0;  // estimated microseconds for what has come to rest in this drawing
};

}  // namespace om
