#pragma once

#include <cstdint>
#include <cstdlib>
#include <vector>

#include "tests/support/TestPlatform.hpp"

namespace om {

inline constexpr std::uint32_t RED = 0xFFFF0000;
inline constexpr std::uint32_t WHITE = 0xFFFFFFFF;

// Colours that are off by more than what rounding explains.
inline int differences(const std::vector<std::uint32_t>& ones, const std::vector<std::uint32_t>& others) {
  int different = 0;
  for (std::size_t index = 0; index < ones.size(); ++index) {
    for (const unsigned shift : {0U, 8U, 16U, 24U}) {
      const int one = (ones[index] >> shift) & 0xFFU;
      const int other = (others[index] >> shift) & 0xFFU;
      if (std::abs(one - other) > 3) ++different;
    }
  }
  return different;
}

// For tests that look at pixels, in a window with one pixel to a unit.
class DrawingTest : public PlatformTest {
 protected:
  Ref<Sprite> addBox(const Rect& box, Colour colour = 0xFF0000) {
    auto sprite = stage.add(make<Sprite>());
    sprite->graphics().rect({0, 0, box.width, box.height}, fill(colour));
    sprite->setPosition(box.x, box.y);
    return sprite;
  }
};

}  // namespace om
