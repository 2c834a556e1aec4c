/*
 * Leads staff through the demonstration, following the changes of view. The first entry builds the
 * menu and asks the server for the blocks; when they arrive the buttons are wired and enter runs
 * again, this time to its end. Menu sections go to _blocks and fluency buttons to _rounds, while
 * onPerformance comments on a block that was played. The view has to be ready before the first
 * change to the demonstration, since it is used without a check.
 */
#include "controller/demo/DemoController.hpp"

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/network/Json.hpp"
#include "view/HoverDim.hpp"
#include "view/demo/DemoSecondaryNavView.hpp"
#include "view/demo/DemoView.hpp"

namespace om {
namespace {

constexpr double LEAVE_DELAY = 0.5;  // seconds
constexpr int BLOCK_POINTS = 16;

std::vector<SoundCue> sounds() { return {languageCue("masteryround_01"), languageCue("congratulationsMastery")}; }

}  // namespace

DemoController::DemoController() {
  _dispatcher.addEventListener(AppEvent::DEMO_VIEW_READY, *this, &DemoController::onViewReady);
  _dispatcher.addEventListener(AppEvent::DEMO_MODE_ACTIVE, *this, [this](bool active) { _active = active; });
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &DemoController::onChangeView);
  _dispatcher.addEventListener(DataEvent::ON_GET_DEMO_GAME_BOARD, *this, &DemoController::onGameBoard);
  _dispatcher.addEventListener(AppEvent::SHOW_DEMO_PERFORMANCE, *this, &DemoController::onPerformance);
  AudioController::loadSounds(sounds());  // the first batch of the program; the sign-in form appears once it has loaded
}

void DemoController::onViewReady(const Ref<DemoView>& view) {
  _view = view;
  _rounds.useView(view);
  view->add(make<DemoSecondaryNavView>());
}

void DemoController::onChangeView(const std::string& view) {
  _shown = view == "demo";
  if (view == "demo" || view == "demologin") _dispatcher.dispatchEvent(AppEvent::ENABLE_HOW_TO_BUTTON, false);
  if (view == "demo") {
    // Undoes the lock that leaving for the sign-in has put on the menu.
    _view->setChildrenTakePointer(true);
    enter();
  } else if (view == "demologin" && _rounds.running()) {
    // While a round runs, the wish to leave ends only the round: cutShort leads back to "demo",
    // and it takes a second wish to reach the sign-in.
    _rounds.cutShort();
  } else if (view == "demologin") {
    // The change to "login" below comes back to this method, so leave runs a second time then and
    // has to bear it.
    _rounds.leave();
    _view->setChildrenTakePointer(false);  // a block that is opened now would come after the sign-in
    after(LEAVE_DELAY, [this] { _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login"); });
  } else if (view == "login") {
    _rounds.leave();  // the session may also end without the demonstration's own way out
  }
}

void DemoController::enter() {
  AudioController::loadInBackground(sounds());  // a pupil of another language may have come between
  if (!_built) {
    _view->buildMenu();
    _dispatcher.dispatchEvent(DataEvent::GET_DEMO_GAME_BOARD);
    // The rest waits for the server's list: onGameBoard calls activateMenu, which sets _built and
    // enters again.
    return;
  }
  if (!_shown) return;  // the menu was built too late
  _rounds.enter();
  _dispatcher.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
}

void DemoController::onGameBoard(const Json& gameBoard) {
  _stages = DemoStages(gameBoard);
  // A later list replaces the stages but must not wire the buttons again, or one click would act
  // twice.
  if (!_built) activateMenu();
}

void DemoController::activateMenu() {
  _built = true;
  const auto use = [this](const Ref<Sprite>& button, const std::function<void()>& pressed) {
    dimUnderPointer(*button);
    on(*button, Pointer::Click, [pressed] { pressed(); });
  };
  use(_view->footer(), [this] { _dispatcher.dispatchEvent(DataEvent::LAUNCH_WEB_PAGE, AppModel::administrationSite); });
  std::size_t section = 0;
  // The sections are numbered from 1 in the order of the buttons. Each handler holds its own copy
  // of the number, as the counter is gone when a click comes.
  for (const auto& button : _view->menuButtons()) use(button, [this, number = ++section] { openSection(number); });
  int level = 0;
  for (const auto& button : _view->fluencyButtons()) use(button, [this, number = ++level] { _rounds.ask(number); });
  enter();
}

void DemoController::openSection(std::size_t section) {
  _blocks.buildMenu(section, _stages.section(section));
  // Sections count from 1 and backgrounds from 0. A section without a background makes at() throw.
  AppModel::background = AppModel::backgroundChoices.at(section - 1);
}

void DemoController::onPerformance() {
  // The event may also come when no block is played for staff, and then there is nothing to show.
  if (!_active) return;
  const int points = TaskModel::totalScore;
  // After an early exit the sentence takes the place of the percentage, while the advice follows
  // in both cases. The division drops fractions: 12 points of 16 give 75%, and 5 give 31%.
  const std::string score = UserModel::earlyExitFromTaskBlock
                                ? "Struggle was detected, so this task block was ended early."
                                : "Your task block score was " + std::to_string(points * 100 / BLOCK_POINTS) + "%.";
  _dispatcher.dispatchEvent(AppEvent::SHOW_SIMPLE_DIALOG, score + "\n\n" + _stages.advice(_blocks.launched(), points));
}

}  // namespace om
