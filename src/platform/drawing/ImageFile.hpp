#pragma once

#include "platform/drawing/Canvas.hpp"

namespace om {

// The picture in a PNG or JPEG file; nothing when the bytes are neither or the picture is too large.
[[nodiscard]] Ref<Image> readImage(const std::vector<std::uint8_t>& bytes);

}  // namespace om
