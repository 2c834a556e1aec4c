/*
 * Returns the fields of the mastery round to their start values.
 */
#include "model/MasteryModel.hpp"

#include "model/Snapshot.hpp"

namespace om {
namespace {

using M = MasteryModel;
// Holds references to the fields along with copies of their values.
const Snapshot atStart(M::masteryRoundBlockID, M::timeLimitSecs, M::taskTimeLimit, M::allMasteryRoundsCompleted,
                       M::diffLevels, M::tasks, M::masteryRoundTasks, M::currRoundScore, M::currLevelMastered);

}  // namespace

void MasteryModel::reset() { atStart.restore(); }

}  // namespace om
