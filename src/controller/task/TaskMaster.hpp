#pragma once

namespace om {

// What a task type asks of whoever runs it.
class TaskMaster {
 public:
  virtual ~TaskMaster() = default;
  // A task's directions must not talk over the end of the task before.
  [[nodiscard]] virtual bool readyToStartTask() const = 0;  // the task before has ended, or there was none
  virtual void resetCompletionFlag() = 0;                   // a new task has begun
  virtual void taskDone() = 0;                              // no more hints and help until the next one
  // The task type may have left the screen by then.
  virtual void completeTaskIn(double seconds) = 0;
};

}  // namespace om
