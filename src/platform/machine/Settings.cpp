/*
 * Looks up a setting by name, first in the environment and then in settings.json, which is read
 * and parsed anew on each call that gets that far.
 */
#include "platform/machine/Settings.hpp"

#include <cctype>
#include <cstdlib>

#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"

namespace om {

namespace {

bool isUpper(char letter) { return std::isupper(static_cast<unsigned char>(letter)) != 0; }

std::string variableFor(const std::string& name) {
  std::string variable = "ORVANTA_";
  for (std::size_t i = 0; i < name.size(); ++i) {
    // An underscore goes before a capital that follows another kind of letter, or that ends a run
    // of capitals: "webURLPath" gives WEB_URL_PATH.
    const bool wordEnds = i > 0 && isUpper(name[i]) && !isUpper(name[i - 1]);
    const bool wordBegins = i > 0 && isUpper(name[i]) && i + 1 < name.size() && !isUpper(name[i + 1]);
    if (wordEnds || wordBegins) variable += '_';
    variable += static_cast<char>(std::toupper(static_cast<unsigned char>(name[i])));
  }
  return variable;
}

}  // namespace

std::string setting(const std::string& name) {
  const char* const variable = std::getenv(variableFor(name).c_str());  // NOLINT(concurrency-mt-unsafe)
  // A variable that is set but empty still wins over the file.
  if (variable != nullptr) return variable;
  const auto file = parseJson(Platform::current().resources().text("settings.json"));
  if (!file) diagnostic("settings.json is missing or no JSON");
  // Without a file, member finds no object and asText gives the empty text. The temporary Json
  // lives until this statement ends, long enough for the copy asText returns.
  return asText(member(file.value_or(Json()), name));
}

}  // namespace om
