#include "platform/drawing/Tracker.hpp"

#include <cmath>
#include <unordered_map>

namespace om {

namespace {

// Below so many microseconds an object is drawn from its paths, and needs no bitmap that fits.
constexpr double WORTH_FITTING = 5;
// Below so many it is drawn from them at each size while it grows, shrinks or turns.
constexpr double WORTH_STRETCHING = 50;

// So many microseconds are spent in a drawing on what comes to rest, or one object that costs more.
constexpr double SETTLING = 150;

bool sameShape(const Matrix& one, const Matrix& other) {
  return one.a == other.a && one.b == other.b && one.c == other.c && one.d == other.d;
}

double toWhole(double pixels) { return std::round(pixels) - pixels; }

double area(const Rect& rect, double scale) { return rect.width * scale * rect.height * scale; }

// Estimated microseconds, from measured ones, at so many pixels to a unit.
double costOf(const Graphics::Shape& shape, double scale) {
  const auto steps = static_cast<double>(shape.path.steps().size());
  double cost = 0;
  if (shape.style.inside) {
    const double perPixel = shape.style.inside->gradient ? 0.002 : 0.0003;
    cost += 1.5 + 0.15 * steps + area(shape.path.bounds(), scale) * perPixel;
  }
  if (shape.style.outline) cost += 3 + 0.6 * steps;
  return cost;
}

double contentCost(const Rect& bounds, double scale) { return 30 + area(bounds, scale) * 0.002; }

}  // namespace

Rect Renderer::Tracker::seen(Rect pixels, const Place& place) {
  for (const Place* at = &place; at && !pixels.empty(); at = at->container) {
    pixels = pixels.grown(at->reach);
    if (at->window) pixels = pixels.common(*at->window);
  }
  return pixels;
}

void Renderer::Tracker::mark(const Rect& pixels, const Place& place) {
  if (!place.marked) _changes.add(seen(pixels, place));
}

void Renderer::Tracker::followTop(Shown& shown, const Sprite& sprite, const Matrix& place) {
  shown.alpha = 1;
  followInside(shown, sprite, {nullptr, place});
}

void Renderer::Tracker::follow(Shown& shown, const Sprite& sprite, const Place& container) {
  static const Sprite::Look PLAIN;
  const double alpha = sprite._visible ? std::clamp(sprite._alpha, 0.0, 1.0) : 0;
  const bool wasHidden = shown.hidden();
  // What is only transparent may be about to come into sight, and have its bitmaps made before.
  if (wasHidden && !sprite._visible) return;
  const Matrix matrix = sprite.matrix();
  const Sprite::Look& look = sprite._extras ? sprite._extras->look : PLAIN;
  const bool sameLook = alpha == shown.alpha && look == (shown.look ? *shown.look : PLAIN);
  const bool samePlace = matrix == shown.matrix;
  const bool reshaped = container.reshaped || (!wasHidden && !sameShape(matrix, shown.matrix));
  const bool rests = sameLook && samePlace && !reshaped && !shown.restless && !shown.offPlace();
  if (rests && shown.revision == sprite._revision) return;

  const Rect before = shown.coverIn(container.matrix);
  const bool settles = place(shown, matrix, container);
  if (!sameLook) takeLook(shown, look);
  shown.alpha = alpha;
  const bool anew = !sameLook || !samePlace || settles;

  Place inside{&container,
               shown.placeIn(container.matrix),
               ownReach(look),
               std::nullopt,
               container.marked || anew || shown.hidden(),
               reshaped && !shown.hidden()};
  if (look.window) inside.window = container.matrix.map(*look.window).grown(1);
  if (sprite._visible && (wasHidden || shown.restless || shown.revision != sprite._revision)) {
    followInside(shown, sprite, inside);
  }
  shown.reach = shown.insideReach + inside.reach;
  if (anew) {
    mark(before, container);
    mark(shown.coverIn(container.matrix), container);
  }
}

// Puts it where it belongs or, while it moves, where its bitmaps fit. Whether it has come to rest.
bool Renderer::Tracker::place(Shown& shown, const Matrix& matrix, const Place& container) {
  const bool still = shown.matrix == matrix && !container.reshaped;
  if (still && shown.offPlace() && !settle(shown, container)) return false;
  const bool wasOff = shown.offPlace();
  const Point off = std::exchange(shown.shift, {});
  const Matrix before = std::exchange(shown.matrix, matrix);
  shown.stretched = false;
  if (still) return wasOff;
  if (container.reshaped || !sameShape(before, matrix)) {
    // A drawing with borders that keep their width is another one at each size.
    const bool bordered = shown.look && shown.look->scaleGrid;
    if (bordered) shown.bitmaps.reset();
    shown.stretched = !bordered && !shown.hidden() && shown.wholeCost > WORTH_STRETCHING;
  } else if (!shown.hidden() && shown.cost > WORTH_FITTING) {
    const Point way =
        container.matrix.map(Point{matrix.tx, matrix.ty}) - container.matrix.map(Point{before.tx, before.ty}) - off;
    shown.shift = {toWhole(way.x), toWhole(way.y)};
  }
  return false;
}

// What comes to rest has its bitmaps drawn anew: a few at each drawing, lest many hold it up.
bool Renderer::Tracker::settle(Shown& shown, const Place& container) {
  if (shown.bitmaps && !seen(shown.coverIn(container.matrix), container).empty()) {
    const double cost = shown.drawingCost + copyCost(area(shown.inside, _scale));
    if (_settling > 0 && _settling + cost > SETTLING) return false;
    _settling += cost;
    return true;
  }
  for (Shown& child : shown.children) child.shift = child.shift + shown.shift;
  shown.restless = shown.restless || !shown.children.empty();
  return true;
}

void Renderer::Tracker::takeLook(Shown& shown, const Sprite::Look& look) {
  // Bitmaps hold the colours, and the borders that are not stretched.
  const Sprite::Look before = shown.look ? *shown.look : Sprite::Look{};
  if (look.colours != before.colours || look.scaleGrid != before.scaleGrid) shown.bitmaps.reset();
  shown.look = look == Sprite::Look{} ? nullptr : std::make_unique<Sprite::Look>(look);
}

double Renderer::Tracker::ownReach(const Sprite::Look& look) const {
  double reach = 0;
  for (const auto& [slot, filter] : look.filters) reach = std::max(reach, FilterEffects::reach(filter, _scale));
  return reach;
}

void Renderer::Tracker::followInside(Shown& shown, const Sprite& sprite, const Place& place) {
  if (shown.known && (shown.restless || shown.revision != sprite._revision)) {
    shown.changedAt = _time;
    if (shown.bitmaps) shown.bitmaps->dropWhole();
  }
  followDrawing(shown, sprite, place);
  matchChildren(shown, sprite, place);
  shown.revision = sprite._revision;
  shown.known = true;
  shown.restless = false;
  shown.inside = shown.drawing;
  shown.insideReach = 0;
  shown.cost = std::min(shown.drawingCost, 2 * copyCost(area(shown.drawing, _scale)));
  shown.wholeCost = shown.drawingCost;
  for (std::size_t index = 0; index < shown.children.size(); ++index) {
    Shown& child = shown.children[index];
    follow(child, *sprite._children[index], place);
    if (child.hidden()) continue;
    Rect part = child.matrix.map(child.inside);
    if (child.look && child.look->window) part = part.common(*child.look->window);
    shown.inside = shown.inside.joined(part);
    shown.insideReach = std::max(shown.insideReach, child.reach);
    shown.restless = shown.restless || child.restless || child.offPlace();
    shown.cost += std::min(child.cost, 2 * copyCost(area(part, _scale)));
    shown.wholeCost += child.wholeCost;
  }
}

void Renderer::Tracker::followDrawing(Shown& shown, const Sprite& sprite, const Place& place) {
  const unsigned graphicsRevision = sprite._graphics ? sprite._graphics->revision() : 0;
  if (shown.graphicsRevision == graphicsRevision && shown.contentRevision == sprite._contentRevision && shown.known) {
    return;
  }
  mark(place.matrix.map(shown.drawing), place);
  shown.graphicsRevision = graphicsRevision;
  shown.contentRevision = sprite._contentRevision;
  if (shown.known) shown.redrawnAt = _time;
  if (shown.bitmaps) shown.bitmaps->drawing.reset();

  // Letters may stand out a little beyond their field.
  constexpr double OVERHANG = 2;
  const Rect content = sprite.contentBounds();
  shown.drawing = content.empty() ? Rect{} : content.grown(OVERHANG);
  shown.drawingCost = content.empty() ? 0 : contentCost(content, _scale);
  if (sprite._graphics) {
    for (const auto& shape : sprite._graphics->shapes()) {
      if (!shape.seen()) continue;
      shown.drawing = shown.drawing.joined(shape.bounds());
      shown.drawingCost += costOf(shape, _scale);
    }
    // Between borders that keep their width, what is seen reaches further than when it is stretched evenly.
    if (shown.look && shown.look->scaleGrid) shown.drawing = shown.drawing.joined(sprite._graphics->bounds());
  }
  mark(place.matrix.map(shown.drawing), place);
}

// Brings the children remembered into the present order, and marks what has gone or lies above others now.
void Renderer::Tracker::matchChildren(Shown& shown, const Sprite& sprite, const Place& place) {
  const auto& children = sprite._children;
  if (std::equal(children.begin(), children.end(), shown.children.begin(), shown.children.end(),
                 [](const auto& child, const Shown& known) { return known.isOf(*child); })) {
    return;
  }
  std::vector<Shown> before = std::exchange(shown.children, {});
  std::unordered_map<const Sprite*, std::size_t> places;
  for (std::size_t index = 0; index < before.size(); ++index) places[before[index].sprite] = index;
  shown.children.reserve(children.size());
  std::size_t last = 0;
  for (const auto& child : children) {
    const auto found = places.find(child.get());
    if (found == places.end() || !before[found->second].isOf(*child)) {
      shown.children.emplace_back(*child);
      continue;
    }
    Shown& known = before[found->second];
    if (found->second < last) mark(known.coverIn(place.matrix), place);
    last = std::max(last, found->second);
    shown.children.push_back(std::move(known));
    places.erase(found);
  }
  for (const auto& [gone, index] : places) mark(before[index].coverIn(place.matrix), place);
}

}  // namespace om
