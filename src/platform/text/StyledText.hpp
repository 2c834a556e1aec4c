#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/text/TextFormat.hpp"

namespace om {

// How some letters of a marked-up text look.
struct TextStyle {
  TextFormat format;
  bool underlined = false;
  double raised = 0;  // above the baseline
  double indent = 0;  // of the first line after a line end

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// Letters and their looks, ready to be laid out. Lines end with '\n' alone.
struct StyledText {
  struct Span {
    std::size_t end = 0;  // the first letter after it
    TextStyle style;
  };
  std::u32string letters;
  std::vector<Span> spans;  // at least one; the last goes on to the end of the text and beyond
};

[[nodiscard]] StyledText plainText(std::string_view text, const TextFormat& format);
// Letters, with every kind of line end as '\n'.
[[nodiscard]] std::u32string linesOf(std::string_view text);

}  // namespace om
