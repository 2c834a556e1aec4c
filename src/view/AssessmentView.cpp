/*
 * Starts hidden and, when it is added to the stage, sends out an event that carries a reference to
 * itself.
 */
#include "view/AssessmentView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"

namespace om {

AssessmentView::AssessmentView() { setVisible(false); }

void AssessmentView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::ASSESSMENT_VIEW_READY, ref<AssessmentView>());
}

}  // namespace om
