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
  // Whatever is drawn now is as for a picture of this size, but is not seen.
  void aim(int width, int height);
  // A scene that has been started; all of the picture.
  void draw(Scene& scene, Image& picture);

 private:
  HiddenGraphics();
  void readTurned(Image& picture) const;

  void* _display = nullptr;
  void* _context = nullptr;
  unsigned _frame = 0;
  unsigned _colours = 0;
  unsigned _depth = 0;
  int _width = 0;
  int _height = 0;
  bool _likePictures = false;  // can be read from the top, and blue first, as pictures are
  void (*_turn)(unsigned target, unsigned name, int value) = nullptr;
};

}  // namespace om
