#pragma once

namespace om {

// What a task type asks of whoever runs it: a task's directions must not talk over the end of the task before.
class TaskMaster {
 public:
  virtual ~TaskMaster() = default;
  [[nodiscard]] virtual bool readyToStartTask() const = 0;  // the task before has ended, or there was none
  virtual void resetCompletionFlag() = 0;                   // a new task has begun
};

}  // namespace om
