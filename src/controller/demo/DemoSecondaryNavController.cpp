/*
 * Fills the panel with the rows of a section and turns clicks on them into events: a start button
 * asks for its task block, an info button opens the overview of its stage. buildMenu() works on
 * the view, so DEMO_NAV_VIEW_READY has to have come before it is called.
 */
#include "controller/demo/DemoSecondaryNavController.hpp"

#include "event/AppEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "view/demo/DemoSecondaryNavView.hpp"

namespace om {

DemoSecondaryNavController::DemoSecondaryNavController() {
  _dispatcher.addEventListener(AppEvent::DEMO_NAV_VIEW_READY, *this, &DemoSecondaryNavController::onViewReady);
}

void DemoSecondaryNavController::onViewReady(const Ref<DemoSecondaryNavView>& view) {
  _view = view;
  on(*view->closeButton(), Pointer::Click, [this] { _view->setVisible(false); });
}

void DemoSecondaryNavController::buildMenu(std::size_t section, const std::vector<DemoStage>& stages) {
  _view->createMenu(section, stages);
  _view->setVisible(true);
  for (const auto& row : _view->rows()) {
    on(*row->infoButton(), Pointer::Click, [this, stage = row->stage()] { openOverview(stage); });
    for (const auto& start : row->startButtons()) {
      // Stage and block are captured by value, so a later click does not depend on the loop's
      // variables.
      on(*start.button, Pointer::Click, [this, block = start.block] { launchTaskBlock(block); });
    }
  }
}

// The points of the block are counted from here.
void DemoSecondaryNavController::launchTaskBlock(const DemoBlock& block) {
  // Level and score are set before the event goes out, so that its listeners already find those of
  // the new block.
  _launched = block;
  TaskModel::levelNum = block.level;
  TaskModel::totalScore = 0;
  _dispatcher.dispatchEvent(DataEvent::GET_DEMO_TASK_BLOCK, block);
}

void DemoSecondaryNavController::openOverview(int stage) {
  _dispatcher.dispatchEvent(
      DataEvent::LAUNCH_WEB_PAGE,
      AppModel::teacherMaterial + "/extras/v7/OMTeacherOverviewStage" + std::to_string(stage) + ".pdf");
}

}  // namespace om
