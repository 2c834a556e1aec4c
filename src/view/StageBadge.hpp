#pragma once

#include "platform/pictures/Picture.hpp"

namespace om {

// The badge of a stage shows what it is about. Nothing for a stage that is none.
[[nodiscard]] Ref<Picture> makeStageBadge(int stage);

}  // namespace om
