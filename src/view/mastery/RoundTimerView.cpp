#include "view/mastery/RoundTimerView.hpp"

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"

namespace om {
namespace {

constexpr double FRAME = 3;
constexpr Rect BAR = {FRAME, FRAME, 350, 10};

}  // namespace

RoundTimerView::RoundTimerView() {
  graphics().rect(BAR.grown(FRAME), fill(0x205780));
  graphics().rect(BAR, fill(0xFFCC33));
}

void RoundTimerView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::TIMER_VIEW_READY, ref<RoundTimerView>());
}

}  // namespace om
