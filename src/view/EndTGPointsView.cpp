#include "view/EndTGPointsView.hpp"

#include <algorithm>

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"

namespace om {

EndTGPointsView::EndTGPointsView() : ModalPanel(0.5) {
  usePicture("SimpleDialogPanel");
  useButton("okBtn", [this] { confirm(); });
}

void EndTGPointsView::onAddedToStage() {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::SHOW_END_TG_POINTS_DIALOG, *this, &EndTGPointsView::onShow);
  dispatcher.addEventListener(AppEvent::HIDE_END_TG_POINTS_DIALOG, *this, [this] { close(); });
}

void EndTGPointsView::onShow(const BlockPoints& block) {
  _blockComplete = block.blockComplete;
  setMessage((block.points > 0 ? "+" : "") + std::to_string(std::max(block.points, 0)) + " points");
  open([this] { confirm(); });
}

void EndTGPointsView::confirm() {
  close();
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::POINTS_DIALOGUE_CLOSED, _blockComplete);
}

}  // namespace om
