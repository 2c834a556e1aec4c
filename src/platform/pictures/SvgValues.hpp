#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "platform/drawing/Paint.hpp"
#include "platform/drawing/Path.hpp"
#include "platform/pictures/Drawing.hpp"

namespace om {

// The texts inside the attributes of a picture's file. A broken path or list of transforms throws a std::exception.

[[nodiscard]] Path pathFromData(std::string_view text);
[[nodiscard]] Matrix matrixFromList(std::string_view text);
[[nodiscard]] std::optional<Colour> colourFromText(std::string_view text);  // #rgb or #rrggbb
[[nodiscard]] std::vector<double> numberList(std::string_view text);

// "2:0,0 10:0,-40": what the part has at these frames.
[[nodiscard]] Track trackFromText(std::string_view text);
// "2-22,40": from 2 to 22, and at 40.
[[nodiscard]] std::vector<std::pair<int, int>> stretchesFromText(std::string_view text);
// "TwoPoints:2-22>1 OnePoint:23": a label without an end goes on until the next; ">1" names the frame shown afterwards.
[[nodiscard]] std::vector<FrameLabel> labelsFromText(std::string_view text, int frames);

}  // namespace om
