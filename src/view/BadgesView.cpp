#include "view/BadgesView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"

namespace om {

BadgesView::BadgesView() { setVisible(false); }

void BadgesView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::BADGES_VIEW_READY, ref<BadgesView>());
}

}  // namespace om
