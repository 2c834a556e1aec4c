/*
 * Switches the host between window and full screen and announces it with FULLSCREEN_BTN, which
 * carries the new state and the top bar's height. toggle(), the delayed leaveSoon() and the host's
 * own report all go through set(), so none of them changes the state without the event.
 */
#include "controller/task/FullScreenSwitch.hpp"

#include "event/AppEvent.hpp"
#include "platform/Platform.hpp"
#include "utils/UrlUtil.hpp"

namespace om {

FullScreenSwitch::FullScreenSwitch(Ref<Sprite> topBar) : _topBar(std::move(topBar)) {
  Platform::current().host().whenFullScreenLeft(*this, [this] { set(DisplayState::Normal); });
}

void FullScreenSwitch::toggle() {
  if (UrlUtil::isTabletOS()) return;
  const bool window = Platform::current().host().displayState() == DisplayState::Normal;
  set(window ? DisplayState::FullScreen : DisplayState::Normal);
}

void FullScreenSwitch::leaveSoon() {
  if (UrlUtil::isTabletOS()) return;
  after(1, [this] {
    // Asked only after the second has passed, since the state may have changed meanwhile.
    if (Platform::current().host().displayState() == DisplayState::FullScreen) set(DisplayState::Normal);
  });
}

void FullScreenSwitch::set(DisplayState state) {
  Platform::current().host().setDisplayState(state);
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::FULLSCREEN_BTN,
                                                {state == DisplayState::FullScreen, _topBar->height()});
}

}  // namespace om
