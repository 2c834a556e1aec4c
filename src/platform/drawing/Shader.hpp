#pragma once

#include <string>

namespace om {

// A program of the graphics card from the texts of its two halves; 0 when the card refuses it, with a diagnostic line.
// Needs OpenGL ES 2.
[[nodiscard]] unsigned makeShader(const std::string& vertices, const std::string& pixels);

}  // namespace om
