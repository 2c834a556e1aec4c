/*
 * Puts the application's state back to its start values and reads its settings anew.
 */
#include "model/AppModel.hpp"

#include <utility>

#include "platform/machine/Settings.hpp"

namespace om {
namespace {

using M = AppModel;

// Each name passed to setting() stands beside the field that takes its value.
const std::pair<const char*, std::string*> SETTINGS[] = {
    {"apiPath", &M::apiPath},
    {"assetsPath", &M::assetsPath},
    {"errorAPIPath", &M::errorAPIPath},
    {"devAPIPath", &M::devAPIPath},
    {"filmExtension", &M::filmExtension},
    {"demoAccessWord", &M::demoAccessWord},
    {"developerCode", &M::developerCode},
    {"administrationSite", &M::administrationSite},
    {"teacherMaterial", &M::teacherMaterial},
};

}  // namespace

// The snapshot holds none of the settings, so they are filled separately.
void AppModel::reset() {
  atStart.restore();
  for (const auto& [name, value] : SETTINGS) *value = setting(name);
}

}  // namespace om
