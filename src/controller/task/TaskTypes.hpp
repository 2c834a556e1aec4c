#pragma once

#include <string>

#include "controller/task/types/AbstractType.hpp"

namespace om {

// The controller for a task, by its representation and the exact text of its type; nullptr when there is none, or when
// the definition lacks something.
[[nodiscard]] Ref<AbstractType> makeTaskType(const TaskDefinition& definition, TaskView& taskView,
                                             const Ref<Sprite>& dragsLayer, TaskMaster& taskMaster);

}  // namespace om
