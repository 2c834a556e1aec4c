#include "controller/task/types/numberBars/checking/CheckingController.hpp"

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"

namespace om {

CheckingController::CheckingController(CheckedTask task) : _task(std::move(task)) {}

void CheckingController::showSequencingCheck(double seconds) {
  after(seconds, [this] { checkingSequenceComplete(); });
}

void CheckingController::showInequalitiesCheck(double seconds) { showSequencingCheck(seconds); }
void CheckingController::showMatchingCheck(double seconds) { showSequencingCheck(seconds); }

void CheckingController::showAdditionCheck(const Items& /*placed*/, bool /*isCorrect*/, const Items& /*items*/,
                                           const std::vector<int>& /*fillPositions*/) {
  showSequencingCheck(1);
}

void CheckingController::showComboAdditionCheck(const Items& /*placed*/, bool /*isCorrect*/,
                                                const Items& /*hiddenBars*/, const Items& /*items*/) {
  showSequencingCheck(1);
}

void CheckingController::checkingSequenceComplete() {
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::CHECKING_ANIMATION_COMPLETE);
}

}  // namespace om
