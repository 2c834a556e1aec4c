#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/pictures/Drawing.hpp"

namespace om {

struct SvgResult {
  std::optional<Drawing> drawing;   // nothing when the file is broken
  std::vector<std::string> faults;  // what was left out, or why it is broken
};

// Reads a drawing out of the text of an SVG file. What is understood, and the attributes for frames, stand in
// art/README.md. `other` gives the drawing of another file that this one uses; nothing when there is none.
[[nodiscard]] SvgResult readSvg(std::string text,
                                const std::function<Ref<const Drawing>(std::string_view file)>& other);

}  // namespace om
