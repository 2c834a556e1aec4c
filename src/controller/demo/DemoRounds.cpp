/*
 * Carries a mastery round of the demonstration from the click in the menu until the menu is back.
 * ask requests the definition, onRound loads it and brings up the space and the Go button, and end
 * and reset clear away in two steps. _asked holds while an answer is awaited and _running while a
 * round is on, so that late or foreign events can be told apart. Delayed steps are kept in _steps,
 * where a change of course drops them together. The space exists from enter to leave.
 */
#include "controller/demo/DemoRounds.hpp"

#include <utility>

#include "controller/AudioController.hpp"
#include "controller/mastery/MasteryController.hpp"
#include "controller/mastery/ThreeDController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/MasteryEvent.hpp"
#include "model/UserModel.hpp"
#include "platform/network/Json.hpp"
#include "view/demo/DemoView.hpp"

namespace om {
namespace {

constexpr double SPACE_SHOWS = 1;  // seconds; by then the menu has gone far enough
constexpr double MENU_RETURNS = 3;
constexpr double RESET_AFTER_MENU = 1;

}  // namespace

DemoRounds::DemoRounds() {
  _dispatcher.addEventListener(MasteryEvent::TIMER_VIEW_READY, *this,
                               [this](const Ref<RoundTimerView>& view) { _timerView = view; });
  _dispatcher.addEventListener(DataEvent::ON_GET_MASTERY_ROUND, *this, &DemoRounds::onRound);
  _dispatcher.addEventListener(MasteryEvent::END_ROUND, *this, [this] {
    // Other rounds send this event too, and without a running one there may be no space for reset
    // to work on.
    if (_running) end(MENU_RETURNS);
  });
  _dispatcher.addEventListener(AppEvent::SHOW_ERROR, *this, &DemoRounds::onError);
}

// Defined here because a unique_ptr can only destroy a class that is complete, and the
// controllers' headers are included here.
DemoRounds::~DemoRounds() = default;

void DemoRounds::useView(const Ref<DemoView>& view) {
  _view = view;
  _goButton = std::make_unique<GoButton>(
      view, [this] { _dispatcher.dispatchEvent(MasteryEvent::START_ROUND); }, GoButton::Over::Demonstration);
}

void DemoRounds::enter() {
  // Entering again, as after a round that was cut short, keeps the space that is there.
  if (_space) return;
  _space = std::make_unique<ThreeDController>(true);
  _view->threeDHolder()->add(_space->view());
  // Nothing is to be seen yet; onRound resumes the rendering.
  _space->pauseRendering();
}

void DemoRounds::leave() {
  // The waiting steps use the space, so they are dropped before it goes. The round goes before the
  // space too, since it was loaded with a reference to it.
  _steps.release();
  _asked = _running = false;
  _goButton->takeAway();
  _round = nullptr;
  _space = nullptr;
  _view->showMenu(true);
}

void DemoRounds::ask(int level) {
  // One round at a time: further clicks are ignored until the answer has come and the round is
  // over.
  if (_asked || _running) return;
  if (UserModel::forceDisableMasteryRound) {
    _dispatcher.dispatchEvent(AppEvent::SHOW_SIMPLE_DIALOG, "Fluency rounds can't be shown on this machine.");
    return;
  }
  _asked = true;
  _dispatcher.dispatchEvent(DataEvent::GET_MASTERY_ROUND_DEF, std::to_string(level));
  _view->showMenu(false);
}

void DemoRounds::onRound(const Json& definition) {
  // Takes the request back as it is answered. A definition that nobody here asked for, or that
  // arrives after leave, is dropped.
  if (!std::exchange(_asked, false) || !_space) return;
  reset();  // the round before may not be gone yet
  _running = true;
  _round = std::make_unique<MasteryController>(true);
  _dispatcher.dispatchEvent(MasteryEvent::LOAD_ROUND, {_view, *_space, _timerView, definition});
  // Read right after the dispatch, so the grid has to be filled by the time it returns.
  if (_space->grid().depth() == 0) {
    // Ends before the error is sent, so that onError finds neither flag set and does nothing more.
    end(0);
    _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR, {.text = "There are no questions in this round."});
    return;
  }
  _steps.after(SPACE_SHOWS, [this] { _space->resumeRendering(); });
  // transitionUp starts the movement and gives its length, so the button appears when the space
  // has arrived.
  _steps.after(_space->transitionUp(), [this] { _goButton->show(); });
}

// The menu comes back when there is no round, or when it can't be seen.
void DemoRounds::onError() {
  if (std::exchange(_asked, false)) _view->showMenu(true);
  // Other errors leave a running round alone.
  if (_running && UserModel::forceDisableMasteryRound) end(0);
}

void DemoRounds::cutShort() {
  _round = nullptr;  // or its music might still begin
  // Needs the space, so this may be called only while a round is running, as DemoController
  // checks.
  _space->stopMastery();
  end(0);
  // Once all have heard that staff wanted to leave.
  after(0, [this] { _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "demo"); });
}

void DemoRounds::end(double menuDelay) {
  _running = false;
  // Drops what the start of the round may still have waiting, such as the Go button, before the
  // steps of the end are set.
  _steps.release();
  _goButton->takeAway();
  _dispatcher.dispatchEvent(AppEvent::SHOW_MASTERY_PROGRESS, false);
  _steps.after(menuDelay, [this] { _view->showMenu(true); });
  // The space is cleared only after the menu has covered it: with a delay of 3 the menu comes
  // after 3 seconds and the reset after 4.
  _steps.after(menuDelay + RESET_AFTER_MENU, [this] { reset(); });
}

void DemoRounds::reset() {
  // A new round may be asked for in the second between the menu's return and the reset. Without
  // this the old reset would still come and clear the new round away.
  _steps.release();
  _space->pauseRendering();
  _space->resetGrid();
  _round = nullptr;
}

}  // namespace om
