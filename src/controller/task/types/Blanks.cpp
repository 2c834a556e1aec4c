/*
 * Tests a task's definition before it is shown: whether it asks for anything, and whether the tray
 * can supply the answers. trayFlaw goes through the blanks of the chosen kinds of row and stops at
 * the first that can't be built; an answer counts as buildable when the tray has it whole or has
 * all its parts. An empty string means that nothing is lacking.
 */
#include "controller/task/types/Blanks.hpp"

#include <algorithm>

#include "model/TaskModel.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

// The first value that an answer is built of and the tray lacks.
std::string lackingFor(const std::string& answer) {
  const auto& tray = TaskModel::sliderContents;
  const auto lacks = [&](const std::string& value) { return std::find(tray.begin(), tray.end(), value) == tray.end(); };
  if (!lacks(answer)) return "";
  auto parts = StringUtil::separateWithFullDecimalValues(answer);
  // Among several parts a zero adds nothing, so the tray needn't have one. An answer that is 0
  // itself stays and is looked for.
  if (parts.size() > 1) std::erase(parts, "0");
  // A part such as .5 is looked up as 0.5, with its leading zero.
  for (auto& part : parts)
    if (part.front() == '.') part.insert(0, "0");
  const auto lacking = std::find_if(parts.begin(), parts.end(), lacks);
  return lacking == parts.end() ? "" : *lacking;
}

// One of several answers is enough.
bool canBeBuilt(const Token& token) {
  return std::any_of(token.values().begin(), token.values().end(),
                     [](const std::string& answer) { return lackingFor(answer).empty(); });
}

}  // namespace

bool hasBlanks(const std::vector<DisplayRow>& rows, std::size_t positions) {
  const auto isOne = [positions](int blank) { return blank >= 0 && static_cast<std::size_t>(blank) < positions; };
  return std::any_of(rows.begin(), rows.end(),
                     [&](const DisplayRow& row) { return std::any_of(row.fills.begin(), row.fills.end(), isOne); });
}

std::string trayFlaw(const std::vector<DisplayRow>& rows, const std::vector<std::string>& kinds,
                     const Sentence& sentence) {
  if (TaskModel::sliderType == "none") return "";
  for (const DisplayRow& row : rows) {
    if (std::find(kinds.begin(), kinds.end(), row.kind) == kinds.end()) continue;
    for (const int blank : row.fills) {
      // Skips blanks that point outside the sentence, such as the -1 of a row kept for later; the
      // index below relies on it.
      if (blank < 0 || blank >= std::ssize(sentence)) continue;
      const Token& token = sentence[static_cast<std::size_t>(blank)];
      // Reached only if none of the answers can be built, so the first one surely lacks something
      // that the message can name.
      if (!canBeBuilt(token))
        return "has no " + lackingFor(token.first()) + " in its sliderContents, which " + token.first() + " needs";
    }
  }
  return "";
}

}  // namespace om
