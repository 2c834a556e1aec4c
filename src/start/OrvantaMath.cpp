/*
 * Builds the controllers and views on the stage and switches between the screens as events from
 * the global dispatcher ask for it. Placing the object on the stage builds the login at once; the
 * other parts follow in a deferred step, and only then does it listen, because the handlers use
 * views made in that step. A launch goes from onInvoke, after a delay, to checkInvoke, which
 * starts the preview of a task or asks for the login through the same CHANGE_VIEW event that
 * others may send. The screens hang in _holder, which a mask hides as a whole.
 */
#include "start/OrvantaMath.hpp"

#include "controller/AssessmentController.hpp"
#include "controller/AudioController.hpp"
#include "controller/BadgesController.hpp"
#include "controller/BoardController.hpp"
#include "controller/DataController.hpp"
#include "controller/LoginController.hpp"
#include "controller/NoticeController.hpp"
#include "controller/TGNoticeController.hpp"
#include "controller/demo/DemoController.hpp"
#include "controller/task/TaskController.hpp"
#include "controller/task/TopBarController.hpp"
#include "event/NoticeEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/UrlUtil.hpp"
#include "view/AssessmentView.hpp"
#include "view/BadgesView.hpp"
#include "view/BoardView.hpp"
#include "view/DialogView.hpp"
#include "view/EndTGPointsView.hpp"
#include "view/ErrorView.hpp"
#include "view/LoginView.hpp"
#include "view/MessageView.hpp"
#include "view/NoticeView.hpp"
#include "view/SimpleDialogView.hpp"
#include "view/TGNoticeView.hpp"
#include "view/demo/DemoView.hpp"
#include "view/mastery/RoundTimerView.hpp"
#include "view/task/TaskView.hpp"
#include "view/task/TopBarView.hpp"

namespace om {
namespace {

constexpr double LAUNCH_DELAY = 2;  // before the first screen; further launches within it are the same one

}  // namespace

// The platform keeps this callback and may call it after the object is gone, so the life token is
// looked at before this is used.
OrvantaMath::OrvantaMath() {
  Platform::current().onUncaught = [this, living = life()](const UncaughtError& error) {
    if (!living.expired()) handleGlobalErrors(error);
  };
}

// C++ does not lay down in which order a vector destroys its elements, so they are popped one by
// one from the back.
OrvantaMath::~OrvantaMath() {
  while (!_controllers.empty()) _controllers.pop_back();  // the last first
}

// A filled _controllers is the sign that the parts exist, so being placed on the stage again
// builds nothing twice.
void OrvantaMath::onAddedToStage() {
  if (!_controllers.empty()) return;
  buildLogin();
  Platform::current().host().setDisplayState(DisplayState::FullScreenInteractive);
  // A page tells of no launch. Its first picture is the login, which need not fade in.
  const bool atLogin = UrlUtil::isWebPage() && !UrlUtil::readQueryString().contains("taskID");
  // Set directly and not through _fades: when CHANGE_VIEW asks for the login below,
  // ScreenFades::show finds it visible already and starts no fade.
  _loginView->setVisible(atLogin);
  // The order inside matters: the views must exist before the handlers that use them are
  // registered, and the handlers must be registered before CHANGE_VIEW is sent, or nobody here
  // would act on it.
  after(0, [this, atLogin] {
    buildOthers();
    listen();
    previewTask();
    _dispatcher.dispatchEvent(TaskEvent::SET_DRAG_LAYER, _topLayer);
    if (atLogin) _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  });
}

template <class Controller>
void OrvantaMath::control() {
  _controllers.push_back(std::make_unique<Controller>());
}

template <class View>
Ref<View> OrvantaMath::place() {
  return _holder->add(make<View>());
}

// The order of building is the order in which the parts hear an event, and they rely on it. A view, once placed,
// announces itself to its controller before the next part is built. Later views cover earlier ones.
void OrvantaMath::buildLogin() {
  control<DataController>();
  control<AudioController>();
  control<NoticeController>();
  control<TGNoticeController>();
  control<AssessmentController>();

  // The mask is a sibling of _holder and not its child, so that onMask can show the one while the
  // other is hidden.
  add(_screenMask)->setVisible(false);
  add(_holder);
  _background = _holder->add(make<Picture>("assets.ui.Background"));

  control<LoginController>();
  _loginView = place<LoginView>();
}

// The first picture is drawn before.
void OrvantaMath::buildOthers() {
  control<DemoController>();
  _demoView = place<DemoView>();
  control<BoardController>();
  _boardView = place<BoardView>();
  control<TaskController>();
  _taskView = place<TaskView>();
  control<TopBarController>();
  _topBarView = place<TopBarView>();

  // Made by hand and not with place(), so that it has its parked height before it joins the
  // holder.
  _roundTimerView = make<RoundTimerView>();
  _roundTimerView->setY(RoundTimerView::PARKED_Y);
  _holder->add(_roundTimerView);
  place<AssessmentView>();  // below all panels, so that they can be answered during a test
  place<MessageView>();
  place<ErrorView>();
  place<DialogView>();
  place<EndTGPointsView>();
  place<SimpleDialogView>();
  place<NoticeView>();
  place<TGNoticeView>();

  control<BadgesController>();
  place<BadgesView>();
  // Added last, so that what is dragged lies above all the views.
  _holder->add(_topLayer);
}

void OrvantaMath::listen() {
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &OrvantaMath::onChangeView);
  _dispatcher.addEventListener(AppEvent::ENABLE_BUTTONS, *this, &OrvantaMath::onEnableButtons);
  _dispatcher.addEventListener(AppEvent::SHOW_PRELOADER, *this, &OrvantaMath::onPreloader);
  _dispatcher.addEventListener(AppEvent::SHOW_ERROR, *this, &OrvantaMath::giveMouseBack);
  _dispatcher.addEventListener(AppEvent::SHOW_DIALOG, *this, &OrvantaMath::giveMouseBack);
  _dispatcher.addEventListener(AppEvent::SHOW_NOTICE, *this, &OrvantaMath::giveMouseBack);
  _dispatcher.addEventListener(AppEvent::BOARD_DISPLAY_READY, *this, &OrvantaMath::onBoardDisplayReady);
  _dispatcher.addEventListener(AppEvent::MASK_APP, *this, &OrvantaMath::onMask);
  _dispatcher.addEventListener(TaskEvent::MOVE_CHECK_BUTTON_DOWN, *this,
                               [this](double deltaY) { _taskView->moveCheckButtonDown(deltaY); });
  _dispatcher.addEventListener(TaskEvent::CLEAR_DRAG_LAYER, *this, [this] { _topLayer->removeAll(); });
}

// Takes the first launch and closes the gate until checkInvoke opens it again. Of launches at 0
// and 1 seconds, the second is dropped with its arguments, and one check follows at 2 seconds.
void OrvantaMath::onInvoke(const std::vector<std::string>& arguments) {
  if (!_recognizeNotice) return;
  UserModel::SSOsignin = false;
  _appURL = arguments.empty() ? "" : arguments.front();
  _recognizeNotice = false;
  after(LAUNCH_DELAY, [this] { checkInvoke(); });
}

// The finished task is saved before a preview or the login takes its place.
void OrvantaMath::checkInvoke() {
  _recognizeNotice = true;
  TopBarController::saveFinishedTask();
  if (!previewTask()) _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
}

// Whether the launch or the page names a task to be shown by itself.
bool OrvantaMath::previewTask() {
  const auto query = UrlUtil::readQueryString(UrlUtil::isTabletOS() ? _appURL : "");
  const auto task = query.find("taskID");
  // Set in either case, so that the number from an earlier launch does not linger when this one
  // names no task.
  TaskModel::previewTaskID = task == query.end() ? -1 : toInt(task->second);
  if (task == query.end()) return false;
  _dispatcher.dispatchEvent(AppEvent::START_TASK_PREVIEW);
  return true;
}

void OrvantaMath::onChangeView(const std::string& view) {
  AppModel::currentView = view;
  // This asks about the screen being left, as showScreens comes later. Sound from a task therefore
  // goes on into the next view, while a change from any other screen silences it.
  if (!_taskView->visible()) AudioController::stopAll();
  _roundTimerView->setY(RoundTimerView::PARKED_Y);
  const bool onBoard = view == "board" || view == "assess";
  // Other views, such as a task, send nothing here, so a task opened from the demonstration stays
  // in the mode that was announced last.
  if (onBoard || view == "demo") _dispatcher.dispatchEvent(AppEvent::DEMO_MODE_ACTIVE, view == "demo");
  _taskView->resetCheckButtonY();
  showScreens(view);
  showBackground(view);
  if (onBoard || view == "demo")
    _dispatcher.dispatchEvent(TaskEvent::END_TASK_AUDIO_COMPLETE);  // the next need not wait
  if (onBoard) {
    _boardView->spinner()->setVisible(true);
    _dispatcher.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "none");
  }
  if (view == "login") _dispatcher.dispatchEvent(AppEvent::SHOW_MASTERY_PROGRESS, false);
}

// For "assess" only the top bar of these five is shown. "demologin" leaves the demonstration as it
// stands, but hides the login like any other view that is not "login".
void OrvantaMath::showScreens(const std::string& view) {
  _fades.show(*_loginView, view == "login");
  if (view != "demologin") _fades.show(*_demoView, view == "demo");
  _fades.show(*_boardView, view == "board");
  _fades.show(*_taskView, view == "task" || view == "taskView");
  _fades.show(*_topBarView, view != "login");
}

// A fade left running would hide the background at its end, beneath the new screen.
void OrvantaMath::showBackground(const std::string& view) {
  // The board and the demonstration may have been drawn, and the fade begun, earlier in this very change of view.
  if (view != "board" && view != "demo") _backgroundFade.release();
  if (view != "board" && view != "assess") {
    _background->setAlpha(1);
    diagnostic("background is shown");
  }
  _background->setVisible(true);
}

// The background waits, fades and is then hidden altogether. showBackground makes it visible again
// at the next change of view.
void OrvantaMath::onBoardDisplayReady() {
  _backgroundFade.tween(*_background, 1).alpha(0).delay(1).then([this] {
    _background->setVisible(false);
    diagnostic("background is hidden");
  });
}

// A preloader that is shown without locking counts for its reason just like one that is hidden:
// both set the lock to false.
void OrvantaMath::onPreloader(const Preloader& preloader) {
  _lock.set(preloader.reason, preloader.show && preloader.locks);
}
void OrvantaMath::onEnableButtons(bool enable) { _lock.set("task", !enable); }
// So that a panel can be answered while something is still awaited.
void OrvantaMath::giveMouseBack() { _lock.clear(); }

// Covers the stage with pictures of itself, leaving a centred hole open. The old mask is always
// cleared first, and a mask without a hole just brings the screens back.
void OrvantaMath::onMask(const AppMask& mask) {
  _screenMask->removeAll();
  if (mask.hole) {
    const double width = mask.hole->width;
    const double height = mask.hole->height;
    const double left = (Stage::WIDTH - width) / 2;
    const double top = (Stage::HEIGHT - height) / 2;
    // The strips at the sides start at the wide edge, not at 0. The right one has the same width
    // as the left, so with WIDE.x at -50 it ends 50 beyond Stage::WIDTH.
    const double beside = left - Stage::WIDE.x;
    for (const Rect& strip :
         {Rect{Stage::WIDE.x, 0, beside, Stage::HEIGHT}, Rect{left + width, 0, beside, Stage::HEIGHT},
          Rect{left, 0, width, top}, Rect{left, top + height, width, top}}) {
      // The strips are pictures of the stage with the screens on it, so _holder may be hidden only
      // after they are taken.
      const auto picture = _screenMask->add(make<Bitmap>(Stage::capture(*stage(), strip)));
      picture->setPosition(strip.x, strip.y);
    }
    // Either of the two may be null and is then left out. They are added after the strips and so
    // lie above them.
    for (const auto& control : {mask.controls, mask.close}) {
      if (control) _screenMask->add(control);
    }
  }
  // Exactly one of the two is visible after each call.
  _screenMask->setVisible(mask.hole.has_value());
  _holder->setVisible(!mask.hole);
}

// The type stands twice in the text: type "RangeError" with message "bad" gives
// "RangeError,RangeError: bad,". Without a type the message is left out as well.
void OrvantaMath::handleGlobalErrors(const UncaughtError& error) {
  const std::string message =
      error.type.empty() ? "Thrown Object" : error.type + "," + error.type + ": " + error.message + ",";
  _dispatcher.dispatchEvent(AppEvent::GLOBAL_ERROR_ENCOUNTERED, message);
}

void OrvantaMath::MsgFromNotice(const std::string& message) {
  _dispatcher.dispatchEvent(NoticeEvent::NOTICE_MSG, message);
}

}  // namespace om
