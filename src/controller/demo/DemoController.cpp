#include "controller/demo/DemoController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/BoardController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "platform/Json.hpp"
#include "view/demo/DemoView.hpp"

namespace om {
namespace {

constexpr int SKILL = 2;             // the kind of block
constexpr double LEAVE_DELAY = 0.5;  // seconds

}  // namespace

DemoController::DemoController() {
  _dispatcher.addEventListener(DataEvent::ON_GET_DEMO_GAME_BOARD, *this, &DemoController::onGameBoard);
  _dispatcher.addEventListener(AppEvent::DEMO_VIEW_READY, *this, [this](const Ref<DemoView>& view) { _view = view; });
  _dispatcher.addEventListener(AppEvent::SHOW_DEMO_PERFORMANCE, *this, &DemoController::onPerformance);
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &DemoController::onChangeView);
  // The first batch of the program; the sign-in form appears once it has loaded.
  AudioController::loadSounds({{.file = "masteryround_01", .directory = AppModel::langDir},
                               {.file = "congratulationsMastery", .directory = AppModel::langDir}});
}

void DemoController::onChangeView(const std::string& view) {
  if (view == "demo") {
    if (!std::exchange(_entered, true)) _dispatcher.dispatchEvent(DataEvent::GET_DEMO_GAME_BOARD);
    _dispatcher.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
  } else if (view == "demologin") {
    after(LEAVE_DELAY, [this] { _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login"); });
  }
}

void DemoController::onGameBoard(const Json& gameBoard) {
  std::vector<int> stages;
  for (const auto& block : gameBoard) {
    if (asInt(member(block, "tbType")) == SKILL) stages.push_back(BoardController::stageOf(block));
  }
  stages.erase(std::unique(stages.begin(), stages.end()), stages.end());
  const auto buttons = _view->showStages(stages);
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    on(*buttons[i], Pointer::Click, [this, stage = stages[i]] { openStage(stage); });
  }
}

void DemoController::openStage(int stage) {
  TaskModel::levelNum = stage;
  TaskModel::totalScore = 0;
  _dispatcher.dispatchEvent(DataEvent::GET_DEMO_TASK_BLOCK, {.taskBlockType = SKILL, .level = stage});
}

void DemoController::onPerformance() {
  _dispatcher.dispatchEvent(AppEvent::SHOW_SIMPLE_DIALOG, std::to_string(TaskModel::totalScore) + " points");
}

}  // namespace om
