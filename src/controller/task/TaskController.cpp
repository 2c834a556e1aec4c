/*
 * Leads the pupil through a block of tasks, driven by events. A block fills TaskModel::tasks,
 * nextTask requests one, onTask reads the definition and startTask puts it on the view; a score
 * reply then leads to the next task or to endBlock and finishBlock. Progress lives in TaskModel
 * and UserModel, and once a task is requested, tbPos is its place counted from 1. onTaskViewReady
 * has to run before anything that touches the buttons, as _taskView is used without a test.
 */
#include "controller/task/TaskController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/SliderController.hpp"
#include "controller/task/TaskFlaws.hpp"
#include "controller/task/TaskTypes.hpp"
#include "controller/task/TrayContents.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/task/TaskView.hpp"

namespace om {

namespace {

constexpr double DIMMED = 0.2;
constexpr double DONE = 0.5;

// The how-to movie of a task; of several entries the last one counts.
std::string movieName(const Json& notices) {
  // The step back from the end below needs at least one entry. An entry "a" with the value 3 gives
  // "a_3.mp4".
  if (!notices.is_object() || notices.empty()) return "none";
  const auto last = std::prev(notices.end());
  return last.key() + "_" + asText(last.value()) + ".mp4";
}

std::string backgroundPicture(const std::string& theme) {
  for (const auto* const known : {"ocean", "mountain", "plain", "sky", "space"}) {
    // "ocean" becomes "backgroundOcean"; a theme not in the list, or an empty one, gets the night
    // picture.
    if (theme == known) return "background" + std::string(1, static_cast<char>(theme[0] - 'a' + 'A')) + theme.substr(1);
  }
  return "backgroundNight";
}

// The place of the first task from there on that has no score; behind one that can't be shown, some may have one.
int findOpenTask(int from) {
  const auto& tasks = TaskModel::tasks;
  // The start is capped at the size, so a place behind the last task is allowed. When no task is
  // open the result is the size itself.
  const auto open = std::find_if(tasks.begin() + std::min(from, static_cast<int>(tasks.size())), tasks.end(),
                                 [](const BlockTask& task) { return task.taskScore == -1; });
  return static_cast<int>(open - tasks.begin());
}

void showButton(Sprite& button, double alpha, bool clickable) {
  button.setAlpha(alpha);
  button.setButton(clickable);
}

}  // namespace

TaskController::TaskController() {
  using Self = TaskController;
  _dispatcher.addEventListener(AppEvent::TASK_VIEW_READY, *this, &Self::onTaskViewReady);
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &Self::onChangeView);
  _dispatcher.addEventListener(DataEvent::ON_SET_TASK_SCORE, *this, &Self::onScoreReply);
  _dispatcher.addEventListener(DataEvent::ON_GET_TASK, *this, &Self::onTaskById);
  _dispatcher.addEventListener(DataEvent::ON_GET_CURRENT_TASK_BLOCK, *this, &Self::onTaskBlock);
  _dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_TASK, *this, &Self::onTask);
  _dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_MDA, *this, &Self::onStudentMDA);
  _dispatcher.addEventListener(TaskEvent::NEXT_TASK, *this, &Self::nextTask);
  _dispatcher.addEventListener(TaskEvent::END_TASK_BLOCK, *this, &Self::onEndTaskBlock);
  _dispatcher.addEventListener(TaskEvent::SHOW_CHECK, *this, &Self::onShowCheck);
  _dispatcher.addEventListener(TaskEvent::SHOW_SLIDER, *this, &Self::onShowSlider);
  _dispatcher.addEventListener(TaskEvent::SET_DRAG_LAYER, *this, &Self::onSetDragLayer);
  _dispatcher.addEventListener(TaskEvent::END_TASK_AUDIO_COMPLETE, *this, &Self::onTaskEnded);
  _dispatcher.addEventListener(TaskEvent::RESET_SLIDER_CONTENTS, *this, &Self::onResetSliderContents);
  _dispatcher.addEventListener(TaskEvent::POINTS_DIALOGUE_CLOSED, *this, &Self::finishBlock);
  _dispatcher.addEventListener(TaskEvent::SET_HINT_BUTTON_STATE, *this, &Self::switchHintButton);
  _dispatcher.addEventListener(AppEvent::END_TG_NOTICE, *this, &Self::nextTask);
}

// A unique_ptr to SliderController can be destroyed only where that type is complete, as it is
// here.
TaskController::~TaskController() = default;

void TaskController::onTaskViewReady(const Ref<TaskView>& view) {
  _taskView = view;
  _slider = std::make_unique<SliderController>(view->sliderView());
  wire(view->checkBtn(), &TaskController::check);
  wire(view->hintBtn(), &TaskController::hint);
  wire(view->helpBtn(), &TaskController::help);
}

void TaskController::onChangeView(const std::string& view) {
  // Replies may arrive after the pupil has left; nextTask, onScoreReply and onTask test this flag
  // and then do nothing.
  _shown = view == "task" || view == "taskView";
  if (view == "taskView") {
    removeTaskType();
    if (!_background) loadBackground();
    UserModel::hintsRemaining = 3;
    // A negative id means that no preview is wanted; 0 is a valid one.
    if (TaskModel::previewTaskID >= 0) {
      TaskModel::taskID = TaskModel::previewTaskID;
      _dispatcher.dispatchEvent(DataEvent::GET_TASK);
    }
  } else if (view == "task") {
    removeTaskType();
    loadBackground();
  } else if (const auto left = std::exchange(_taskType, nullptr)) {
    // The member is emptied before the task leaves, so nothing set off by leaving still finds it.
    // Without a task on screen no event is sent.
    left->leave();
    _dispatcher.dispatchEvent(TaskEvent::CLEAR_DRAG_LAYER);
  }
}

void TaskController::onStudentMDA(const Json& reply) {
  TaskModel::studentMDA = asInt(member(reply, "student_mda"));
  _dispatcher.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
}

void TaskController::onTaskBlock(const Json& block) {
  // The view changes first, because onChangeView sets _shown, without which nextTask would return
  // at once.
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "task");
  TaskModel::taskBlockID = asInt(member(block, "taskBlockID"));
  TaskModel::taskBlockType = asInt(member(block, "taskBlockType"));
  TaskModel::tasks.clear();
  if (const Json& tasks = member(block, "tasks"); tasks.is_array()) {
    for (const auto& task : tasks) {
      // A score of -1 marks an open task. It is also taken when the score is missing, and for a
      // demo user every task counts as open.
      const int score = UserModel::isDemoUser ? -1 : asInt(member(task, "taskScore"), -1);
      TaskModel::tasks.push_back({.taskID = asInt(member(task, "taskID")), .taskScore = score});
    }
  }
  TaskModel::taskBlockDeduction = 0;
  UserModel::earlyExitFromTaskBlock = false;
  UserModel::bailedMidTask = false;
  if (TaskModel::tasks.empty()) {
    _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR, {"", "There are no tasks in this block."});
    return skipBlock();
  }
  // A block begun earlier is resumed: scores 2, 1, -1 give 2 here, the index of the open task, and
  // nextTask then makes it 3.
  TaskModel::tbPos = findOpenTask(0);
  allowHints();
  _dispatcher.dispatchEvent(TaskEvent::SET_SCORE);
  // With every task scored there is nothing to ask for.
  if (TaskModel::tbPos == static_cast<int>(TaskModel::tasks.size())) return endBlock(true);
  if (UserModel::isDemoUser) return nextTask();
  after(0.1, [this] { _dispatcher.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE); });
}

// Works out the hints from the scores, so a resumed block doesn't get them back. A score of 1
// counts as one lost and a score of 0 as two. Scores 2, 1, -1 lose one, which leaves none of the
// single hint of type 1 and one of the two of other types; the rest never falls below 0.
void TaskController::allowHints() {
  int lost = 0;
  for (const auto& task : TaskModel::tasks) {
    if (task.taskScore == 0 || task.taskScore == 1) lost += 2 - task.taskScore;
  }
  UserModel::hintsUsed = lost;
  UserModel::hintsRemaining = std::max((TaskModel::taskBlockType == 1 ? 1 : 2) - lost, 0);
  switchHintButton();
  _dispatcher.dispatchEvent(TaskEvent::INIT_TOP_BAR_HINTS);
}

void TaskController::nextTask() {
  if (!_shown) return;
  removeTaskType();
  _dispatcher.dispatchEvent(TaskEvent::CLEAN_UP);
  if (UserModel::isPreview()) return;  // a preview has no next one

  // As an index, tbPos already points behind the present task, so that one is not found again even
  // if its taskScore is still -1. From 1, with the second task open, the result is 2 and the id
  // comes from index 1. With none open it is the size plus 1, which ends the block.
  TaskModel::tbPos = findOpenTask(TaskModel::tbPos) + 1;
  if (TaskModel::tbPos > static_cast<int>(TaskModel::tasks.size())) return endBlock(true);
  ++UserModel::currTask;
  TaskModel::taskID = TaskModel::tasks[static_cast<std::size_t>(TaskModel::tbPos) - 1].taskID;
  _dispatcher.dispatchEvent(UserModel::isDemoUser ? DataEvent::GET_TASK : DataEvent::GET_STUDENT_TASK);
}

void TaskController::onScoreReply(const Json& reply) {
  if (UserModel::bailedMidTask || !_shown) return;
  const int deductions = TaskModel::taskBlockDeduction;
  const int type = TaskModel::taskBlockType;
  // A block of type 1 ends at the second deduction, one of type 2 as soon as the deductions exceed
  // studentMDA. The flag set here makes endBlock pass over the points dialog.
  if ((type == 1 && deductions > 1) || (type == 2 && deductions > TaskModel::studentMDA)) {
    UserModel::earlyExitFromTaskBlock = true;
    return endBlock(true);
  }
  const bool last = TaskModel::tbPos >= static_cast<int>(TaskModel::tasks.size());
  // A bare -1 from the server ends the block early. It is then reported as complete only if this
  // was the last task.
  if (last || (reply.is_number() && asInt(reply) == -1)) return endBlock(last);
  // Counted from 0, tbPos is the following task, and the test for the last one above keeps it in
  // range. The server may put another task in that place; without nextTaskID the planned id stays.
  int& next = TaskModel::tasks[static_cast<std::size_t>(TaskModel::tbPos)].taskID;
  next = asInt(member(reply, "nextTaskID"), next);
  nextTask();
}

void TaskController::endBlock(bool complete) {
  int points = 0;
  // Tasks not played count as 0, and negative scores take nothing away.
  for (const auto& task : TaskModel::tasks) points += std::max(task.score.value_or(0), 0);
  if (!UserModel::isDemoUser && !UserModel::earlyExitFromTaskBlock && points > 0) {
    // The block is finished later in this case, when POINTS_DIALOGUE_CLOSED calls finishBlock.
    _dispatcher.dispatchEvent(AppEvent::SHOW_END_TG_POINTS_DIALOG, {points, complete, TaskModel::taskBlockType});
  } else {
    finishBlock(complete);
  }
}

void TaskController::finishBlock(bool complete) {
  if (complete && !UserModel::isDemoUser) _dispatcher.dispatchEvent(DataEvent::SET_TASK_BLOCK_COMPLETE);
  UserModel::masteryRoundLock = false;
  // The screen has then been cleared and the limit announced, so no change of view may follow.
  if (sessionIsOver()) return;
  if (UserModel::isDemoUser) _dispatcher.dispatchEvent(AppEvent::SHOW_DEMO_PERFORMANCE);
  showBlocks();
}

void TaskController::showBlocks() {
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, UserModel::isDemoUser ? "demo" : "board");
}

bool TaskController::sessionIsOver() {
  // The answer is read from the flag on the next line, so the listener must set it within this
  // dispatch.
  _dispatcher.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_CHECK);
  if (!UserModel::sessionTimeLimitReached) {
    _dispatcher.dispatchEvent(AppEvent::RESET_INACTIVITY_TIMEOUT);
    return false;
  }
  // The empty member makes onChangeView load a background again when the task screen returns.
  if (const auto background = std::exchange(_background, nullptr)) background->leave();
  removeTaskType();
  showSideButtons(0, false);
  _dispatcher.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_REACHED);
  return true;
}

void TaskController::onTaskById(const Json& definition) {
  UserModel::currTask = 0;
  removeTaskType();
  _dispatcher.dispatchEvent(DataEvent::UPDATE_TASK_DETAILS, definition);
  onTask(definition);
}

void TaskController::onTask(const Json& definition) {
  // sessionIsOver does more than test: when time is up it takes the task and background away,
  // otherwise it restarts the inactivity timeout.
  if (!_shown || sessionIsOver()) return;  // it may come too late
  // Each task starts from the full score, the one for which allowHints counts no loss.
  TaskModel::score = 2;
  TaskModel::taskStartTime = static_cast<std::uint32_t>(toInt(asNumber(member(definition, "taskStartTime"))));
  TaskModel::levelNum = asInt(member(definition, "levelNum"));
  TaskModel::subLevel = asInt(member(definition, "subLevel"));
  TaskModel::diffLevel = asInt(member(definition, "diffLevel"));
  TaskModel::representation = asText(member(definition, "representation"));
  TaskModel::randomSlider = asInt(member(definition, "randomSlider"));
  const std::string sliderType = asText(member(definition, "sliderType"));
  // Both spellings are brought to one, so later comparisons need to know only that.
  TaskModel::sliderType = sliderType == "cardsNumbers" ? "cardsnumbers" : sliderType;

  const ReadTask task = readTask(definition);
  // A flawed definition is refused before its tray replaces the present contents.
  if (!task.flaw.empty()) return refuseTask(task.flaw);
  TaskModel::sliderContents = task.tray;
  _dispatcher.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, movieName(*innerJson(definition, "notices")));
  startTask(task.definition);
}

void TaskController::startTask(const TaskDefinition& definition) {
  const auto [taskType, flaw] = makeTaskType(definition, *_taskView, _dragLayer, *this);
  if (!taskType) return refuseTask(flaw);
  // This dims the side buttons and puts the tray out of use, so it must come before the steps that
  // bring them back.
  removeTaskType();
  _taskDone = false;
  // No task type is set yet, so the button comes out unclickable; the next line wakes it.
  switchHintButton();
  showSideButtons(1, true);
  // Only a negative number dims the button; at 0 it can still be clicked.
  if (UserModel::hintsRemaining < 0) showButton(*_taskView->hintBtn(), DIMMED, false);
  _taskType = taskType;
  // Just above the background, or at the very bottom without one, the task stays beneath the
  // view's other children.
  _taskView->addAt(taskType, _background ? _taskView->indexOf(*_background) + 1 : 0);
  // Sent last, since removing the old task has just made the tray inactive and the new contents
  // are already in TaskModel.
  _dispatcher.dispatchEvent(TaskEvent::UPDATE_SLIDER);
}

// Reports the task and moves on, so one bad description doesn't stop the block. A preview stays
// with the message. Behind the last task the block ends with its points if any task was scored in
// this run, and is skipped otherwise.
void TaskController::refuseTask(const std::string& flaw) {
  removeTaskType();
  const std::string task = std::to_string(TaskModel::taskID);
  _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR,
                            {"", "Task " + task + " can't be shown: its description " + flaw + "."});
  if (UserModel::isPreview()) return;
  if (TaskModel::tbPos < static_cast<int>(TaskModel::tasks.size())) return nextTask();
  const bool played = std::any_of(TaskModel::tasks.begin(), TaskModel::tasks.end(),
                                  [](const BlockTask& each) { return each.score.has_value(); });
  played ? endBlock(true) : skipBlock();
}

// Nothing of it could be played, nor could it the next time.
void TaskController::skipBlock() {
  if (!UserModel::isDemoUser) _dispatcher.dispatchEvent(DataEvent::SET_TASK_BLOCK_COMPLETE);
  showBlocks();
}

// Can be called with no task on screen: the buttons, the tray and the drag layer are reset all the
// same. Several paths call it twice in a row.
void TaskController::removeTaskType() {
  if (const auto left = std::exchange(_taskType, nullptr)) left->leave();
  showSideButtons(DIMMED, false);
  setCheckButton(false);
  _dispatcher.dispatchEvent(TaskEvent::INACTIVE_SLIDER);
  _dispatcher.dispatchEvent(TaskEvent::CLEAR_DRAG_LAYER);
}

void TaskController::loadBackground() {
  // The picture is kept while the theme is unchanged, but a missing one is loaded even then.
  if (_background && AppModel::background == AppModel::lastBackground) return;
  if (_background) _background->leave();
  AppModel::lastBackground = AppModel::background;
  _background = _taskView->addAt(make<Picture>(backgroundPicture(AppModel::background)), 0);
}

// The task stays visible but is closed: wired clicks are ignored and a switched hint button stays
// unclickable until startTask clears the flag.
void TaskController::taskDone() {
  _taskDone = true;
  showSideButtons(DONE, false);
}

void TaskController::completeTaskIn(double seconds) {
  after(seconds, [this] { _dispatcher.dispatchEvent(TaskEvent::END_TASK_AUDIO_COMPLETE); });
}

void TaskController::wire(const Ref<Sprite>& button, void (TaskController::*action)()) {
  // The hover handlers hold a plain pointer, as a Ref could keep the button alive through its own
  // handlers.
  Sprite* const wired = button.get();
  on(*button, Pointer::Over, [wired] { wired->setFilter("hover", AppModel::btnGlow); });
  on(*button, Pointer::Out, [wired] { wired->removeFilter("hover"); });
  on(*button, Pointer::Click, [this, action] {
    // Tested at the time of the click, which is why check, hint and help can use _taskType without
    // looking.
    if (_taskType && !_taskDone) (this->*action)();
  });
}

void TaskController::check() {
  AudioController::stop();
  _taskType->checkButtonAction();
}

void TaskController::hint() {
  _taskType->hintButtonAction();
  // The hint may have changed the number that remains, so the picture is chosen after it.
  switchHintButton();
}

void TaskController::help() { _taskType->helpButtonAction(); }

// Between two tasks the new picture is as dim as the old one.
void TaskController::switchHintButton() {
  // Read before the switch, because the view may hold a different button afterwards. That is also
  // why the button is fetched and wired anew.
  const double alpha = _taskView->hintBtn()->alpha();
  _taskView->switchHintBtn(UserModel::hintsRemaining);
  const auto& button = _taskView->hintBtn();
  wire(button, &TaskController::hint);
  if (!_taskType || _taskDone) showButton(*button, alpha, false);
}

void TaskController::showSideButtons(double alpha, bool clickable) {
  for (const auto& button : {_taskView->hintBtn(), _taskView->helpBtn()}) showButton(*button, alpha, clickable);
}

void TaskController::setCheckButton(bool show) {
  const auto& button = _taskView->checkBtn();
  button->setButton(show);
  // Only the look fades; clicks are allowed or refused at once.
  tween(*button, 0.3).alpha(show ? 1 : 0);
}

void TaskController::onShowCheck(const CheckChange& change) {
  setCheckButton(change.show);
  // The tray and the check button take turns: showing the one puts the other out of use.
  if (change.updateSlider) _dispatcher.dispatchEvent(TaskEvent::ACTIVE_SLIDER, !change.show);
}

void TaskController::onShowSlider(const SliderChange& change) {
  _dispatcher.dispatchEvent(TaskEvent::ACTIVE_SLIDER, change.show);
  // The button comes back only when the tray is off and all blanks are filled. It is set directly,
  // not through SHOW_CHECK, so the two handlers don't call each other.
  if (change.updateCheck && _taskType) setCheckButton(!change.show && _taskType->allFills());
}

void TaskController::onResetSliderContents(const std::vector<std::string>& tokens) {
  // The contents must be in place before the event, which carries none itself.
  TaskModel::sliderContents = expandTrayTokens(tokens);
  _dispatcher.dispatchEvent(TaskEvent::UPDATE_SLIDER);
}

}  // namespace om
