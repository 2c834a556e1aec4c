#pragma once

#include "platform/drawing/AlikeDrawings.hpp"
#include "platform/drawing/NineSlice.hpp"
#include "platform/drawing/Shown.hpp"

namespace om {

// Draws what the tracker has gone through, from the bitmaps kept of it where that is quicker.
class Renderer::Painter {
 public:
  struct Memory {
    std::size_t limit = 0;    // the bytes that bitmaps may take together
    std::size_t largest = 0;  // that one may take
    std::size_t used = 0;
    AlikeDrawings alike = {};
  };

  // scale: pixels to a unit of the stage. time: counts the window's drawings.
  Painter(Memory& memory, double scale, unsigned time) : _memory(memory), _scale(scale), _time(time) {}

  // Everything in the object, as far as it lies in those parts of the image. keeps: makes bitmaps for later drawings.
  void paint(Image& image, const std::vector<Rect>& parts, Shown& shown, Sprite& sprite, const Matrix& place,
             bool keeps);
  // Makes some of the bitmaps that the object's parts will want when they are next drawn, in sight or not; only small
  // ones when much else is drawn in this turn. Whether it has gone through all.
  bool prepare(const Rect& window, Shown& shown, Sprite& sprite, const Matrix& place, bool busy);

 private:
  struct Target {
    Image& image;
    Canvas& canvas;
    Rect size;
    Rect part;           // nothing needs to be drawn outside
    bool keeps = false;  // new bitmaps; not while all goes into one anyway
  };

  void draw(const Target& target, Shown& shown, Sprite& sprite, const Matrix& container);
  void drawPlaced(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place);
  [[nodiscard]] bool lasts(const Target& target, Shown& shown, const Matrix& place, const Rect& pixels) const;
  void drawWithEffects(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place);
  static bool covers(const Rect& part, const Shown& shown, const Sprite& sprite, const Matrix& container);
  static bool coversInside(const Rect& part, const Shown& shown, const Sprite& sprite, const Matrix& place);
  static std::size_t topCover(const Rect& part, const Shown& shown, const Sprite& sprite, const Matrix& place);
  void drawInside(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place);
  void drawOwn(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place, double alpha);
  [[nodiscard]] bool worthKeeping(const Shown& shown, const Rect& pixels) const;
  const Kept& keepOwn(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place);
  bool takeAlike(Shown& shown, const Sprite& sprite, const Matrix& place);
  void prepareIn(const Target& target, double filled, Shown& shown, Sprite& sprite, const Matrix& place);
  void prepareOwn(const Target& target, double filled, Shown& shown, Sprite& sprite, const Matrix& place);
  void prepareWhole(const Target& target, double filled, Shown& shown, Sprite& sprite, const Matrix& place);
  bool mayKeep(const Rect& pixels, double filled, double cost);
  static const Graphics::Shape* singleShape(const Sprite& sprite);
  static void paintOwn(Canvas& canvas, const Shown& shown, Sprite& sprite, const Matrix& place);
  static void paintStretched(Canvas& canvas, Sprite& sprite, const Matrix& place, const NineSlice& slice);
  template <class Draw>
  static void layer(const Target& target, double alpha, Draw draw);

  Matrix keepWhole(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place);
  template <class Draw>
  void keep(std::optional<Kept>& slot, const Target& target, const Matrix& place, const Rect& pixels, const Rect& size,
            Draw draw);
  void updateEffects(Shown& shown) const;
  [[nodiscard]] bool fits(const Rect& pixels) const;

  Memory& _memory;
  double _scale;
  unsigned _time;
  std::size_t _made = 0;  // bytes of new bitmaps of what objects draw themselves

  // While bitmaps are made ahead:
  double _ahead = 0;      // microseconds spent on them
  bool _busy = false;     // only small ones
  bool _waiting = false;  // some must wait for a later turn
};

}  // namespace om
