#include "view/EndTGPointsView.hpp"

#include <algorithm>

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"

namespace om {

void EndTGPointsView::onAddedToStage() {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::SHOW_END_TG_POINTS_DIALOG, *this, &EndTGPointsView::onShow);
  dispatcher.addEventListener(AppEvent::HIDE_END_TG_POINTS_DIALOG, *this, [this] { setVisible(false); });
}

void EndTGPointsView::onShow(const BlockPoints& block) {
  _blockComplete = block.blockComplete;
  show((block.points > 0 ? "+" : "") + std::to_string(std::max(block.points, 0)) + " points");
}

void EndTGPointsView::closed() {
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::POINTS_DIALOGUE_CLOSED, _blockComplete);
}

}  // namespace om
