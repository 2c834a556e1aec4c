/*
 * Records drawing as paintings in the target image's queue instead of running Cairo at once. A
 * painting consists of the area it reaches, the matrix and clip of the moment, and a function that
 * makes the Cairo calls later, which is why these functions capture their values by copy. The
 * present place (matrix, flatness, clip) is saved, restored and changed here without touching
 * Cairo. When the canvas dies, the queue is finished or handed to another canvas that needs the
 * picture.
 */
#include "platform/drawing/Canvas.hpp"

#include <algorithm>
#include <cmath>

#include "platform/desktop/Store.hpp"
#include "platform/drawing/ChangedArea.hpp"

namespace om {

namespace {

using Pattern = std::unique_ptr<cairo_pattern_t, decltype(&cairo_pattern_destroy)>;

// Cairo gives up on a drawing for good when it meets a map without inverse, or one whose inverse enlarges more than its
// numbers can tell.
bool flat(const Matrix& matrix) {
  constexpr double LEAST = 1.0 / (1 << 15);
  const double determinant = matrix.a * matrix.d - matrix.b * matrix.c;
  const double most = std::max({std::abs(matrix.a), std::abs(matrix.b), std::abs(matrix.c), std::abs(matrix.d)});
  // The largest entry of the inverse is most / |determinant|, so this refuses enlargements of
  // 32768 and beyond: scales of 2 and 0.00001 give 0.00002 against 0.00006 and count as flat.
  // Written as a negation so that NaN counts as flat too.
  return !(std::abs(determinant) > LEAST * most) || !std::isfinite(determinant + matrix.tx + matrix.ty);
}

// For 0xFF8000 a shift of 16 gives 1, a shift of 8 about 0.5 and a shift of 0 gives 0.
double channel(Colour colour, unsigned shift) { return ((colour >> shift) & 0xFFU) / 255.0; }

void setPaint(cairo_t* cairo, const Paint& paint) {
  if (!paint.gradient) {
    cairo_set_source_rgba(cairo, channel(paint.colour, 16), channel(paint.colour, 8), channel(paint.colour, 0),
                          paint.alpha);
    return;
  }
  const Gradient& gradient = *paint.gradient;
  const Pattern pattern(cairo_pattern_create_linear(gradient.from.x, gradient.from.y, gradient.to.x, gradient.to.y),
                        cairo_pattern_destroy);
  for (const GradientStop& stop : gradient.stops) {
    cairo_pattern_add_color_stop_rgba(pattern.get(), stop.at, channel(stop.colour, 16), channel(stop.colour, 8),
                                      channel(stop.colour, 0), stop.alpha * paint.alpha);
  }
  cairo_pattern_set_extend(pattern.get(), gradient.repeats ? CAIRO_EXTEND_REPEAT : CAIRO_EXTEND_PAD);
  // Cairo takes its own reference, so the pattern may be released on return.
  cairo_set_source(cairo, pattern.get());
}

void setPath(cairo_t* cairo, const Path& path) {
  // Drops whatever path an earlier painting left behind.
  cairo_new_path(cairo);
  for (const auto& [kind, control1, control2, to] : path.steps()) {
    switch (kind) {
      case Path::Kind::Move:
        cairo_move_to(cairo, to.x, to.y);
        break;
      case Path::Kind::Line:
        cairo_line_to(cairo, to.x, to.y);
        break;
      case Path::Kind::Curve:
        cairo_curve_to(cairo, control1.x, control1.y, control2.x, control2.y, to.x, to.y);
        break;
      case Path::Kind::Close:
        cairo_close_path(cairo);
        break;
    }
  }
}

// Each curve lies between its ends and its control points.
Rect around(const Path& path) {
  if (path.empty()) return {};
  Point least = path.steps().front().to;
  Point most = least;
  const auto add = [&](Point point) {
    least = {std::min(least.x, point.x), std::min(least.y, point.y)};
    most = {std::max(most.x, point.x), std::max(most.y, point.y)};
  };
  for (const auto& [kind, control1, control2, to] : path.steps()) {
    if (kind == Path::Kind::Curve) {
      add(control1);
      add(control2);
    }
    add(to);
  }
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void setDashes(cairo_t* cairo, const std::vector<double>& dashes) {
  // Cairo puts the whole context into an error state for a negative length or for dashes that are
  // all zero. Such lists, and the empty one, are passed with count 0, which draws a solid line;
  // the negated comparison also catches NaN.
  const bool usable = std::none_of(dashes.begin(), dashes.end(), [](double length) { return !(length >= 0); }) &&
                      std::any_of(dashes.begin(), dashes.end(), [](double length) { return length > 0; });
  cairo_set_dash(cairo, dashes.data(), usable ? static_cast<int>(dashes.size()) : 0, 0);
}

}  // namespace

struct Canvas::State {
  // Where and how the next thing is drawn.
  struct Place {
    Matrix matrix;
    bool flat = false;  // everything is squeezed to nothing
    Ref<const Clip> clip;
  };
  struct Group {
    Place place;
    double alpha;
  };

  Image& target;
  Canvas* other = nullptr;  // that needs the picture
  Place place = {};
  std::vector<Place> saved = {};
  std::vector<Group> groups = {};

  // reach: around what it draws, in its own space.
  void paint(const Rect& reach, PaintQueue::Paint paint) {
    if (place.flat) return;
    target.store().open().add(place.matrix.map(reach).grown(1), place.matrix, place.clip, std::move(paint));
  }
  // Ignores flatness, unlike paint(): the push and the pop of a group must both be queued, or
  // Cairo's group stack would lose its balance.
  void paintAll(PaintQueue::Paint paint) {
    target.store().open().add(target.bounds(), {}, place.clip, std::move(paint));
  }
};

Canvas::Canvas(Image& target) : _state(std::make_unique<State>(State{target})) { target.store().alter(); }

Canvas::Canvas(Image& target, Canvas& other) : Canvas(target) { _state->other = &other; }

Canvas::~Canvas() {
  Image::Store& store = _state->target.store();
  // The other canvas is still collecting, so the unfinished queue becomes a source of its queue.
  // The other canvas must therefore outlive this one.
  if (_state->other && store.queue) {
    _state->other->_state->target.store().open().addSource(store.queue);
  } else {
    store.finish();
  }
}

void Canvas::save() { _state->saved.push_back(_state->place); }

void Canvas::restore() {
  // A restore without its save does nothing.
  if (_state->saved.empty()) return;
  _state->place = std::move(_state->saved.back());
  _state->saved.pop_back();
}

void Canvas::transform(const Matrix& matrix) {
  // Once flat, the place stays so until restore() or setTransform(), as no further matrix can undo
  // the squeezing. The new matrix stands on the right and so acts on points before the present one
  // does.
  if (!_state->place.flat) setTransform(_state->place.matrix * matrix);
}

void Canvas::setTransform(const Matrix& matrix) {
  _state->place.flat = flat(matrix);
  // A flat matrix is not kept; the last usable one stays in place.
  if (!_state->place.flat) _state->place.matrix = matrix;
}

void Canvas::clip(const Rect& rect) {
  auto& [matrix, flat, clip] = _state->place;
  // The new area is cut to that of the clip around it, so nested clips can only shrink. In a flat
  // place it is empty.
  const Rect outer = clip ? clip->pixels : _state->target.bounds();
  const Rect pixels = flat ? Rect{} : wholePixels(matrix.map(rect)).common(outer);
  // A new object linked to the outer clip, not a change to the old one, which saved places may
  // still share.
  clip = make<Clip>(Clip{clip, matrix, rect, pixels});
}

void Canvas::clear(const Rect& rect) {
  _state->paint(rect, [rect](cairo_t* cairo) {
    cairo_save(cairo);
    cairo_new_path(cairo);
    cairo_rectangle(cairo, rect.x, rect.y, rect.width, rect.height);
    // This operator erases to transparent; the save and restore around it keep it from affecting
    // later paintings.
    cairo_set_operator(cairo, CAIRO_OPERATOR_CLEAR);
    cairo_fill(cairo);
    cairo_restore(cairo);
  });
}

void Canvas::fill(const Path& path, const Paint& paint) {
  _state->paint(around(path), [path, paint](cairo_t* cairo) {
    setPath(cairo, path);
    setPaint(cairo, paint);
    cairo_fill(cairo);
  });
}

void Canvas::stroke(const Path& path, const Pen& pen) {
  // Mitred joints stand out by up to ten times the half width.
  const double beyond = pen.width * (pen.roundEnds ? 0.5 : 5);
  // A pen 4 wide adds 20 on each side with mitred joints and 2 with round ones.
  _state->paint(around(path).grown(beyond), [path, pen](cairo_t* cairo) {
    setPath(cairo, path);
    setPaint(cairo, pen.paint);
    cairo_set_line_width(cairo, pen.width);
    cairo_set_line_cap(cairo, pen.roundEnds ? CAIRO_LINE_CAP_ROUND : CAIRO_LINE_CAP_BUTT);
    cairo_set_line_join(cairo, pen.roundEnds ? CAIRO_LINE_JOIN_ROUND : CAIRO_LINE_JOIN_MITER);
    setDashes(cairo, pen.dashes);
    cairo_stroke(cairo);
  });
}

void Canvas::draw(const Image& image, const Rect& target, const Rect& part, double alpha, bool smooth) {
  const Rect from = part.empty() ? image.bounds() : part;
  // Maps the part, moved to the origin, onto the target: a part 10 wide on a target 20 wide is
  // scaled by 2. An image without width or height divides by zero here, and flat() below turns the
  // result away.
  const Matrix place =
      Matrix::translation(target.x, target.y) * Matrix::scale(target.width / from.width, target.height / from.height);
  if (flat(_state->place.matrix * place) || alpha <= 0) return;
  Image::Store& store = image.store();
  // The surface is about to be used as a source, so its pending paintings must be done first,
  // unless its queue is already a source of the target's.
  if (store.queue && !store.queue->isSourceOf(_state->target.store().open())) store.finish();
  // An image drawn onto itself would be read while it is being written, so the part is copied
  // first. The temporary canvas finishes the copy at the end of its statement, and alpha and
  // smoothing are applied just once, in the second drawing.
  if (&image == &_state->target) {
    Image copy(static_cast<int>(std::ceil(from.width)), static_cast<int>(std::ceil(from.height)));
    const Rect all{0, 0, from.width, from.height};
    Canvas(copy).draw(image, all, from, 1, false);
    return draw(copy, target, all, alpha, smooth);
  }
  // The painting holds its own reference, so the pixels outlive an Image that dies before the
  // queue runs, such as the copy above.
  const Ref<cairo_surface_t> surface(cairo_surface_reference(store.surface.get()), cairo_surface_destroy);
  _state->paint(target, [=](cairo_t* cairo) {
    cairo_save(cairo);
    const cairo_matrix_t map = cairoMatrix(place);
    cairo_transform(cairo, &map);
    cairo_new_path(cairo);
    cairo_rectangle(cairo, 0, 0, from.width, from.height);
    cairo_set_source_surface(cairo, surface.get(), -from.x, -from.y);
    cairo_pattern_t* source = cairo_get_source(cairo);
    // Beyond its edge the picture goes on as it ends there, else a stretched one would fade out.
    cairo_pattern_set_extend(source, CAIRO_EXTEND_PAD);
    cairo_pattern_set_filter(source, smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    if (alpha >= 1) {
      cairo_fill(cairo);
    } else {
      // cairo_fill takes no alpha of its own, so the rectangle becomes the clip and the picture is
      // painted through it.
      cairo_clip(cairo);
      cairo_paint_with_alpha(cairo, alpha);
    }
    cairo_restore(cairo);
  });
}

void Canvas::beginGroup(double alpha) {
  _state->groups.push_back({_state->place, alpha});
  _state->paintAll([](cairo_t* cairo) { cairo_push_group(cairo); });
}

void Canvas::endGroup() {
  if (_state->groups.empty()) return;
  // Back to the place of beginGroup(), so the pop is queued under the same clip as the push,
  // whatever was clipped in between.
  _state->place = _state->groups.back().place;
  _state->paintAll([alpha = _state->groups.back().alpha](cairo_t* cairo) {
    // The finished group is painted as a single picture, so alpha applies once even where its
    // shapes overlap.
    cairo_pop_group_to_source(cairo);
    cairo_paint_with_alpha(cairo, alpha);
  });
  _state->groups.pop_back();
}

}  // namespace om
