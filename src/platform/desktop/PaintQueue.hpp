#pragma once

#include <cairo.h>

#include <functional>
#include <vector>

#include "platform/display/Ref.hpp"
#include "platform/drawing/Geometry.hpp"

namespace om {

// Nothing is drawn beyond the rectangle, nor beyond those around it.
struct Clip {
  Ref<const Clip> outer;
  Matrix matrix;
  Rect rect;
  Rect pixels;  // all that may be drawn on
};

// What is yet to be drawn on a picture. It is laid down at once, in bands that fit into a processor's own memory, and
// by all processors.
class PaintQueue {
 public:
  using Paint = std::function<void(cairo_t*)>;

  // fresh: nothing has been drawn on it yet.
  PaintQueue(cairo_surface_t* picture, bool fresh)
      : _picture(cairo_surface_reference(picture), cairo_surface_destroy), _fresh(fresh) {}

  // reach: the pixels that it may change.
  void add(const Rect& reach, const Matrix& matrix, const Ref<const Clip>& clip, Paint paint);
  // A picture that this one is drawn from, and that nobody needs before.
  void addSource(const Ref<PaintQueue>& source);
  [[nodiscard]] bool isSourceOf(const PaintQueue& other) const { return _user == &other; }
  void carryOut();

 private:
  struct Entry {
    Rect reach;
    Matrix matrix;
    Ref<const Clip> clip;
    Paint paint;
  };
  struct Band {
    const PaintQueue* queue;
    int top;
    int bottom;
  };
  void paintSources();
  void addBands(std::vector<Band>& bands) const;
  void paint(const Band& band) const;
  static void paintAll(const std::vector<Band>& bands);

  Ref<cairo_surface_t> _picture;
  bool _fresh;
  Rect _reach;  // of all
  std::vector<Entry> _entries;
  std::vector<Ref<PaintQueue>> _sources;
  const PaintQueue* _user = nullptr;
};

[[nodiscard]] inline cairo_matrix_t cairoMatrix(const Matrix& matrix) {
  return {matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty};
}

}  // namespace om
