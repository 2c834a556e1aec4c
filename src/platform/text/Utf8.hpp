#pragma once

#include <string>
#include <string_view>

namespace om {

// Between texts as they are kept (bytes) and their letters. What is no valid UTF-8 becomes U+FFFD.
[[nodiscard]] std::u32string toLetters(std::string_view text);
[[nodiscard]] std::string fromLetters(std::u32string_view letters);

}  // namespace om
