/*
 * Returns the fields of the current block and task to their start values.
 */
#include "model/TaskModel.hpp"

#include "model/Snapshot.hpp"

namespace om {
namespace {

using M = TaskModel;
// The values are copied when this is made; a field that is not listed would keep its value through
// restore().
const Snapshot atStart(M::taskBlockID, M::taskBlockType, M::tasks, M::tbPos, M::taskGroupIconIdx, M::taskBlockDeduction,
                       M::studentMDA, M::taskID, M::previewTaskID, M::levelNum, M::subLevel, M::diffLevel,
                       M::taskStartTime, M::representation, M::score, M::totalScore, M::goButtonActive, M::sliderType,
                       M::sliderContents, M::randomSlider, M::sliderObjBeingDragged, M::clickCatcher);

}  // namespace

void TaskModel::reset() { atStart.restore(); }

}  // namespace om
