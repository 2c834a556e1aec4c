/*
 * Gives its world to the stage on arrival and takes it away on leaving, unless the stage shows
 * another world by then.
 */
#include "view/mastery/ThreeDView.hpp"

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"
#include "platform/Platform.hpp"

namespace om {

void ThreeDView::onAddedToStage() {
  stage()->setScene(_world);
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::THREE_D_VIEW_READY, ref<ThreeDView>());
}

void ThreeDView::onRemovedFromStage() {
  Stage& stage = Platform::current().stage();
  if (stage.scene() == _world) stage.setScene(nullptr);
}

}  // namespace om
