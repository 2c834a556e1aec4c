#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "platform/display/SpriteExtras.hpp"
#include "platform/drawing/FilterEffects.hpp"
#include "platform/drawing/Renderer.hpp"

namespace om {

// Something drawn once and kept as pixels.
struct Kept {
  Ref<Image> image;
  Matrix place;         // to the target's pixels, when it was drawn
  Rect target;          // where the image then lay
  bool cut = false;     // only the part in sight, as it is too large
  unsigned usedAt = 0;  // counts the window's drawings

  // The way from there to where it lies now, in whole pixels. Nothing when it must be drawn anew, as its size or its
  // place between the pixels has changed.
  [[nodiscard]] std::optional<Matrix> wayTo(const Matrix& now) const;
  // The same for passing pictures.
  [[nodiscard]] std::optional<Matrix> roughWayTo(const Matrix& now) const;
  [[nodiscard]] std::size_t bytes() const { return static_cast<std::size_t>(target.width * target.height) * 4; }
};

// How a bitmap made at one place is stretched to pass another; nothing when that would be seen.
[[nodiscard]] std::optional<Matrix> roughWay(const Matrix& from, const Matrix& to);

// What the renderer remembers of an object that it has shown: how it looked, so as to tell what has changed, and the
// bitmaps kept of it.
struct Renderer::Shown {
  struct Bitmaps {
    std::optional<Kept> drawing;                // what the object draws itself
    std::optional<Kept> whole;                  // with all that is in it, in its own colours
    std::optional<FilterEffects> filterSource;  // of `whole`
    std::vector<std::pair<Filter, FilterEffects::Effect>> effects;
    std::optional<Matrix> stoodAt;  // where it was when a bitmap of a part of it would last have been of use

    void dropWhole() {
      whole.reset();
      filterSource.reset();
      effects.clear();
    }
  };

  explicit Shown(const Sprite& object) : sprite(&object), life(object.weak_from_this()) {}

  [[nodiscard]] bool isOf(const Sprite& object) const { return sprite == &object && !life.expired(); }
  [[nodiscard]] bool hidden() const { return alpha <= 0; }
  [[nodiscard]] bool hasEffects() const { return look && (!look->filters.empty() || look->colours != Recolouring{}); }
  [[nodiscard]] bool offPlace() const { return stretched || shift != Point{}; }
  // From its own space to pixels, given the same of its container.
  [[nodiscard]] Matrix placeIn(const Matrix& container) const;
  // The pixels that it can reach.
  [[nodiscard]] Rect coverIn(const Matrix& container) const;
  // The pixels of what it draws itself.
  [[nodiscard]] Rect drawingAt(const Matrix& place) const { return place.map(drawing).grown(1); }
  // The pixels of what is in it, its own filters and window left out.
  [[nodiscard]] Rect insideAt(const Matrix& place) const;
  // The way of the bitmap with all that is in it; nothing when there is none that fits.
  [[nodiscard]] std::optional<Matrix> wayOfWholeTo(const Matrix& place) const;
  Bitmaps& keep();
  // Throws away the bitmaps that were last used before that time. The bytes that the others take.
  std::size_t sweep(unsigned before);

  const Sprite* sprite;
  std::weak_ptr<const Sprite> life;  // while it is held, no other object gets this address
  bool known = false;                // has been followed before
  unsigned revision = 0;
  unsigned graphicsRevision = 0;
  unsigned contentRevision = 0;

  Matrix matrix;
  double alpha = 0;  // 0 also when hidden
  std::unique_ptr<Sprite::Look> look;
  // While it moves, an object stands up to half a pixel off its place, so that its bitmaps fit; while it grows or
  // turns, its bitmap is stretched. When it comes to rest it is drawn as it should be.
  Point shift;
  bool stretched = false;
  Matrix drawnAt;         // its last place to which it was not stretched
  bool restless = false;  // something in it is still to come to rest

  Rect drawing;            // around what it draws itself, in its own space
  Rect inside;             // around that and everything in it, without filters
  double reach = 0;        // of all filters, in pixels
  double insideReach = 0;  // without its own
  double drawingCost = 0;  // estimated microseconds, for drawing from paths
  double cost = 0;         // for all of it, with the bitmaps that are worth keeping
  double wholeCost = 0;    // for all of it without them, as while it grows
  unsigned changedAt = 0;  // counts the window's drawings; 0: never since it came
  unsigned redrawnAt = 0;  // the same of what it draws itself

  std::vector<Shown> children;
  std::unique_ptr<Bitmaps> bitmaps;
};

// Estimated microseconds for laying a bitmap of so many pixels down.
[[nodiscard]] inline double copyCost(double pixels) { return 1 + pixels * 0.0004; }

}  // namespace om
