#pragma once

#include <map>
#include <string>
#include <string_view>

// Texts by name as a web form sends them: "a=1&b=x%26y".
namespace om {

using Fields = std::map<std::string, std::string>;

[[nodiscard]] std::string formText(const Fields& fields);
// A text without "=" has no fields. Of a name that comes twice the last value counts.
[[nodiscard]] Fields readForm(std::string_view text);

}  // namespace om
