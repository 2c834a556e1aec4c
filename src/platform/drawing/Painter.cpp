#include "platform/drawing/Painter.hpp"

#include <cmath>

#include "platform/drawing/ChangedArea.hpp"
#include "platform/drawing/NineSlice.hpp"

namespace om {

namespace {

// A group is kept as one bitmap when it has not changed for so many drawings; at once when it costs very much.
constexpr unsigned STEADY = 8;
constexpr double VERY_MUCH = 3000;
// Only then is one made that is as large as the window: that takes long, and most such groups only fade for a moment.
constexpr double WORTH_A_WINDOW = 5000;

// Once so many bytes of bitmaps are new in a drawing, the others wait: a whole screen may have come at once.
constexpr std::size_t MANY = 700000;

// So many microseconds of work are done ahead in a turn, or a single drawing that costs more.
constexpr double AHEAD = 500;

bool upright(const Matrix& matrix) { return matrix.b == 0 && matrix.c == 0; }

// Windows end on whole pixels, so that neighbours meet without a seam.
void clip(Canvas& canvas, const Matrix& space, const Rect& window) {
  if (!upright(space)) {
    canvas.setTransform(space);
    canvas.clip(window);
    return;
  }
  const Rect exact = space.map(window);
  const double left = std::round(exact.left());
  const double top = std::round(exact.top());
  canvas.setTransform({});
  canvas.clip({left, top, std::round(exact.right()) - left, std::round(exact.bottom()) - top});
}

Paint faded(Paint paint, double alpha) {
  paint.alpha *= alpha;
  return paint;
}

void drawShape(Canvas& canvas, const Graphics::Shape& shape, double alpha = 1) {
  if (!shape.seen()) return;
  const auto& [path, style] = shape;
  if (style.inside) canvas.fill(path, faded(*style.inside, alpha));
  if (!style.outline) return;
  Pen pen = *style.outline;
  pen.paint = faded(std::move(pen.paint), alpha);
  canvas.stroke(path, pen);
}

bool opaque(const Paint& paint) {
  return paint.alpha >= 1 && (!paint.gradient || std::all_of(paint.gradient->stops.begin(), paint.gradient->stops.end(),
                                                             [](const GradientStop& stop) { return stop.alpha >= 1; }));
}

bool covers(const Rect& rect, const Rect& part) {
  constexpr double EXACT = 1e-6;
  return rect.grown(EXACT).common(part) == part;
}

// What only begins to come into sight can wait for its bitmap: much else may be drawn for the first time beside it.
bool inSight(const Rect& pixels, const Rect& part) {
  constexpr double ENOUGH = 0.25;
  const Rect seen = pixels.common(part);
  return seen.width * seen.height >= ENOUGH * pixels.width * pixels.height;
}

double bytes(const Rect& pixels) { return pixels.width * pixels.height * 4; }

Graphics::Shape stretched(Graphics::Shape shape, const NineSlice& slice) {
  const auto stretch = [&](Paint& paint) {
    if (!paint.gradient) return;
    paint.gradient->from = slice.map(paint.gradient->from);
    paint.gradient->to = slice.map(paint.gradient->to);
  };
  shape.path = slice.map(shape.path);
  if (shape.style.inside) stretch(*shape.style.inside);
  if (shape.style.outline) stretch(shape.style.outline->paint);
  return shape;
}

}  // namespace

void Renderer::Painter::paint(Image& image, const std::vector<Rect>& parts, Shown& shown, Sprite& sprite,
                              const Matrix& place, bool keeps) {
  Canvas canvas(image);
  for (const Rect& part : parts) {
    canvas.save();
    canvas.clip(part);
    if (!coversInside(part, shown, sprite, place)) canvas.clear(part);
    drawInside({image, canvas, image.bounds(), part, keeps}, shown, sprite, place);
    canvas.restore();
  }
}

void Renderer::Painter::draw(const Target& target, Shown& shown, Sprite& sprite, const Matrix& container) {
  const Rect part = shown.coverIn(container).common(target.part);
  if (part.empty()) return;
  const bool cut = shown.look && shown.look->window;
  if (cut) {
    target.canvas.save();
    clip(target.canvas, container, *shown.look->window);
  }
  drawPlaced({target.image, target.canvas, target.size, part, target.keeps}, shown, sprite, shown.placeIn(container));
  if (cut) target.canvas.restore();
}

void Renderer::Painter::drawPlaced(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place) {
  if (!shown.stretched) shown.drawnAt = place;
  if (shown.hasEffects()) {
    drawWithEffects(target, shown, sprite, place);
    return;
  }
  if (shown.children.empty()) {
    drawOwn(target, shown, sprite, place, shown.alpha);
    return;
  }
  const Rect pixels = shown.insideAt(place);
  const bool faded = shown.alpha < 1;
  // A faded group is drawn as one layer, which its bitmap already is.
  const unsigned steady = faded || shown.stretched || shown.cost > VERY_MUCH ? 1 : STEADY;
  const double cost = shown.stretched ? shown.wholeCost : shown.cost;
  // It must be worth its making, too.
  const double gain = cost - (faded ? 2 : 3) * copyCost(pixels.width * pixels.height);
  // Into the bitmap of a larger group goes the one that there is, but none is made for it.
  if (gain > 0 && (shown.wayOfWholeTo(place) ||
                   (target.keeps && _time - shown.changedAt >= steady && lasts(target, shown, place, pixels)))) {
    target.canvas.setTransform(keepWhole(target, shown, sprite, place));
    const Kept& whole = *shown.bitmaps->whole;
    target.canvas.draw(*whole.image, whole.target, {}, shown.alpha);
  } else if (faded) {
    layer(target, shown.alpha, [&] { drawInside(target, shown, sprite, place); });
  } else {
    drawInside(target, shown, sprite, place);
  }
}

// Whether its bitmap will serve again. Of what is much larger than the window only the part in sight is kept, until it
// moves.
bool Renderer::Painter::lasts(const Target& target, Shown& shown, const Matrix& place, const Rect& pixels) const {
  if (!fits(pixels)) return shown.cost > WORTH_A_WINDOW && std::exchange(shown.keep().stoodAt, place) == place;
  return (shown.bitmaps && shown.bitmaps->whole) || inSight(pixels, target.part);
}

// All that is drawn in it is laid down at once.
template <class Draw>
void Renderer::Painter::layer(const Target& target, double alpha, Draw draw) {
  target.canvas.save();
  target.canvas.setTransform({});
  target.canvas.clip(wholePixels(target.part));
  target.canvas.beginGroup(alpha);
  draw();
  target.canvas.endGroup();
  target.canvas.restore();
}

void Renderer::Painter::drawWithEffects(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place) {
  const Matrix way = keepWhole(target, shown, sprite, place);
  updateEffects(shown);
  const auto& bitmaps = *shown.bitmaps;
  const Rect& at = bitmaps.whole->target;
  const auto lay = [&](bool inner) {
    for (const auto& [filter, effect] : bitmaps.effects) {
      if (filter.inner != inner) continue;
      const Rect& from = effect.place;
      target.canvas.draw(*effect.image, {at.x + from.x, at.y + from.y, from.width, from.height});
    }
  };
  const auto& filters = shown.look->filters;
  const bool knockout =
      std::any_of(filters.begin(), filters.end(), [](const auto& entry) { return entry.second.knockout; });
  const auto drawAll = [&] {
    target.canvas.setTransform(way);
    lay(false);
    if (!knockout) target.canvas.draw(*bitmaps.whole->image, at);
    lay(true);
  };
  if (shown.alpha < 1) {
    layer(target, shown.alpha, drawAll);
  } else {
    drawAll();
  }
}

// Effects that have not changed stay. Those that reach further lie beneath the others, so that all are seen.
void Renderer::Painter::updateEffects(Shown& shown) const {
  auto& bitmaps = *shown.bitmaps;
  std::vector<std::pair<Filter, FilterEffects::Effect>> effects;
  for (const auto& [slot, filter] : shown.look->filters) {
    if (filter.alpha <= 0 || filter.strength <= 0) continue;
    const auto made = std::find_if(bitmaps.effects.begin(), bitmaps.effects.end(),
                                   [&wanted = filter](const auto& entry) { return entry.first == wanted; });
    if (made != bitmaps.effects.end()) {
      effects.push_back(*made);
      continue;
    }
    if (!bitmaps.filterSource) bitmaps.filterSource.emplace(*bitmaps.whole->image);
    effects.emplace_back(filter, bitmaps.filterSource->make(filter, _scale));
  }
  // Most filters stay as they are. Only for one that changes, the source will be of use again.
  if (bitmaps.effects.empty()) bitmaps.filterSource.reset();
  std::stable_sort(effects.begin(), effects.end(), [&](const auto& one, const auto& other) {
    return FilterEffects::reach(one.first, _scale) > FilterEffects::reach(other.first, _scale);
  });
  bitmaps.effects = std::move(effects);
}

// Whether nothing can be seen there of what lies beneath the object.
bool Renderer::Painter::covers(const Rect& part, const Shown& shown, const Sprite& sprite, const Matrix& container) {
  return shown.alpha >= 1 && !shown.look && om::covers(shown.coverIn(container), part) &&
         coversInside(part, shown, sprite, shown.placeIn(container));
}

bool Renderer::Painter::coversInside(const Rect& part, const Shown& shown, const Sprite& sprite, const Matrix& place) {
  if (sprite._graphics && upright(place) && om::covers(place.map(shown.drawing), part)) {
    const auto& shapes = sprite._graphics->shapes();
    if (std::any_of(shapes.begin(), shapes.end(), [&](const Graphics::Shape& shape) {
          return shape.style.inside && opaque(*shape.style.inside) && shape.path.isRect() &&
                 om::covers(place.map(shape.path.bounds()), part);
        })) {
      return true;
    }
  }
  return topCover(part, shown, sprite, place) < shown.children.size();
}

// The last child that covers all there; their number if none does.
std::size_t Renderer::Painter::topCover(const Rect& part, const Shown& shown, const Sprite& sprite,
                                        const Matrix& place) {
  for (std::size_t index = shown.children.size(); index > 0; --index) {
    if (covers(part, shown.children[index - 1], *sprite._children[index - 1], place)) return index - 1;
  }
  return shown.children.size();
}

void Renderer::Painter::drawInside(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place) {
  std::size_t first = topCover(target.part, shown, sprite, place);
  if (first == shown.children.size()) {
    drawOwn(target, shown, sprite, place, 1);
    first = 0;
  }
  for (std::size_t index = first; index < shown.children.size(); ++index) {
    draw(target, shown.children[index], *sprite._children[index], place);
  }
}

void Renderer::Painter::drawOwn(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place, double alpha) {
  if (shown.drawing.empty()) return;
  const Rect pixels = shown.drawingAt(place);
  if (!pixels.overlaps(target.part)) return;
  auto* kept = shown.bitmaps && shown.bitmaps->drawing ? &*shown.bitmaps->drawing : nullptr;
  if (kept && !kept->wayTo(place)) {
    // Its size or turn is changing, and may go on doing so.
    shown.bitmaps->drawing.reset();
    shown.redrawnAt = _time;
    kept = nullptr;
  }
  const bool worth = worthKeeping(shown, pixels);
  const bool stays = target.keeps && _made < MANY && fits(pixels) && inSight(pixels, target.part);
  if (!kept && !(worth && (stays || takeAlike(shown, sprite, place)))) {
    const auto* single = singleShape(sprite);
    if (alpha >= 1) {
      paintOwn(target.canvas, shown, sprite, place);
    } else if (single && !shown.look) {
      target.canvas.setTransform(place);
      drawShape(target.canvas, *single, alpha);
    } else {
      layer(target, alpha, [&] { paintOwn(target.canvas, shown, sprite, place); });
    }
    return;
  }
  const Kept& own = keepOwn(target, shown, sprite, place);
  target.canvas.setTransform(*own.wayTo(place));
  target.canvas.draw(*own.image, own.target, {}, alpha);
}

// Whether what the object draws itself is much quicker from a bitmap, which also takes memory.
bool Renderer::Painter::worthKeeping(const Shown& shown, const Rect& pixels) const {
  return shown.redrawnAt != _time && shown.drawingCost > 3 * copyCost(pixels.width * pixels.height);
}

const Kept& Renderer::Painter::keepOwn(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place) {
  auto& slot = shown.keep().drawing;
  const bool isNew = !slot && !takeAlike(shown, sprite, place);
  keep(slot, target, place, shown.drawingAt(place), target.size,
       [&](const Target& into, const Matrix& moved) { paintOwn(into.canvas, shown, sprite, moved); });
  if (isNew) {
    _memory.alike.add(sprite, *slot);
    _made += slot->bytes();
  }
  return *slot;
}

// The bitmap of what the object is a copy of.
bool Renderer::Painter::takeAlike(Shown& shown, const Sprite& sprite, const Matrix& place) {
  auto alike = _memory.alike.find(sprite, place);
  if (!alike) return false;
  _memory.used += alike->bytes();
  shown.keep().drawing = std::move(alike);
  return true;
}

bool Renderer::Painter::prepare(const Rect& window, Shown& shown, Sprite& sprite, const Matrix& place, bool busy) {
  constexpr double FAR = 1e9;
  Image nowhere(1, 1);
  Canvas canvas(nowhere);
  _busy = busy;
  // What is in sight is more likely to move, and what must be drawn at once wants room too.
  prepareIn({nowhere, canvas, window, window}, 0.85, shown, sprite, place);
  if (!_waiting) prepareIn({nowhere, canvas, window, window.grown(FAR)}, 0.7, shown, sprite, place);
  return !_waiting;
}

// Until so much of the memory is filled.
void Renderer::Painter::prepareIn(const Target& target, double filled, Shown& shown, Sprite& sprite,
                                  const Matrix& place) {
  if (shown.stretched) return;
  if (shown.hasEffects()) return prepareWhole(target, filled, shown, sprite, place);
  prepareOwn(target, filled, shown, sprite, place);
  for (std::size_t index = 0; index < shown.children.size(); ++index) {
    if (_waiting && !_busy) return;
    Shown& child = shown.children[index];
    const Ref<Sprite>& object = sprite._children[index];
    if (object->_visible) prepareIn(target, filled, child, *object, child.placeIn(place));
  }
}

void Renderer::Painter::prepareOwn(const Target& target, double filled, Shown& shown, Sprite& sprite,
                                   const Matrix& place) {
  const Rect drawn = shown.drawingAt(place);
  // Of what is much larger than the window only the part in sight is kept.
  const bool cut = !fits(drawn) && shown.children.empty();
  const Rect pixels = cut ? drawn.common(target.size) : drawn;
  if (!pixels.overlaps(target.part) || !fits(pixels) || !worthKeeping(shown, drawn)) return;
  auto& slot = shown.keep().drawing;
  if (slot && !slot->wayTo(place)) {
    _memory.used -= slot->bytes();
    slot.reset();
  }
  if (slot) {
    slot->usedAt = _time;
  } else if (mayKeep(pixels, filled, shown.drawingCost)) {
    keepOwn(target, shown, sprite, place);
  }
}

// With its effects.
void Renderer::Painter::prepareWhole(const Target& target, double filled, Shown& shown, Sprite& sprite,
                                     const Matrix& place) {
  const Rect pixels = shown.insideAt(place);
  if (!pixels.overlaps(target.part) || !fits(pixels)) return;
  if (!shown.wayOfWholeTo(place) && !mayKeep(pixels, filled, shown.cost + copyCost(pixels.width * pixels.height))) {
    return;
  }
  keepWhole(target, shown, sprite, place);
  updateEffects(shown);
}

// Whether there is memory for its bitmap, and time in this turn.
bool Renderer::Painter::mayKeep(const Rect& pixels, double filled, double cost) {
  if (static_cast<double>(_memory.used) + bytes(pixels) >= filled * static_cast<double>(_memory.limit)) return false;
  if ((_busy || _ahead > 0) && _ahead + cost > AHEAD) {
    _waiting = true;
    return false;
  }
  _ahead += cost;
  return true;
}

// When that is all the object draws, and its own opacity makes a layer of it.
const Graphics::Shape* Renderer::Painter::singleShape(const Sprite& sprite) {
  if (!sprite._graphics || sprite._graphics->shapes().size() != 1 || !sprite.contentBounds().empty()) return nullptr;
  const auto& shape = sprite._graphics->shapes().front();
  return shape.style.inside && shape.style.outline ? nullptr : &shape;
}

void Renderer::Painter::paintOwn(Canvas& canvas, const Shown& shown, Sprite& sprite, const Matrix& place) {
  const double scaleX = std::abs(sprite._scaleX);
  const double scaleY = std::abs(sprite._scaleY);
  if (shown.look && shown.look->scaleGrid && (scaleX != 1 || scaleY != 1)) {
    Rect bounds = sprite.contentBounds();
    if (sprite._graphics) bounds = bounds.joined(sprite._graphics->bounds());
    paintStretched(canvas, sprite, place * Matrix::scale(1 / scaleX, 1 / scaleY),
                   {bounds, *shown.look->scaleGrid, scaleX, scaleY});
    return;
  }
  canvas.setTransform(place);
  if (sprite._graphics) {
    for (const auto& shape : sprite._graphics->shapes()) drawShape(canvas, shape);
  }
  sprite.drawContent(canvas);
}

void Renderer::Painter::paintStretched(Canvas& canvas, Sprite& sprite, const Matrix& place, const NineSlice& slice) {
  canvas.setTransform(place);
  if (sprite._graphics) {
    for (const auto& shape : sprite._graphics->shapes()) drawShape(canvas, stretched(shape, slice));
  }
  if (sprite.contentBounds().empty()) return;
  for (const auto& [from, to] : slice.cells()) {
    if (from.empty() || to.empty()) continue;
    canvas.save();
    clip(canvas, place, to);
    const Matrix stretch{to.width / from.width, 0, 0, to.height / from.height, to.x, to.y};
    canvas.setTransform(place * stretch * Matrix::translation(-from.x, -from.y));
    sprite.drawContent(canvas);
    canvas.restore();
  }
}

// The bitmap of everything in the object, in its own colours. The way from where it was drawn to where it lies now.
Matrix Renderer::Painter::keepWhole(const Target& target, Shown& shown, Sprite& sprite, const Matrix& place) {
  auto& bitmaps = shown.keep();
  if (!shown.wayOfWholeTo(place)) bitmaps.dropWhole();
  // While it grows, the bitmaps of its parts fit where it began to.
  const bool asBefore = shown.stretched && fits(shown.insideAt(shown.drawnAt)) && roughWay(shown.drawnAt, place);
  const Matrix& from = asBefore ? shown.drawnAt : place;
  keep(bitmaps.whole, target, from, shown.insideAt(from), target.size.grown(shown.reach),
       [&](const Target& into, const Matrix& moved) {
         drawInside(into, shown, sprite, moved);
         if (shown.look && shown.look->colours != Recolouring{}) shown.look->colours.apply(into.image);
       });
  return shown.wayOfWholeTo(place).value_or(Matrix{});
}

template <class Draw>
void Renderer::Painter::keep(std::optional<Kept>& slot, const Target& target, const Matrix& place, const Rect& pixels,
                             const Rect& size, Draw draw) {
  if (!slot) {
    const bool cut = !fits(pixels);
    const Rect lies = wholePixels(cut ? pixels.common(size) : pixels);
    slot = Kept{make<Image>(static_cast<int>(lies.width), static_cast<int>(lies.height)), place, lies, cut};
    const Rect all{0, 0, lies.width, lies.height};
    Canvas canvas(*slot->image, target.canvas);
    draw({*slot->image, canvas, all, all, false}, Matrix::translation(-lies.x, -lies.y) * place);
    _memory.used += slot->bytes();
  }
  slot->usedAt = _time;
}

// A bitmap much larger than the window would only take room.
bool Renderer::Painter::fits(const Rect& pixels) const {
  return std::max(pixels.width, pixels.height) < Image::LONGEST_SIDE - 2 &&
         bytes(pixels) < static_cast<double>(_memory.largest);
}

}  // namespace om
