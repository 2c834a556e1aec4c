#pragma once

#include "platform/Sprite.hpp"

namespace om {

// Small screens that show how the platform layer is used; the same picture is expected of each on every platform.
Ref<Sprite> makeLoginSample();
Ref<Sprite> makeTraySample();
Ref<Sprite> makeBarsSample();
Ref<Sprite> makeCubeSample();

}  // namespace om
