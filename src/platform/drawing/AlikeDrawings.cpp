/*
 * Remembers which bitmap was drawn for which sprite and hands it out for another sprite with equal
 * shapes. Sprite and image are held weakly, so an entry counts while both live; add() sweeps out
 * the dead ones.
 */
#include "platform/drawing/AlikeDrawings.hpp"

#include <algorithm>

namespace om {

void Renderer::AlikeDrawings::add(const Sprite& sprite, const Kept& kept) {
  if (kept.cut || !onlyShapes(sprite)) return;
  std::erase_if(_entries, [](const Entry& entry) { return entry.sprite.expired() || entry.image.expired(); });
  _entries.push_back({sprite.weak_from_this(), sprite._graphics->revision(), kept.image, kept.place, kept.target});
}

std::optional<Kept> Renderer::AlikeDrawings::find(const Sprite& sprite, const Matrix& place) const {
  if (!onlyShapes(sprite)) return std::nullopt;
  for (const auto& [other, revision, picture, from, target] : _entries) {
    Kept kept{nullptr, from, target};
    if (!kept.wayTo(place)) continue;
    const auto object = other.lock();
    kept.image = picture.lock();
    // The other object may have changed its shapes since the bitmap was drawn. An equal revision
    // shows that the shapes compared here are the ones in the picture.
    if (object && kept.image && object->_graphics->revision() == revision &&
        object->_graphics->shapes() == sprite._graphics->shapes()) {
      return kept;
    }
  }
  return std::nullopt;
}

// Texts differ in more than shapes, and borders that keep their width are drawn for one object alone.
bool Renderer::AlikeDrawings::onlyShapes(const Sprite& sprite) {
  return sprite._graphics && sprite.contentBounds().empty() && !(sprite._extras && sprite._extras->look.scaleGrid);
}

}  // namespace om
