#include "view/TGNoticeView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"

namespace om {

TGNoticeView::TGNoticeView() {
  setVisible(false);
  GlobalDispatcher::getInstance().addEventListener(AppEvent::LOAD_TG_NOTICE, *this, &TGNoticeView::onLoad);
}

// There are no movies yet, and one that can't be loaded ends at once.
void TGNoticeView::onLoad(const std::string& file) {
  const bool intro = file.find("Intro") != std::string::npos;
  GlobalDispatcher::getInstance().dispatchEvent(intro ? AppEvent::END_INTRO_TG_NOTICE : AppEvent::END_TG_NOTICE);
}

}  // namespace om
