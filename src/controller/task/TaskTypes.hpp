#pragma once

#include <string>

#include "controller/task/types/AbstractType.hpp"

namespace om {

struct MadeTask {
  Ref<AbstractType> type;  // nullptr: it can't be shown
  std::string flaw = {};   // and why, as in TaskFlaws.hpp
};

// The controller for a task, by its representation and the exact text of its type.
[[nodiscard]] MadeTask makeTaskType(const TaskDefinition& definition, TaskView& taskView, const Ref<Sprite>& dragsLayer,
                                    TaskMaster& taskMaster);

}  // namespace om
