/*
 * Adds a glow and a shared flag to the time between lifting and putting down; one click catcher is
 * made at first need and reused.
 */
#include "controller/task/TaskCarry.hpp"

#include "model/TaskModel.hpp"

namespace om {

void TaskCarry::pickedUp(Sprite& object) {
  _glow.start(object);
  TaskModel::sliderObjBeingDragged = true;
}

void TaskCarry::putDown() {
  _glow.stop();
  TaskModel::sliderObjBeingDragged = false;
}

Ref<Sprite> TaskCarry::clickCatcher() {
  if (!TaskModel::clickCatcher) TaskModel::clickCatcher = Carry::clickCatcher();
  return TaskModel::clickCatcher;
}

}  // namespace om
