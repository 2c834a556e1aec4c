#include "controller/BoardController.hpp"

#include <algorithm>

#include "controller/AssessmentController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"
#include "view/BoardView.hpp"

namespace om {
namespace {

constexpr std::string_view STAGE = "Stage ";

// Each board has its own.
std::string themeOf(int stage) {
  const auto& first = AppModel::boardStages;
  const auto boards = std::upper_bound(first.begin(), first.end(), std::max(stage, 1)) - first.begin();
  return std::string(AppModel::backgroundChoices.at(static_cast<std::size_t>(boards) - 1));
}

}  // namespace

BoardController::BoardController() {
  _dispatcher.addEventListener(AppEvent::BOARD_VIEW_READY, *this, &BoardController::onViewReady);
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &BoardController::onChangeView);
  _dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_SIGN_IN, *this, &BoardController::onSignIn);
  _dispatcher.addEventListener(DataEvent::ON_GET_CURRENT_GAME_BOARD, *this, &BoardController::onGameBoard);
}

int BoardController::stageOf(const Json& block) {
  const std::string label = asText(member(block, "tbLabel"));
  return label.starts_with(STAGE) ? toInt(label.substr(STAGE.size())) : 0;
}

void BoardController::onViewReady(const Ref<BoardView>& view) {
  _view = view;
  on(*view->goButton(), Pointer::Click, [this] { _dispatcher.dispatchEvent(DataEvent::GET_CURRENT_TASK_BLOCK); });
}

void BoardController::onSignIn(const Json& reply) {
  _gameBoard = member(reply, "gameBoard");
  TaskModel::totalScore = asInt(member(reply, "totalPoints"));
  if (!AssessmentController::isDue(reply) || UserModel::assessmentGiven)
    _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
}

void BoardController::onChangeView(const std::string& view) {
  _open = false;
  if (view == "login") _gameBoard = {};
  if (view != "board") return;
  _dispatcher.dispatchEvent(AppEvent::RESET_INACTIVITY_TIMEOUT);
  if (UserModel::sessionTimeLimitReached) {
    _dispatcher.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_REACHED);
  } else {
    open();
  }
}

void BoardController::open() {
  _open = true;
  _view->clear();
  if (_gameBoard.is_array()) {
    // Once the screens have changed.
    after(0, [this] { show(); });
  } else {
    _dispatcher.dispatchEvent(DataEvent::GET_CURRENT_GAME_BOARD);
  }
}

void BoardController::onGameBoard(const Json& gameBoard) {
  _gameBoard = gameBoard;
  if (_open) show();
}

void BoardController::show() {
  if (!_open) return;
  for (const auto& block : std::exchange(_gameBoard, {})) {
    if (asInt(member(block, "userStatus")) > 0) TaskModel::levelNum = stageOf(block);
  }
  UserModel::currentStage = TaskModel::levelNum;
  AppModel::background = themeOf(TaskModel::levelNum);
  _dispatcher.dispatchEvent(TaskEvent::INIT_SCORE);
  _dispatcher.dispatchEvent(AppEvent::UPDATE_TINY_BADGE);
  _view->show(UserModel::fname + " " + UserModel::lname, TaskModel::totalScore);
  _dispatcher.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
}

}  // namespace om
