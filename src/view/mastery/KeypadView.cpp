/*
 * Announces itself, with a reference to itself, when it first comes onto the stage.
 */
#include "view/mastery/KeypadView.hpp"

#include <utility>

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"

namespace om {

void KeypadView::onAddedToStage() {
  // Set before the event goes out, so that being added again meanwhile raises no second one.
  if (std::exchange(_told, true)) return;
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::KEYPAD_VIEW_READY, ref<KeypadView>());
}

}  // namespace om
