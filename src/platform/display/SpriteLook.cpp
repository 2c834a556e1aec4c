/*
 * Stores how an object is placed and looks, and reports changes upwards by raising revision
 * counters. The reports differ in reach: changed renews the object and its containers, moved only
 * the containers with their cached bounds, lookChanged only the containers' counters. A setter
 * given the value it already holds reports nothing.
 */
#include <utility>

#include "platform/display/SpriteExtras.hpp"

namespace om {

void Sprite::changed() {
  ++_revision;
  _ownBounds.reset();
  moved();
}

void Sprite::moved() {
  // The object's own cache stays, since its own space does not shift when it is placed, scaled or
  // turned.
  for (Sprite* container = _parent; container; container = container->_parent) {
    ++container->_revision;
    container->_ownBounds.reset();
  }
}

void Sprite::lookChanged() {
  // Bounds take no account of alpha, visibility, filters, colours or window, so the cached ones
  // stay valid.
  for (Sprite* container = _parent; container; container = container->_parent) ++container->_revision;
}

void Sprite::contentChanged() {
  ++_contentRevision;
  changed();
}

Graphics& Sprite::graphics() {
  if (!_graphics) _graphics = std::make_unique<Graphics>([this] { changed(); });
  return *_graphics;
}

void Sprite::set(double& value, double to) {
  if (value == to) return;
  value = to;
  moved();
}

void Sprite::setX(double x) { set(_x, x); }
void Sprite::setY(double y) { set(_y, y); }

void Sprite::setPosition(double x, double y) {
  setX(x);
  setY(y);
}

void Sprite::setScaleX(double scale) { set(_scaleX, scale); }
void Sprite::setScaleY(double scale) { set(_scaleY, scale); }

void Sprite::setScale(double scale) {
  setScaleX(scale);
  setScaleY(scale);
}

void Sprite::setRotation(double degrees) { set(_rotation, degrees); }

void Sprite::setAlpha(double alpha) {
  if (_alpha == alpha) return;
  _alpha = alpha;
  lookChanged();
}

void Sprite::setVisible(bool visible) {
  if (_visible == visible) return;
  _visible = visible;
  lookChanged();
}

void Sprite::setFilter(const std::string& slot, const Filter& filter) {
  auto& filters = extras().look.filters;
  const auto [place, fresh] = filters.try_emplace(slot, filter);
  // A fresh slot counts as a change though it already holds the filter; only an equal one in an
  // old slot does not.
  if (!fresh && place->second == filter) return;
  place->second = filter;
  lookChanged();
}

std::optional<Filter> Sprite::filter(const std::string& slot) const {
  if (!_extras) return std::nullopt;
  const auto found = _extras->look.filters.find(slot);
  return found == _extras->look.filters.end() ? std::nullopt : std::optional(found->second);
}

void Sprite::removeFilter(const std::string& slot) {
  if (_extras && _extras->look.filters.erase(slot) > 0) lookChanged();
}

void Sprite::removeFilters() {
  if (!_extras || _extras->look.filters.empty()) return;
  _extras->look.filters.clear();
  lookChanged();
}

void Sprite::setWindow(std::optional<Rect> window) {
  // exchange stores the new window and returns the old one, so the two are compared after the
  // storing.
  if (std::exchange(extras().look.window, window) != window) lookChanged();
}

void Sprite::setScaleGrid(std::optional<Rect> middle) {
  // Counts as changed content and not as mere look, so the object's own revision grows too.
  if (std::exchange(extras().look.scaleGrid, middle) != middle) contentChanged();
}

void Sprite::setTint(Colour colour, double amount) {
  // Starts from the present colours, so that an offset set by setColourOffset survives a new tint.
  Recolouring colours = extras().look.colours;
  colours.tint = colour;
  colours.amount = amount;
  recolour(colours);
}

void Sprite::setColourOffset(int red, int green, int blue) {
  Recolouring colours = extras().look.colours;
  colours.red = red;
  colours.green = green;
  colours.blue = blue;
  recolour(colours);
}

void Sprite::recolour(const Recolouring& colours) {
  if (std::exchange(extras().look.colours, colours) != colours) lookChanged();
}

}  // namespace om
