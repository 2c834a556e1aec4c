/*
 * Draws paths, pictures and groups into an image in memory, row by row. The drawing methods hand
 * their shape to cover, which reports spans of covered pixels inside the clip; a callback then
 * changes the rows that pixels finds, in the innermost open group or else in the target. Matrix,
 * clip and mask form one look, which save and restore keep on a stack. Groups use the same stack,
 * so saves and restores between beginGroup and endGroup have to balance, and only endGroup lays a
 * group down.
 */
#include "platform/drawing/Canvas.hpp"

#include <cmath>

#include "platform/drawing/ChangedArea.hpp"
#include "platform/raster/Blending.hpp"
#include "platform/raster/Shade.hpp"
#include "platform/raster/Stroke.hpp"
#include "platform/web/Store.hpp"

namespace om {

namespace {

// Everything is squeezed to nothing.
bool flat(const Matrix& matrix) {
  const double determinant = matrix.a * matrix.d - matrix.b * matrix.c;
  // The second test is for infinite and NaN values, for which the comparison with 1e-12 is false.
  return std::abs(determinant) < 1e-12 || !std::isfinite(determinant + matrix.tx + matrix.ty);
}

// Pixels to a unit.
double zoomOf(const Matrix& matrix) { return std::max(std::hypot(matrix.a, matrix.b), std::hypot(matrix.c, matrix.d)); }

// Nothing if the rectangle does not end between pixels.
std::optional<Box> wholeBox(const Rect& rect, const Matrix& matrix) {
  constexpr double EXACT = 1.0 / 256;
  static constexpr double FURTHEST = 1 << 20;
  if (matrix.b != 0 || matrix.c != 0) return std::nullopt;
  const Rect place = matrix.map(rect);
  // Clamped before rounding, so that the number fits an int.
  const auto whole = [](double edge) { return static_cast<int>(std::lround(std::clamp(edge, -FURTHEST, FURTHEST))); };
  const Box box{whole(place.left()), whole(place.top()), whole(place.right()), whole(place.bottom())};
  // An edge within 1/256 of a pixel counts as whole: 10.002 becomes 10, while 10.25 gives nothing.
  // Edges as far out as FURTHEST pass without this test.
  const auto off = [](double edge, int to) { return !(std::abs(edge) >= FURTHEST || std::abs(edge - to) <= EXACT); };
  if (off(place.left(), box.left) || off(place.top(), box.top) || off(place.right(), box.right) ||
      off(place.bottom(), box.bottom)) {
    return std::nullopt;
  }
  return box;
}

// What a clip leaves of each pixel, where it does not end between pixels.
struct Mask {
  Box box;
  // One byte for each pixel of box, up to 255 for one that lies fully inside.
  Plane<std::uint8_t> covers;

  [[nodiscard]] const std::uint8_t* at(int x, int y) const { return covers.row(y - box.top) + x - box.left; }
};

std::uint8_t product(std::uint32_t one, std::uint32_t other) {
  // Rounded, so that 255 leaves the other factor as it is, and 128 with 128 gives 64.
  return static_cast<std::uint8_t>((one * other + 127) / 255);
}

}  // namespace

struct Canvas::State {
  struct Look {
    Matrix matrix;
    Box clip;
    // Shared with the saved looks, so a new clip makes a new mask instead of changing this one.
    // The clip is never larger than the mask's box, which keeps Mask::at in range.
    std::shared_ptr<const Mask> mask;
  };
  struct Group {
    Raster pixels;
    Box place;  // in the target
    double alpha;
  };

  Image::Store& target;
  Look now;
  std::vector<Look> saved = {};
  std::vector<Group> groups = {};

  void lay(const Outline& outline, const Paint& paint);
  void lay(const Rect& rect, const Matrix& matrix, Shade& shade, double alpha, bool opaque = false);
  void cover(const Outline& outline, const Coverage::Take& take) const;
  void cover(const Rect& rect, const Matrix& matrix, const Coverage::Take& take) const;
  [[nodiscard]] Coverage::Take clipped(const Coverage::Take& take) const;
  [[nodiscard]] std::uint32_t* pixels(int x, int y);
};

std::uint32_t* Canvas::State::pixels(int x, int y) {
  if (groups.empty()) return target.pixels.row(y) + x;
  Group& group = groups.back();
  // x and y stay those of the target; the group's raster begins at the corner of its place.
  return group.pixels.row(y - group.place.top) + x - group.place.left;
}

// What of it lies within the clip.
void Canvas::State::cover(const Outline& outline, const Coverage::Take& take) const {
  Coverage::find(outline, now.clip, clipped(take));
}

void Canvas::State::cover(const Rect& rect, const Matrix& matrix, const Coverage::Take& take) const {
  const auto whole = wholeBox(rect, matrix);
  if (!whole) {
    cover({Path().rect(rect), matrix}, take);
    return;
  }
  const Box box = whole->common(now.clip);
  if (box.empty()) return;
  // A rectangle on whole pixels needs no outline: one fully covered span stands for all its rows.
  clipped(take)({box.left, box.top, box.bottom, box.width(), 255});
}

Coverage::Take Canvas::State::clipped(const Coverage::Take& take) const {
  if (!now.mask) return take;
  // The result refers to take and to the mask, so it must be used up before either goes. The
  // buffer is as wide as the clip and reused for each row, so take must not keep a span beyond its
  // call.
  return [&take, &mask = *now.mask, covers = std::vector<std::uint8_t>(now.clip.width())](const auto& span) mutable {
    for (int y = span.top; y < span.bottom; ++y) {
      const std::uint8_t* const left = mask.at(span.x, y);
      for (int pixel = 0; pixel < span.count; ++pixel) {
        covers[pixel] = product(span.each ? span.each[pixel] : span.all, left[pixel]);
      }
      take({span.x, y, y + 1, span.count, 0, covers.data()});
    }
  };
}

void Canvas::State::lay(const Outline& outline, const Paint& paint) {
  const auto layColours = [&](const auto& colours) {
    cover(outline, [&](const Coverage::Span& span) {
      for (int y = span.top; y < span.bottom; ++y) layRow(pixels(span.x, y), colours(span, y), span);
    });
  };
  if (!paint.gradient) {
    layColours([colour = toPixel(paint.colour, paint.alpha)](const auto&, int) { return colour; });
    return;
  }
  GradientShade shade(*paint.gradient, paint.alpha, now.matrix);
  // Where the colour depends on the row alone, one value serves the whole span.
  if (shade.goesDown()) {
    layColours([&](const auto&, int y) { return shade.colourOfRow(y); });
  } else {
    layColours([&](const auto& span, int y) { return shade.row(span.x, y, span.count); });
  }
}

void Canvas::State::lay(const Rect& rect, const Matrix& matrix, Shade& shade, double alpha, bool opaque) {
  const auto part = static_cast<std::uint8_t>(std::lround(std::clamp(alpha, 0.0, 1.0) * 255));
  cover(rect, matrix, [&](const Coverage::Span& span) {
    // Copying without blending needs full cover as well as an opaque picture at full alpha. Spans
    // that went through a mask come with all at 0 and are blended.
    const bool hides = opaque && part == 255 && span.all == 255;
    for (int y = span.top; y < span.bottom; ++y) {
      const std::uint32_t* const row = shade.row(span.x, y, span.count);
      if (hides) {
        std::copy_n(row, span.count, pixels(span.x, y));
      } else {
        layRow(pixels(span.x, y), row, span, part);
      }
    }
  });
}

Canvas::Canvas(Image& target)
    : _state(std::make_unique<State>(State{target.store(), {{}, {0, 0, target.width(), target.height()}, nullptr}})) {
  // Reset here and again in the destructor, so that no value set before or during the drawing
  // outlasts it.
  _state->target.opaque.reset();
}

Canvas::Canvas(Image& target, Canvas& /*other*/) : Canvas(target) {}

Canvas::~Canvas() { _state->target.opaque.reset(); }

void Canvas::save() { _state->saved.push_back(_state->now); }

void Canvas::restore() {
  if (_state->saved.empty()) return;
  _state->now = std::move(_state->saved.back());
  _state->saved.pop_back();
}

// The new matrix is the right factor, so it acts on points before those set earlier.
void Canvas::transform(const Matrix& matrix) { setTransform(_state->now.matrix * matrix); }

void Canvas::setTransform(const Matrix& matrix) { _state->now.matrix = matrix; }

void Canvas::clip(const Rect& rect) {
  auto& [matrix, clip, mask] = _state->now;
  if (flat(matrix) || rect.empty()) {
    clip = {};
    return;
  }
  if (const auto whole = wholeBox(rect, matrix)) {
    // An existing mask stays in force, as its box still holds the smaller clip.
    clip = clip.common(*whole);
    return;
  }
  const auto around = wholeBox(wholePixels(matrix.map(rect)), {});
  const Box box = around ? clip.common(*around) : Box{};
  if (box.empty()) {
    clip = box;
    return;
  }
  const auto made = std::make_shared<Mask>(Mask{box, {box.width(), box.height()}});
  // This goes through the old clip and mask, so the new mask holds the product of both: a pixel at
  // 128 in each comes to 64.
  _state->cover({Path().rect(rect), matrix}, [&](const Coverage::Span& span) {
    for (int y = span.top; y < span.bottom; ++y) {
      std::uint8_t* const to = made->covers.row(y - box.top) + span.x - box.left;
      span.each ? std::copy_n(span.each, span.count, to) : std::fill_n(to, span.count, span.all);
    }
  });
  // Changed only now, because cover was still reading the old clip and mask.
  clip = box;
  mask = made;
}

void Canvas::clear(const Rect& rect) {
  if (flat(_state->now.matrix)) return;
  _state->cover(rect, _state->now.matrix, [&](const Coverage::Span& span) {
    for (int y = span.top; y < span.bottom; ++y) clearRow(_state->pixels(span.x, y), span);
  });
}

void Canvas::fill(const Path& path, const Paint& paint) {
  if (!flat(_state->now.matrix)) _state->lay(Outline(path, _state->now.matrix), paint);
}

// The pen is drawn out together with all else.
void Canvas::stroke(const Path& path, const Pen& pen) {
  const Matrix& matrix = _state->now.matrix;
  // Put this way round, the test also refuses a width that is NaN.
  if (flat(matrix) || !(pen.width > 0)) return;
  const double zoom = zoomOf(matrix);
  // Stroked in the path's own units and mapped afterwards, so the matrix shapes the pen too: with
  // width 2 and x scaled by 3, upright lines come out 6 pixels wide and level ones 2.
  Outline around = stroked(Outline(path, {}, zoom, Outline::Use::Stroke), pen, zoom);
  for (auto& part : around.parts) {
    for (Point& point : part.points) point = matrix.map(point);
  }
  _state->lay(around, pen.paint);
}

void Canvas::draw(const Image& image, const Rect& target, const Rect& part, double alpha, bool smooth) {
  const Rect from = part.empty() ? image.bounds() : part;
  // Works from the right: with from.x 10 and width 20, drawn to x 100 at width 40, column 15
  // becomes 5, then 10, then 110, before the current matrix acts.
  const Matrix place = _state->now.matrix * Matrix::translation(target.x, target.y) *
                       Matrix::scale(target.width / from.width, target.height / from.height) *
                       Matrix::translation(-from.x, -from.y);
  const Rect pixels = wholePixels(from.common(image.bounds()));
  // A target without width or height makes place flat, so it ends here as well.
  if (flat(place) || alpha <= 0 || pixels.empty()) return;
  PictureShade shade(image.store().pixels,
                     {static_cast<int>(pixels.left()), static_cast<int>(pixels.top()), static_cast<int>(pixels.right()),
                      static_cast<int>(pixels.bottom())},
                     place, smooth);
  _state->lay(from, place, shade, alpha, image.store().isOpaque());
}

void Canvas::beginGroup(double alpha) {
  save();
  const Box& place = _state->now.clip;
  // As large as the clip, since nothing outside it would be laid down.
  _state->groups.push_back({{place.width(), place.height()}, place, alpha});
  _state->now.mask = nullptr;  // it cuts the group as a whole
}

void Canvas::endGroup() {
  if (_state->groups.empty()) return;
  const State::Group group = std::move(_state->groups.back());
  // Taken off before laying, as pixels would otherwise return the group itself. The restore after
  // it brings back the mask that beginGroup set aside, which so counts once and not twice.
  _state->groups.pop_back();
  restore();
  const Rect all{0, 0, static_cast<double>(group.pixels.width), static_cast<double>(group.pixels.height)};
  // The group's place is already in target pixels, so the current matrix has no part in this.
  const Matrix place = Matrix::translation(group.place.left, group.place.top);
  PictureShade shade(group.pixels, {0, 0, group.pixels.width, group.pixels.height}, place, false);
  // The alpha acts on the finished group, so shapes that overlap in it do not show through one
  // another.
  _state->lay(all, place, shade, group.alpha);
}

}  // namespace om
