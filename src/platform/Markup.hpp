#pragma once

#include <string>
#include <string_view>

#include "platform/StyledText.hpp"

namespace om {

// Reads b, i, u, br, p (align), font (face, size, color), sup and entities. What is none of these, or has no partner,
// stays in the text as it stands. The format is that of letters outside all tags; an empty superscript font means the
// font around it.
[[nodiscard]] StyledText readMarkup(std::string_view markup, const TextFormat& format,
                                    const std::string& superscriptFont);

}  // namespace om
