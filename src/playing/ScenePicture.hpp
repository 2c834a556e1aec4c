#pragma once

#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"

namespace om {

// What lies beneath the stage, drawn without a window to be seen. Nothing when this machine can't draw it.
[[nodiscard]] Ref<Image> scenePicture(const Ref<Scene>& scene, int width, int height);

// The stage above its scene. `window` keeps what was drawn of the stage, for the next time.
[[nodiscard]] Ref<Image> wholePicture(Stage& stage, const Ref<Image>& window);

}  // namespace om
