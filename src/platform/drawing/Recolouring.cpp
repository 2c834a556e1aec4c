/*
 * Moves the colours of each pixel towards the tint and then adds the offsets, on colours already
 * multiplied by their opacity.
 */
#include "platform/drawing/Recolouring.hpp"

#include <array>

namespace om {

void Recolouring::apply(Image& image) const {
  constexpr double HALF = 0.5;  // cut behind the point, the sum is rounded
  const double part = std::clamp(amount, 0.0, 1.0);
  struct Channel {
    unsigned shift;
    double added;  // to a fully opaque pixel
  };
  const auto channel = [&](unsigned shift, int offset) {
    return Channel{shift, ((tint >> shift) & 0xFFU) * part + offset};
  };
  const std::array channels{channel(16, red), channel(8, green), channel(0, blue)};
  auto pixels = image.pixels();
  for (std::uint32_t& pixel : pixels) {
    const double opacity = pixel >> 24U;
    if (opacity == 0) continue;
    std::uint32_t changed = pixel & 0xFF000000U;
    for (const auto& [shift, added] : channels) {
      // What is added shrinks with the opacity: 100 at opacity 51 becomes 20.
      const double value = ((pixel >> shift) & 0xFFU) * (1 - part) + added * opacity / 255;
      // No colour may exceed the opacity in this form, so that is the upper bound, not 255.
      changed |= static_cast<std::uint32_t>(std::clamp(value, 0.0, opacity) + HALF) << shift;
    }
    pixel = changed;
  }
  image.setPixels(pixels);
}

}  // namespace om
