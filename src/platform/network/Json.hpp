#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/network/JsonForward.hpp"

namespace om {

// Nothing when the text is no JSON or breaks the limits for what comes from outside (16 MB, 64 levels).
[[nodiscard]] std::optional<Json> parseJson(std::string_view text);

// In one line. Letters that are broken, as in a message from elsewhere, are replaced.
[[nodiscard]] std::string jsonText(const Json& value);
// The same without what nobody may read in a diagnostic line: passwords, tokens and sign-on codes.
[[nodiscard]] Json withoutSecrets(Json record);

// Members read the way the server writes them: numbers as texts and texts as numbers. Whatever is missing, null or of
// another kind gives the default.
[[nodiscard]] const Json& member(const Json& record, std::string_view key);  // a null when missing
[[nodiscard]] std::string asText(const Json& value, const std::string& otherwise = "");
[[nodiscard]] int asInt(const Json& value, int otherwise = 0);
[[nodiscard]] double asNumber(const Json& value);                   // NaN when it is none
[[nodiscard]] std::vector<std::string> asTexts(const Json& value);  // a single value counts as a list of one
[[nodiscard]] std::vector<int> asInts(const Json& value);

}  // namespace om
