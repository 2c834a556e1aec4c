#pragma once

#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"

namespace om {

// OpenGL ES 2 without a window. Where no graphics card is, the processor draws scenes into pictures with it, and a
// window needs no OpenGL of its own; tests and scripts see scenes this way too.
class HiddenGraphics {
 public:
  // Opened when first asked for, and never closed: scenes give things back to it until the program ends. Ready for the
  // thread that asks.
  static HiddenGraphics& instance();
  void letGo();  // so that another thread can ask

  [[nodiscard]] bool open() const { return _context != nullptr; }
  // Whatever is drawn now is as for a picture of this size.
  void aim(int width, int height);
  // A scene that has been started. Tells where the picture differs from the last one.
  Rect draw(Scene& scene, int width, int height);
  // What was drawn, into a picture of that size; `part` is in whole pixels.
  void copy(Image& picture, const Rect& part) const;

 private:
  HiddenGraphics();

  void* _display = nullptr;
  void* _context = nullptr;
  unsigned _frame = 0;
  unsigned _colours = 0;
  unsigned _depth = 0;
  int _width = 0;
  int _height = 0;
  const Scene* _drawn = nullptr;  // the last one; only to be compared
  bool _likePictures = false;     // can be read from the top, and blue first, as pictures are
  void (*_turn)(unsigned target, unsigned name, int value) = nullptr;
};

}  // namespace om
