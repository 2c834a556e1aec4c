/*
 * Offers saving an image as PNG; false if opening fails.
 */
#pragma once

#include <string>

#include "platform/drawing/Canvas.hpp"

namespace om {

[[nodiscard]] bool savePng(const Image& image, const std::string& file);

}  // namespace om
