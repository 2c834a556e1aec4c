/*
 * Follows the pupil's score, stages and mastery levels in a badge record and shows what comes of
 * it in one view: a small announcement for a new badge, and the book itself. Progress events
 * update the record and then call announce(), while the top bar's event, the keys and the view's
 * own buttons open, turn and close the book. Announcement and book share the view, so it is hidden
 * only when hideUnused() finds neither in use. BADGES_VIEW_READY has to come before the book can
 * be opened.
 */
#include "controller/BadgesController.hpp"

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/MasteryEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "view/BadgesView.hpp"

namespace om {
namespace {

// Closed, the book lies small and unseen where its button is in the top bar.
constexpr Point CLOSED{800, 8};
constexpr double CLOSED_SCALE = 0.1;
constexpr Point OPEN{Stage::WIDTH / 2, Stage::HEIGHT / 2};
constexpr double MOVE_SECONDS = 1;
constexpr double VEIL_SECONDS = 0.3;  // the rest of the screen darkens when the book has arrived

constexpr double ANNOUNCEMENT_SECONDS = 10;
constexpr double DIMMED = 0.2;

}  // namespace

BadgesController::BadgesController() {
  const auto hear = [this](auto name, auto run) { _dispatcher.addEventListener(name, *this, run); };
  hear(AppEvent::BADGES_VIEW_READY, &BadgesController::onViewReady);
  hear(AppEvent::CHANGE_VIEW, &BadgesController::onChangeView);
  hear(AppEvent::OPEN_BADGES, &BadgesController::toggleBook);
  hear(MasteryEvent::START_ROUND, &BadgesController::closeBook);

  // Shared by two events: INIT_BADGES_STATUS begins the record first and the rounds after it,
  // while a later reply about the current round begins the rounds alone.
  const auto beginRounds = [this] {
    _record.beginRounds(UserModel::masteryRoundAvailability, UserModel::masteryRoundsHistory);
  };
  hear(AppEvent::INIT_BADGES_STATUS, [this, beginRounds] {
    _record.begin(TaskModel::totalScore, UserModel::stagesStatus);
    beginRounds();
  });
  hear(DataEvent::ON_GET_CURRENT_MASTERY_ROUND_ID, beginRounds);
  hear(TaskEvent::UPDATE_SCORE_BADGES, [this] {
    _record.countPoints(TaskModel::totalScore);
    announce();
  });
  hear(AppEvent::SET_BADGES_STAGE_COMPLETE, [this](int stage) {
    _record.finishStage(stage);
    announce();
  });
  hear(AppEvent::SET_BADGES_MASTERY_COMPLETE, [this](const std::string& level) {
    _record.masterLevel(toInt(level));
    announce();
  });
  hear(AppEvent::CHECK_FOR_NEW_BADGES, &BadgesController::announce);
}

void BadgesController::onViewReady(const Ref<BadgesView>& view) {
  _view = view;
  const auto& book = view->holder();
  book->setPosition(CLOSED);
  book->setScale(CLOSED_SCALE);
  book->setAlpha(0);
  book->setButton(false);
  for (const auto& button : {view->closeButton(), view->nextButton(), view->prevButton()}) button->setButton(true);
  for (const auto& closes : {view->closeButton(), view->background()}) {
    on(*closes, Pointer::Click, [this] { closeBook(); });
  }
  on(*view->nextButton(), Pointer::Click, [this] { turnPage(1); });
  on(*view->prevButton(), Pointer::Click, [this] { turnPage(-1); });
  onKey([this](const KeyEvent& event) {
    // Keys are heard while the book is shut too, and without the test for `down` the release of a
    // key would turn a second page.
    if (!_open || !event.down) return;
    if (event.is(Key::Right)) turnPage(1);
    if (event.is(Key::Left)) turnPage(-1);
  });
}

void BadgesController::onChangeView(const std::string& view) {
  closeBook();
  if (view != "login") return;
  // The next pupil starts with an empty record. While the book is still fading, hideUnused()
  // leaves the view alone, and the end of closeBook()'s flight hides it.
  _record = {};
  _announcement.end();
  hideUnused();
}

void BadgesController::announce() {
  const auto badge = _record.takeNew();
  if (!badge || !_view) return;
  _view->setVisible(true);
  _view->showSmallBadge(*badge);
  AudioController::playSoundFx("openBadges");
  // A new badge restarts the time: with one at 0 and another at 6 seconds, the view is kept until
  // 16 and not cleared at 10.
  _announcement.end();
  _announcement = after(ANNOUNCEMENT_SECONDS, [this] {
    // Ended first, so that hideUnused() finds no announcement active.
    _announcement.end();
    hideUnused();
  });
}

void BadgesController::hideUnused() {
  // _open is asked as well, because openBook() starts its flight from alpha 0.
  if (!_announcement.active() && _view->holder()->alpha() == 0 && !_open) _view->setVisible(false);
}

void BadgesController::toggleBook() { _open ? closeBook() : openBook(); }

void BadgesController::openBook() {
  const auto& book = _view->holder();
  AudioController::playSoundFx("openBadges");
  _open = true;
  _view->toFront();  // of the Go button too, which lets nothing else of a finished task be pressed
  _view->setVisible(true);
  book->setAlpha(0);
  book->setTakesPointer(true);
  book->setChildrenTakePointer(true);
  showSheet();
  tween(*book, MOVE_SECONDS).alpha(1).position(OPEN.x, OPEN.y).scale(1);
  _view->background()->setAlpha(0);
  // Starts when the flight ends, so the veil is full after 1 + 0.3 = 1.3 seconds.
  tween(*_view->background(), VEIL_SECONDS).alpha(1).delay(MOVE_SECONDS);
}

void BadgesController::closeBook() {
  if (!_open) return;
  const auto& book = _view->holder();
  _open = false;
  book->setButton(false);  // it flies to the button that opens it again
  tween(*_view->background(), VEIL_SECONDS).alpha(0);
  tween(*book, MOVE_SECONDS).alpha(0).position(CLOSED.x, CLOSED.y).scale(CLOSED_SCALE).then([this] { hideUnused(); });
}

void BadgesController::turnPage(int sheets) {
  const int sheet = _sheet + sheets;
  // Past either end nothing happens, not even the sound: from sheet 0 a step of -1 gives -1 and is
  // refused. This is what stops the end buttons, which markEnds() only dims.
  if (sheet < 0 || sheet >= BadgesView::SHEETS) return;
  _sheet = sheet;
  AudioController::playSoundFx("pageBadges");
  showSheet();
}

void BadgesController::showSheet() {
  _view->setGoalSheet(_sheet, _record);
  // markEnds() reads _sheet when the time is up, so after quick turns the marks fit the last
  // sheet.
  after(0.25, [this] { markEnds(); });
}

void BadgesController::markEnds() {
  const auto mark = [](Sprite& button, bool works) {
    button.setAlpha(works ? 1 : DIMMED);
    button.setHandCursor(works);
  };
  mark(*_view->prevButton(), _sheet > 0);
  mark(*_view->nextButton(), _sheet < BadgesView::SHEETS - 1);
}

}  // namespace om
