#pragma once

#include <cstdint>

#include "tests/support/TestPlatform.hpp"

namespace om {

inline constexpr std::uint32_t RED = 0xFFFF0000;
inline constexpr std::uint32_t WHITE = 0xFFFFFFFF;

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
