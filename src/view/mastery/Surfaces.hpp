#pragma once

#include <string>

#include "platform/scene/Model.hpp"

namespace om {

// What things in space are covered with.

// A picture of the library; `part` of it, stretched to a square of so many pixels.
[[nodiscard]] Ref<Texture> pictureTexture(const std::string& name, const Rect& part, int pixels = 256);

// A soft dark spot to lie beneath something of this size.
[[nodiscard]] Ref<Model> softShadow(float width, float depth, const std::string& picture = "BoxShadow");

// Swings about the upright axis, less and less, until it rests.
void rock(Node& node);

}  // namespace om
