#include "controller/demo/DemoController.hpp"

#include "controller/AudioController.hpp"
#include "controller/board/GameBoardRecord.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/network/Json.hpp"
#include "view/demo/DemoView.hpp"

namespace om {
namespace {

constexpr double LEAVE_DELAY = 0.5;  // seconds

}  // namespace

DemoController::DemoController() {
  _dispatcher.addEventListener(DataEvent::ON_GET_DEMO_GAME_BOARD, *this, &DemoController::onGameBoard);
  _dispatcher.addEventListener(AppEvent::DEMO_VIEW_READY, *this, [this](const Ref<DemoView>& view) { _view = view; });
  _dispatcher.addEventListener(AppEvent::SHOW_DEMO_PERFORMANCE, *this, &DemoController::onPerformance);
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &DemoController::onChangeView);
  // The first batch of the program; the sign-in form appears once it has loaded.
  AudioController::loadSounds({languageCue("masteryround_01"), languageCue("congratulationsMastery")});
}

void DemoController::onChangeView(const std::string& view) {
  if (view == "demo") {
    if (!_built) _dispatcher.dispatchEvent(DataEvent::GET_DEMO_GAME_BOARD);
    _dispatcher.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
  } else if (view == "demologin") {
    after(LEAVE_DELAY, [this] { _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login"); });
  }
}

void DemoController::onGameBoard(const Json& gameBoard) {
  _built = true;
  int last = 0;
  const GameBoardRecord record(gameBoard);
  for (const auto& block : record.blocks()) {
    const int stage = block.stage();
    if (block.type != BoardBlock::SKILL || stage == last) continue;
    last = stage;
    on(*_view->addStage(stage), Pointer::Click, [this, stage] { openStage(stage); });
  }
}

void DemoController::openStage(int stage) {
  TaskModel::levelNum = stage;
  TaskModel::totalScore = 0;
  _dispatcher.dispatchEvent(DataEvent::GET_DEMO_TASK_BLOCK, {.taskBlockType = BoardBlock::SKILL, .level = stage});
}

void DemoController::onPerformance() {
  _dispatcher.dispatchEvent(AppEvent::SHOW_SIMPLE_DIALOG, std::to_string(TaskModel::totalScore) + " points");
}

}  // namespace om
