#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "platform/text/StyledText.hpp"

namespace om {

// What a style sheet says of a tag ("h1") or a class (".stanza"); what it leaves open stays as it is around.
struct MarkupStyle {
  std::optional<std::string> font = std::nullopt;
  std::optional<double> size = std::nullopt;
  std::optional<Colour> colour = std::nullopt;
  std::optional<bool> bold = std::nullopt;
  std::optional<Align> align = std::nullopt;
  std::optional<double> indent = std::nullopt;
  std::optional<double> leading = std::nullopt;
};
using MarkupStyles = std::map<std::string, MarkupStyle>;

// Reads b, i, u, br, p (align), font (face, size, color), sup and entities, and h1, h2, li, em, a and span, which look
// as the styles say. What is none of these, or has no partner, stays in the text as it stands. The format is that of
// letters outside all tags.
[[nodiscard]] StyledText readMarkup(std::string_view markup, const TextFormat& format, const MarkupStyles& styles = {});

}  // namespace om
