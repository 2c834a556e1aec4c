/*
 * Runs the bar above the screens: points, stage badge, name, messages, progress of a mastery
 * round, and the button that leaves a task or logs out. The constructor subscribes to the events,
 * but the view arrives later through `onViewReady`, and handlers such as `onChangeView` use it at
 * once, so it must be there before their events. What is shown comes from the shared models.
 * `_middleOfTask` is set when a task arrives and cleared when it ends, when the view changes or
 * when its loss is accepted; together with the score it decides whether leaving costs points.
 */
#include "controller/task/TopBarController.hpp"

#include <algorithm>

#include "event/DataEvent.hpp"
#include "event/DialogEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/display/Stage.hpp"
#include "platform/input/PointerRouter.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"
#include "utils/TextField.hpp"
#include "view/StageBadge.hpp"
#include "view/task/TopBarView.hpp"

namespace om {

namespace {

constexpr double DIMMED = 0.3;

bool isOneOf(const std::string& view, std::initializer_list<const char*> views) {
  return std::find(views.begin(), views.end(), view) != views.end();
}

}  // namespace

TopBarController::TopBarController() {
  using Self = TopBarController;
  // Generic, because the handlers take different arguments and so have different types.
  const auto hear = [this](auto name, auto handler) { _dispatcher.addEventListener(name, *this, handler); };
  hear(AppEvent::TOP_BAR_VIEW_READY, &Self::onViewReady);
  hear(AppEvent::CHANGE_VIEW, &Self::onChangeView);
  hear(AppEvent::SHOW_PRELOADER, &Self::onPreloader);
  hear(AppEvent::DELAY_NETCOMM, &Self::onDelay);
  hear(AppEvent::SHOW_MASTERY_PROGRESS, &Self::showMasteryProgress);
  hear(AppEvent::UPDATE_MASTERY_PROGRESS, &Self::resetMasteryProgress);
  hear(AppEvent::UPDATE_MASTERY_SUBPROGRESS, &Self::fillMasteryProgress);
  hear(AppEvent::UPDATE_TINY_BADGE, &Self::showTinyBadge);
  hear(TaskEvent::INIT_SCORE, &Self::showTotal);
  hear(TaskEvent::SET_SCORE, &Self::onBlock);
  hear(TaskEvent::UPDATE_SCORE, &Self::onTaskEnded);
  hear(TaskEvent::UPDATE_SCORE_MASTERY, &Self::onMasteryPoint);
  hear(DataEvent::ON_GET_TASK_DEF_LEVELS, &Self::onTaskLevels);
  hear(DataEvent::ON_GET_TASK_DEF_DIFF_LEVELS, &Self::onDifficulties);
  hear(DataEvent::ON_GET_TASK_ID_LIST, &Self::onTaskIds);
  hear(DataEvent::GET_STUDENT_SIGN_IN, &Self::onSignIn);
  hear(DataEvent::ON_GET_STUDENT_TASK, &Self::onTaskArrived);
  hear(DataEvent::UPDATE_TASK_DETAILS, &Self::showTaskDetails);
  hear(AppEvent::LOAD_TASK_NOTICE, &Self::dimHowTo);
  hear(AppEvent::ENABLE_HOW_TO_BUTTON, &Self::enableHowTo);
  hear(AppEvent::SHOW_ERROR, &Self::onError);
  hear(TaskEvent::SHOW_TASK_MESSAGE, &Self::showMessage);
  hear(TaskEvent::HIDE_TASK_MESSAGE, &Self::hideMessage);
}

void TopBarController::onViewReady(const Ref<TopBarView>& view) {
  _view = view;
  // The chips and the full screen switch need parts of the view, so they can't be made in the
  // constructor.
  _chips = std::make_unique<ScoreChips>(view->score());
  _fullScreen = std::make_unique<FullScreenSwitch>(view);
  on(*view->logoutBtn(), Pointer::Click, [this] {
    // Leaving a task starts this timer. Without it, the second click of a double click would meet
    // the board and log the pupil out.
    if (!_leavesTask.active()) logOut();
  });
  on(*view->howToBtn(), Pointer::Click, [this] {
    if (_howToWorks) _dispatcher.dispatchEvent(AppEvent::SHOW_NOTICE);
  });
  if (view->fullScreenBtn()) on(*view->fullScreenBtn(), Pointer::Click, [this] { _fullScreen->toggle(); });
  on(*view->taskMsg(), Pointer::Click, [this] { hideMessage(); });
  // The button stays off until ENABLE_HOW_TO_BUTTON comes.
  enableHowTo(false);

  on(*view->badgesBtn(), Pointer::Click, [this] { _dispatcher.dispatchEvent(AppEvent::OPEN_BADGES); });
  addMasteryProgress();
}

void TopBarController::onChangeView(const std::string& view) {
  _middleOfTask = false;  // until the next task arrives
  _view->score()->setVisible(view == "task");
  _view->username()->setVisible(isOneOf(view, {"task", "board", "demo", "assess"}));
  _view->taskID()->setVisible(isOneOf(view, {"task", "demo"}));
  _view->coin()->setVisible(view != "taskView");
  _view->bubbles()->setVisible(view != "taskView");
  if (TaskModel::previewTaskID >= 0) _view->logoutBtn()->setVisible(false);

  if (view != "taskView") {
    // The browser lives as long as the view is "taskView". If that view is announced again, the
    // one that is there stays; a preview gets none.
    _browser.reset();
  } else if (!_browser && TaskModel::previewTaskID < 0) {
    _browser = std::make_unique<TaskBrowser>(*_view);
  }
  if (isOneOf(view, {"task", "login"})) _view->taskID()->setText("");
  // The name is written on these views and not on "task", which keeps the text from before.
  if (isOneOf(view, {"board", "demo", "assess"})) {
    _view->username()->setText(UserModel::fname + " " + UserModel::lname);
  }
  _view->placeUsername(view == "task");
  if (view == "login") {
    _fullScreen->leaveSoon();
    onLossRefused();  // if that was still being asked
    // Must be reset before `showTinyBadge`, which reads it and so clears the badge of the last
    // user.
    UserModel::currentStage = 0;
    showTinyBadge();
    TaskModel::totalScore = 0;
    _view->textCoin()->setText("");  // the next one's is not known yet
  }
  // A strip still on its way in would go on moving after being put away, so its tweens end first.
  _view->taskMsg()->stopTweens();
  _view->taskMsg()->setY(-_view->taskMsg()->height() - 15);
}

void TopBarController::onError(const ErrorMessage& message) {
  if (!message.error.empty()) _fullScreen->leaveSoon();
}

void TopBarController::onBlock() {
  // Rebuilds the chips of a block that may be partly done. `taskGroupIconIdx` counts the scored
  // tasks, not the places in the list: with taskScores 2, -1, 1 there are two chips, the index
  // ends at 2, the last score goes to entry 1, and the deduction grows by 1.
  _chips->begin(TaskModel::levelNum, TaskModel::taskBlockType == 1);
  TaskModel::taskGroupIconIdx = 0;
  for (const auto& task : TaskModel::tasks) {
    if (task.taskScore == -1) continue;  // behind one that can't be shown, some may be done
    _chips->add(task.taskScore);
    TaskModel::taskBlockDeduction += 2 - task.taskScore;
    TaskModel::tasks[static_cast<std::size_t>(TaskModel::taskGroupIconIdx++)].score = task.taskScore;
  }
  showTotal();
}

void TopBarController::onTaskEnded() {
  // Stands before the return, so that a preview, too, no longer counts as in the middle of a task.
  _middleOfTask = false;
  if (!_view || UserModel::isPreview()) return;
  const int score = TaskModel::score;
  _chips->add(score);
  if (score == 2) _view->goldCoin()->play("TwoPoints");
  if (score == 1) _view->goldCoin()->play("OnePoint");
  const auto position = static_cast<std::size_t>(TaskModel::taskGroupIconIdx);
  // The index may have run past the list, in which case the score gets its chip but no entry.
  if (position < TaskModel::tasks.size()) TaskModel::tasks[position].score = score;
  // The total and the badges follow after a pause, while the index below moves on at once for the
  // next task.
  after(1, [this] {
    showTotal();
    _dispatcher.dispatchEvent(TaskEvent::UPDATE_SCORE_BADGES);
  });
  ++TaskModel::taskGroupIconIdx;
}

// Unlike `onTaskEnded`, this adds no chip and leaves the index alone.
void TopBarController::onMasteryPoint() {
  if (TaskModel::score == 1) _view->goldCoin()->play("OnePoint");
  showTotal();
}

void TopBarController::showTotal() {
  _view->textCoin()->setText(StringUtil::addCommaToNumber(static_cast<std::uint32_t>(TaskModel::totalScore)));
}

void TopBarController::showTinyBadge() {
  // Without this, a new badge would lie on top of the last one.
  _view->tinyBadge()->removeAll();
  const auto badge = makeStageBadge(UserModel::currentStage);
  // Where there is no badge for the stage, the button shows its title instead.
  _view->stageNum()->setText(badge ? "Stage " + std::to_string(UserModel::currentStage) : "");
  _view->badgesBtn()->find("title")->setVisible(!badge);
  if (!badge) return;
  badge->setScale(0.13);
  _view->tinyBadge()->add(badge);
}

void TopBarController::onTaskArrived(const Json& definition) {
  _middleOfTask = true;
  showTaskDetails(definition);
}

// Stage, skill and difficulty, as in "12.3.2: 845".
void TopBarController::showTaskDetails(const Json& definition) {
  std::string place;
  for (const auto* const level : {"levelNum", "subLevel", "diffLevel"}) {
    place += (place.empty() ? "" : ".") + asText(member(definition, level));
  }
  // The levels come from the definition, but the number behind the colon from the model, which
  // must be up to date by then.
  _view->taskID()->setText(place + ": " + std::to_string(TaskModel::taskID));
}

void TopBarController::logOut() {
  // Someone who came through another site gets nothing but a message on the board; from a task,
  // the usual way out applies.
  if (UserModel::SSOsignin && AppModel::currentView == "board") {
    _dispatcher.dispatchEvent(
        AppEvent::SHOW_DIALOG,
        {"You signed in from another web site. Press close your browser to sign out.", Question::Buttons::Ok});
  } else if (wouldLosePoints()) {
    warnOfLoss();
  } else {
    saveAndLeave();
  }
}

// A loss needs a task that is still running, a score below 2, a task screen and a user with an ID
// above 0. If one is missing, leaving goes ahead without a question.
bool TopBarController::wouldLosePoints() const {
  return _middleOfTask && TaskModel::score < 2 && isOneOf(AppModel::currentView, {"task", "taskView"}) &&
         UserModel::userID > 0;
}

void TopBarController::warnOfLoss() {
  _dispatcher.dispatchEvent(AppEvent::SHOW_DIALOG, {"If you leave now, you will be charged 2 lifelines? Okay?"});
  // The answers are events that other questions may use too, so these listeners last just until
  // the answer or the login view. Left in place, a later yes to something else would give up a
  // task.
  _dispatcher.addEventListener(DialogEvent::DIALOG_YES, *this, &TopBarController::onLossAccepted);
  _dispatcher.addEventListener(DialogEvent::DIALOG_NO, *this, &TopBarController::onLossRefused);
}

void TopBarController::onLossRefused() {
  _dispatcher.removeEventListener(DialogEvent::DIALOG_YES, *this, &TopBarController::onLossAccepted);
  _dispatcher.removeEventListener(DialogEvent::DIALOG_NO, *this, &TopBarController::onLossRefused);
}

// While the question was up, the task may have ended, whose points then stand, or even the whole block.
void TopBarController::onLossAccepted() {
  // Called here for its clean-up: both listeners go, whichever answer came.
  onLossRefused();
  // If the pupil is no longer on a task screen, there is nothing left to leave.
  if (!isOneOf(AppModel::currentView, {"task", "taskView"})) return;
  if (!wouldLosePoints()) return saveAndLeave();
  // Cleared before the events go out, so that a task already given up can't be charged again.
  _middleOfTask = false;
  UserModel::bailedMidTask = true;
  // SET_TASK_SCORE carries no values, so the score and the flag above must be in the model before
  // it is sent.
  TaskModel::score = 0;
  _dispatcher.dispatchEvent(DataEvent::SET_TASK_SCORE);
  leave();
}

void TopBarController::saveAndLeave() {
  saveFinishedTask();
  leave();
}

void TopBarController::saveFinishedTask() {
  // `goButtonActive` is cleared after the score is sent, so a second call sends nothing.
  if (!TaskModel::goButtonActive || AppModel::currentView != "task") return;
  UserModel::bailedMidTask = true;
  GlobalDispatcher::getInstance().dispatchEvent(DataEvent::SET_TASK_SCORE);
  TaskModel::goButtonActive = false;
}

void TopBarController::leave() {
  UserModel::masteryRoundLock = true;
  // Read before CHANGE_VIEW goes out, as both the timer and the next view depend on where the user
  // was.
  const bool fromTask = AppModel::currentView == "task";
  if (fromTask) _leavesTask = after(PointerRouter::DOUBLE_CLICK_TIME, [] {});
  // A task leads to the list of the demonstration or to the board. Other views, "taskView" among
  // them, lead to a login.
  const std::string next = UserModel::isDemoUser ? (fromTask ? "demo" : "demologin") : (fromTask ? "board" : "login");
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, next);
}

void TopBarController::onSignIn() {
  if (!UserModel::isDemoUser) _fullScreen->toggle();
}

void TopBarController::enableHowTo(bool on) {
  _howToWorks = on;
  _view->howToBtn()->setAlpha(on ? 1 : DIMMED);
  _view->howToBtn()->setHandCursor(on);
}

// Changes the look alone; `_howToWorks`, which decides about clicks, is left as it was.
void TopBarController::dimHowTo() { _view->howToBtn()->setAlpha(DIMMED); }

void TopBarController::onPreloader(const Preloader& preloader) {
  // This event may come before the view does.
  if (!_view) return;
  _view->spinner()->setVisible(preloader.show);
  // Showing and hiding both park the large spinner, which `onDelay` brings to the middle.
  _view->spinnerLarge()->setY(TopBarView::PARKED_Y);
}

void TopBarController::onDelay() { _view->spinnerLarge()->setY((Stage::HEIGHT - _view->spinnerLarge()->height()) / 2); }

void TopBarController::showMessage(const std::string& picture) {
  // Comes first, because the positions below depend on the height of the strip with its new
  // picture.
  _view->setMsgText(picture);
  const auto& strip = _view->taskMsg();
  strip->setPosition(Stage::WIDTH / 2, -strip->height());
  strip->setAlpha(0);
  tween(*strip, 0.6).y(strip->height() / 2 + 5).alpha(1);
  after(10, [this] { hideMessage(); });
}

void TopBarController::hideMessage() {
  const auto& strip = _view->taskMsg();
  // Ends where `onChangeView` puts the strip, out of sight above the stage.
  tween(*strip, 0.6).y(-strip->height() - 15).alpha(0);
}

namespace {

constexpr double PROGRESS_HIDDEN_Y = -100;
constexpr double PROGRESS_SHOWN_Y = 70;
constexpr Point SUBPROGRESS{-229, -10.5};
constexpr double SUBPROGRESS_WIDTH = 450;

}  // namespace

void TopBarController::addMasteryProgress() {
  _masteryProgress = _view->addAt(make<Picture>("MasteryRoundProg"), 0);  // it comes out from behind the bar
  _masteryProgress->setPosition(Stage::WIDTH / 2, PROGRESS_HIDDEN_Y);
  const auto part = _masteryProgress->add(make<Picture>("MasteryRoundSubProg"));
  // `fillMasteryProgress` finds the part by this name. It stays hidden until the first subprogress
  // arrives.
  part->setName("subprogress");
  part->setPosition(SUBPROGRESS);
  part->setAlpha(0.75);
  part->setVisible(false);
}

void TopBarController::showMasteryProgress(bool show) {
  tween(*_masteryProgress, 2).y(show ? PROGRESS_SHOWN_Y : PROGRESS_HIDDEN_Y);
}

void TopBarController::resetMasteryProgress() { std::dynamic_pointer_cast<Picture>(_masteryProgress)->show(1); }

void TopBarController::fillMasteryProgress(const MasterySubprogress& progress) {
  const auto part = _masteryProgress->find("subprogress");
  part->setVisible(true);
  part->setPosition(SUBPROGRESS);
  // Despite its name, `percent` is a share of one: 0.5 gives a width of 225.
  part->setWidth(SUBPROGRESS_WIDTH * progress.percent);
}

void TopBarController::onTaskLevels(const Json& rows) {
  // Replies may arrive after the user has left "taskView"; with the browser gone, this one and the
  // two below are dropped.
  if (_browser) _browser->fillLevels(rows);
}
void TopBarController::onDifficulties(const Json& values) {
  if (_browser) _browser->fillDifficulties(values);
}
void TopBarController::onTaskIds(const Json& values) {
  if (_browser) _browser->fillIds(values);
}

}  // namespace om
