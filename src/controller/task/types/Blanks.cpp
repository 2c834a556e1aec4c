#include "controller/task/types/Blanks.hpp"

#include <algorithm>

namespace om {

bool hasBlanks(const std::vector<DisplayRow>& rows, std::size_t positions) {
  const auto isOne = [positions](int blank) { return blank >= 0 && static_cast<std::size_t>(blank) < positions; };
  return std::any_of(rows.begin(), rows.end(),
                     [&](const DisplayRow& row) { return std::any_of(row.fills.begin(), row.fills.end(), isOne); });
}

std::string cardBlanksFlaw(const std::vector<DisplayRow>& rows, std::size_t positions, const std::string& tray) {
  if (!hasBlanks(rows, positions)) return "has no blank in its displayArray";
  const auto lacking = std::find_if(rows.begin(), rows.end(), [&](const DisplayRow& row) {
    return hasBlanks({row}, positions) && tray.find(row.kind) == std::string::npos;
  });
  return lacking == rows.end() ? "" : "has blanks for " + lacking->kind + ", but sliderType " + tray;
}

}  // namespace om
