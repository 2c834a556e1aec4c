/*
 * Finds the badge picture of a stage through a table of subjects.
 */
#include "view/StageBadge.hpp"

#include <array>

#include "model/AppModel.hpp"

namespace om {
namespace {

// From stage 1.
constexpr std::array<const char*, AppModel::stages> SUBJECTS = {
    "number",    "number",    "add", "placevalue", "add",       "add",       "placevalue", "add",       "placevalue",
    "add",       "mult",      "add", "mult",       "fractions", "mult",      "mult",       "fractions", "fractions",
    "fractions", "fractions", "add", "mult",       "fractions", "fractions", "fractions",  "mult"};

}  // namespace

Ref<Picture> makeStageBadge(int stage) {
  // Checked before the subtraction, as stage 0 would wrap to a huge index and at() would throw.
  // Stage 3 reads index 2, "add".
  if (stage < 1 || stage > AppModel::stages) return nullptr;
  return make<Picture>("assets.ui.badges." + std::string(SUBJECTS.at(static_cast<std::size_t>(stage) - 1)));
}

}  // namespace om
