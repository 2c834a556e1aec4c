#include "platform/drawing/Canvas.hpp"

#include <algorithm>
#include <cmath>

#include "platform/desktop/Store.hpp"

namespace om {

namespace {

using Pattern = std::unique_ptr<cairo_pattern_t, decltype(&cairo_pattern_destroy)>;

// Cairo gives up on a drawing for good when it meets a map without inverse.
bool flat(const Matrix& matrix) {
  const double determinant = matrix.a * matrix.d - matrix.b * matrix.c;
  return std::abs(determinant) < 1e-12 || !std::isfinite(determinant + matrix.tx + matrix.ty);
}

cairo_matrix_t cairoMatrix(const Matrix& matrix) {
  return {matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty};
}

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
  cairo_set_source(cairo, pattern.get());
}

void setPath(cairo_t* cairo, const Path& path) {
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

void setDashes(cairo_t* cairo, const std::vector<double>& dashes) {
  const bool usable = std::none_of(dashes.begin(), dashes.end(), [](double length) { return !(length >= 0); }) &&
                      std::any_of(dashes.begin(), dashes.end(), [](double length) { return length > 0; });
  cairo_set_dash(cairo, dashes.data(), usable ? static_cast<int>(dashes.size()) : 0, 0);
}

}  // namespace

struct Canvas::State {
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo;
  bool flat = false;  // everything is squeezed to nothing
  std::vector<bool> savedFlat = {};
  std::vector<double> groups = {};
};

Canvas::Canvas(Image& target)
    : _state(std::make_unique<State>(State{{cairo_create(target.store().surface.get()), cairo_destroy}})) {}

Canvas::~Canvas() = default;

void Canvas::save() {
  cairo_save(_state->cairo.get());
  _state->savedFlat.push_back(_state->flat);
}

void Canvas::restore() {
  if (_state->savedFlat.empty()) return;
  cairo_restore(_state->cairo.get());
  _state->flat = _state->savedFlat.back();
  _state->savedFlat.pop_back();
}

void Canvas::transform(const Matrix& matrix) {
  _state->flat = _state->flat || flat(matrix);
  if (_state->flat) return;
  const cairo_matrix_t map = cairoMatrix(matrix);
  cairo_transform(_state->cairo.get(), &map);
}

void Canvas::setTransform(const Matrix& matrix) {
  _state->flat = flat(matrix);
  if (_state->flat) return;
  const cairo_matrix_t map = cairoMatrix(matrix);
  cairo_set_matrix(_state->cairo.get(), &map);
}

void Canvas::clip(const Rect& rect) {
  cairo_t* cairo = _state->cairo.get();
  cairo_new_path(cairo);
  if (!_state->flat) cairo_rectangle(cairo, rect.x, rect.y, rect.width, rect.height);
  cairo_clip(cairo);
}

void Canvas::clear(const Rect& rect) {
  if (_state->flat) return;
  cairo_t* cairo = _state->cairo.get();
  cairo_save(cairo);
  cairo_new_path(cairo);
  cairo_rectangle(cairo, rect.x, rect.y, rect.width, rect.height);
  cairo_set_operator(cairo, CAIRO_OPERATOR_CLEAR);
  cairo_fill(cairo);
  cairo_restore(cairo);
}

void Canvas::fill(const Path& path, const Paint& paint) {
  if (_state->flat) return;
  setPath(_state->cairo.get(), path);
  setPaint(_state->cairo.get(), paint);
  cairo_fill(_state->cairo.get());
}

void Canvas::stroke(const Path& path, const Pen& pen) {
  if (_state->flat) return;
  cairo_t* cairo = _state->cairo.get();
  setPath(cairo, path);
  setPaint(cairo, pen.paint);
  cairo_set_line_width(cairo, pen.width);
  cairo_set_line_cap(cairo, pen.roundEnds ? CAIRO_LINE_CAP_ROUND : CAIRO_LINE_CAP_BUTT);
  cairo_set_line_join(cairo, pen.roundEnds ? CAIRO_LINE_JOIN_ROUND : CAIRO_LINE_JOIN_MITER);
  setDashes(cairo, pen.dashes);
  cairo_stroke(cairo);
}

void Canvas::draw(const Image& image, const Rect& target, const Rect& part, double alpha, bool smooth) {
  const Rect from = part.empty() ? image.bounds() : part;
  const Matrix place =
      Matrix::translation(target.x, target.y) * Matrix::scale(target.width / from.width, target.height / from.height);
  if (_state->flat || flat(place) || alpha <= 0) return;
  cairo_t* cairo = _state->cairo.get();
  cairo_save(cairo);
  const cairo_matrix_t map = cairoMatrix(place);
  cairo_transform(cairo, &map);
  cairo_new_path(cairo);
  cairo_rectangle(cairo, 0, 0, from.width, from.height);
  cairo_set_source_surface(cairo, image.store().surface.get(), -from.x, -from.y);
  cairo_pattern_t* source = cairo_get_source(cairo);
  // Beyond its edge the picture goes on as it ends there, else a stretched one would fade out.
  cairo_pattern_set_extend(source, CAIRO_EXTEND_PAD);
  cairo_pattern_set_filter(source, smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
  if (alpha >= 1) {
    cairo_fill(cairo);
  } else {
    cairo_clip(cairo);
    cairo_paint_with_alpha(cairo, alpha);
  }
  cairo_restore(cairo);
}

void Canvas::beginGroup(double alpha) {
  cairo_push_group(_state->cairo.get());
  _state->groups.push_back(alpha);
}

void Canvas::endGroup() {
  if (_state->groups.empty()) return;
  cairo_pop_group_to_source(_state->cairo.get());
  cairo_paint_with_alpha(_state->cairo.get(), _state->groups.back());
  _state->groups.pop_back();
}

}  // namespace om
