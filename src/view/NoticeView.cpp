#include "view/NoticeView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"

namespace om {

NoticeView::NoticeView() { setVisible(false); }

void NoticeView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::NOTICE_VIEW_READY, ref<NoticeView>());
}

}  // namespace om
