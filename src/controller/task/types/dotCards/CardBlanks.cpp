#include "controller/task/types/dotCards/CardBlanks.hpp"

#include <algorithm>

#include "controller/task/types/Blanks.hpp"
#include "controller/task/types/dotCards/CardTask.hpp"
#include "controller/task/types/dotCards/EqualGroups.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"

namespace om::cardBlanks {

std::string kindFlaw(const TaskDefinition& task) {
  const std::size_t positions = task.subtasks.front().size();
  const std::string& tray = TaskModel::sliderType;
  if (!hasBlanks(task.rows, positions)) return "has no blank in its displayArray";
  const auto lacking = std::find_if(task.rows.begin(), task.rows.end(), [&](const DisplayRow& row) {
    return hasBlanks({row}, positions) && tray.find(row.kind) == std::string::npos;
  });
  return lacking == task.rows.end() ? "" : "has blanks for " + lacking->kind + ", but sliderType " + tray;
}

std::string valueFlaw(const TaskDefinition& task) {
  const int type = toInt(task.taskTypes.front());
  const Sentence& sentence = task.subtasks.front();
  const auto roles = equalGroups::isType(type) ? equalGroups::Roles::of(sentence) : std::nullopt;
  // Most columns are filled digit by digit; equal groups stand in none.
  if ((task.orient == "v" && !roles) || CardTask::of(type).digitByDigit) return "";
  auto rows = task.rows;
  // Cards show what is in equal groups: each of 3 x 4 takes a 4, also where the 3 is asked for.
  for (DisplayRow& row : rows) {
    if (!roles || row.kind != "cards") continue;
    std::replace(row.fills.begin(), row.fills.end(), static_cast<int>(roles->groups), static_cast<int>(roles->size));
  }
  return trayFlaw(rows, {"cards", "numbers"}, sentence);
}

}  // namespace om::cardBlanks
