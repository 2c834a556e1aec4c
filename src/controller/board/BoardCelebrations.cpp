/*
 * Works out what a pupil has reached since the last visit to the board and presents it there with
 * sounds, side panels and events. dueCelebration merely compares the record with the remembered
 * visit, and celebrate acts on its answer, so both need the old visit and have to run before
 * BoardPath::remember replaces it. Delayed steps go through after() and partly hold the path and
 * the board by reference, so those two must live until the steps have run or been released. The
 * view has to be set before a panel or picture is shown.
 */
#include "controller/board/BoardCelebrations.hpp"

#include "controller/AudioController.hpp"
#include "controller/mastery/GameBoardModel.hpp"
#include "event/AppEvent.hpp"
#include "model/MasteryModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/display/Stage.hpp"
#include "view/BoardView.hpp"
#include "view/board/MinutesPanel.hpp"

namespace om {
namespace {

constexpr double PANELS_DELAY = 2;
constexpr double BEFORE_PANEL = 4;  // that would dim what is to be seen first
constexpr double DELAY = 1;         // of a celebration, after the board has been drawn

// At once, though the end of the block may still be spoken about.
void say(const char* sound) { AudioController::play({languageCue(sound)}, {.interruptable = true}); }

}  // namespace

// The order of the checks matters: an early exit outranks all progress, and a new board is tested
// before a new stage because it brings a new stage with it.
Celebration dueCelebration(const GameBoardRecord& record, const std::optional<BoardPath::Visit>& lastVisit,
                           bool earlyExit) {
  if (earlyExit) return Celebration::EARLY_EXIT;
  if (!lastVisit) return Celebration::NONE;
  if (record.board() > lastVisit->board) return Celebration::NEW_BOARD;
  const BoardBlock* const now = record.current();
  if (!now) return Celebration::NONE;
  // Comparing needs nothing but the label. From "Stage 12.4.2" to "Stage 12.5.1" part 0 stays "12"
  // while part 1 goes from "4" to "5", which is a new skill; from 12.4.2 to 12.4.3 only the focus
  // changes, which gives NONE.
  const BoardBlock before{.label = lastVisit->label};
  if (now->part(0) != before.part(0)) return Celebration::NEW_STAGE;
  if (before.part(1).empty()) return Celebration::NONE;  // who begins with the skills has not passed the stage at once
  return now->part(1) != before.part(1) ? Celebration::NEW_SKILL : Celebration::NONE;
}

void BoardCelebrations::showMessage(const std::string& title, const std::string& text, double seconds) {
  show(make<SidePanel>("smallMsg", SidePanel::Side::Right), title, text, seconds);
}

void BoardCelebrations::showRoundMessage(const std::string& title, const std::string& text, double seconds) {
  constexpr double ROOM = 84;  // above the panel, and as much below, as it stands by its middle
  const auto message = make<SidePanel>("smallMsg", SidePanel::Side::Right);
  const Rect own = message->ownBounds();
  // The rectangle adds 84 at the top and 84 at the bottom, 168 in all, so its middle is that of
  // the panel's own bounds.
  message->graphics().rect({own.x, own.y - ROOM, own.width, own.height + 2 * ROOM}, fill(0, 0));
  show(message, title, text, seconds);
}

void BoardCelebrations::show(const Ref<SidePanel>& message, const std::string& title, const std::string& text,
                             double seconds) {
  // A new message sends the former one out before its time is up, so that two don't stand in the
  // same place.
  if (_message) _message->goOut();
  _message = message;
  _message->write("title", title);
  _message->write("description", text);
  _view->add(_message);
  _message->comeIn();
  // The timer holds the panel it was set for, not _message, which may be a newer one by then and
  // would be sent out too early.
  after(seconds, [message] { message->goOut(); });
}

void BoardCelebrations::celebrate(Celebration what, BoardPath& path, GameBoardModel& board) {
  if (what == Celebration::NEW_BOARD || what == Celebration::NEW_STAGE) {
    // The visit is read without a check, because dueCelebration gives these two results only when
    // there is one. The stage that was completed is that of the old label: "Stage 12.4.2" gives
    // 12, whatever stage the pupil is on now.
    const BoardBlock finished{.label = path.lastVisit()->label};
    GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SET_BADGES_STAGE_COMPLETE, finished.stage());
  }
  switch (what) {
    case Celebration::NONE:
      break;
    case Celebration::EARLY_EXIT:
      after(DELAY, [this] {
        // Read again when the delay is over, since the flag may have been cleared in the meantime.
        if (!UserModel::earlyExitFromTaskBlock) return;
        showMessage("Nice Try!", "Let's try some tasks that are \n better for you.", 8);
        say("earlyExitMessage");
      });
      break;
    case Celebration::NEW_BOARD:
      // The number of the board is copied now, because remember may have replaced the last visit
      // by the time this runs.
      after(0.01, [&board, finished = path.lastVisit()->board] {
        say("gameBoardComplete");
        board.celebrateCompletedGameBoardTile(finished);
      });
      break;
    case Celebration::NEW_STAGE:
      after(DELAY, [&path, &board] {
        // Shows something only if the path was drawn with keepBadge and had a badge to keep;
        // otherwise there is just the sound.
        path.showKeptBadge(board);
        say("stageCompleteMUSIC");
      });
      break;
    case Celebration::NEW_SKILL:
      after(DELAY, [] { say("congratulationsLevel"); });
      break;
  }
}

void BoardCelebrations::celebrateEndOfStages(GameBoardModel& board) {
  _view->add(make<Picture>("AllStagesDone"))->setPosition(Stage::WIDTH / 2, Stage::HEIGHT / 2);
  AudioController::playSoundFx("celebrateTask");
  board.gamePieceStagesDone();
  after(BEFORE_PANEL, [] {
    // Good news takes the way of the error messages and is told apart by isGood. Listeners to
    // SHOW_ERROR hear it too, DemoRounds::onError among them.
    GlobalDispatcher::getInstance().dispatchEvent(
        AppEvent::SHOW_ERROR,
        {.text = "Congratulations! You have completed all available Stages of Orvanta Math!", .isGood = true});
  });
}

void BoardCelebrations::tellEndOfRound() {
  // A mastered level is announced by its badge alone; the summary of points is for a round that
  // did not reach that.
  if (MasteryModel::currLevelMastered) {
    GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SET_BADGES_MASTERY_COMPLETE,
                                                  MasteryModel::masteryRoundBlockID);
  } else {
    const int points = MasteryModel::currRoundScore;
    // One point gives "1 point" and an exclamation mark, five give "5 points" with the same mark,
    // and none gives "0 points" with a full stop.
    const std::string unit = points == 1 ? " point" : " points";
    const std::string end = points > 0 ? "!" : ".";
    showRoundMessage("Mastery Round Summary",
                     "You added " + std::to_string(points) + unit + " \n during this round" + end, 7);
  }
}

void BoardCelebrations::showPanelsSoon() {
  // Without a score the panels are not shown at all.
  if (TaskModel::totalScore > 0) after(PANELS_DELAY, [this] { showPanels(); });
}

void BoardCelebrations::showPanels() {
  _minutes = make<MinutesPanel>(UserModel::minsThisWeek);
  _view->add(_minutes);
  _minutes->comeIn();
  // A single day is no streak yet, so the minutes then stand alone.
  if (UserModel::daysStreak < 2) return;
  _streak = makeStreak(UserModel::daysStreak);
  // The streak goes in at the index of a message that is still on the view and so lies beneath it.
  // The parent is checked first because a message that has gone has no index there; the streak
  // then goes on top.
  _view->addAt(_streak, _message && _message->parent() ? _view->indexOf(*_message) : _view->children().size());
  _streak->comeIn();
}

Ref<SidePanel> BoardCelebrations::makeStreak(int days) {
  constexpr int YELLOW = 3;
  constexpr int GREEN = 10;
  auto panel = make<SidePanel>("streakMsg", SidePanel::Side::Right);
  panel->write("streak", std::to_string(days));
  panel->write("footer", "days in a row");
  panel->find("lightning")->setAlpha(0.5);
  // The rings exclude each other: 2 days show neither, 3 to 9 the yellow one, and from 10 on the
  // green one with both celebration pictures.
  panel->find("yellowRing")->setAlpha(days >= YELLOW && days < GREEN ? 1 : 0);
  for (const auto* const part : {"greenRing", "celebrate1", "celebrate2"}) {
    panel->find(part)->setAlpha(days >= GREEN ? 1 : 0);
  }
  return panel;
}

void BoardCelebrations::hidePanels() {
  for (const auto& panel : {_minutes, _streak}) {
    // Either panel may be null: both before the first showing, and the streak as long as it has
    // never reached two days.
    if (panel) panel->goOut();
  }
}

}  // namespace om
