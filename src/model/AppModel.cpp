#include "model/AppModel.hpp"

#include <cstdlib>

#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"

namespace om {
namespace {

using M = AppModel;

struct Setting {
  const char* key;
  const char* variable;  // of the environment; it comes first
  std::string* value;
};

const Setting SETTINGS[] = {
    {"apiPath", "ORVANTA_API_PATH", &M::apiPath},
    {"assetsPath", "ORVANTA_ASSETS_PATH", &M::assetsPath},
    {"errorAPIPath", "ORVANTA_ERROR_API_PATH", &M::errorAPIPath},
    {"devAPIPath", "ORVANTA_DEV_API_PATH", &M::devAPIPath},
    {"filmExtension", "ORVANTA_FILM_EXTENSION", &M::filmExtension},
    {"demoAccessWord", "ORVANTA_DEMO_ACCESS_WORD", &M::demoAccessWord},
    {"developerCode", "ORVANTA_DEVELOPER_CODE", &M::developerCode},
};

void readSettings() {
  const auto file = parseJson(Platform::current().resources().text("settings.json"));
  if (!file) diagnostic("settings.json is missing or no JSON");
  for (const auto& setting : SETTINGS) {
    const char* variable = std::getenv(setting.variable);  // NOLINT(concurrency-mt-unsafe)
    *setting.value = variable != nullptr ? variable : asText(member(file.value_or(Json()), setting.key));
  }
}

}  // namespace

void AppModel::reset() {
  atStart.restore();
  readSettings();
}

}  // namespace om
