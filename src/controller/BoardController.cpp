/*
 * Runs a visit to the game board as a chain of events, timers and server replies. A change of view
 * to "board" leads through open(), which loads sounds and, if needed, the board's record, to
 * arrive(), which builds the scene, draws the path and asks for a mastery round. Then offer()
 * repeats until that answer is known and the animations let a round start, and ends in a round,
 * the final celebration or the Go button. What belongs to a visit hangs on _steps, and leave()
 * drops it together with the scene. _dueRound has three states that steer this: unset while
 * unanswered, null for no round, else the round's reply.
 */
#include "controller/BoardController.hpp"

#include <utility>

#include "controller/AssessmentController.hpp"
#include "controller/AudioController.hpp"
#include "controller/mastery/MasteryController.hpp"
#include "controller/mastery/RoundRecord.hpp"
#include "controller/mastery/ThreeDController.hpp"
#include "event/DataEvent.hpp"
#include "event/MasteryEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/MasteryModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "view/BoardView.hpp"

namespace om {
namespace {

constexpr double WELCOME_DELAY = 1;  // seconds
constexpr double OFFER_RETRY = 1;
constexpr double SIGN_TIME = 2;       // until it has risen
constexpr double RETURN_DELAY = 0.5;  // while the boxes go
constexpr double GO_AFTER_ROUND = 2;
constexpr double NEXT_ROUND_DELAY = 1;
constexpr double PROGRESS_HIDES = 1;

std::vector<SoundCue> sounds() {
  std::vector<SoundCue> all = {{.file = "gbTick", .directory = std::string(AppModel::sfxDir)}};
  for (const auto* const file : {"welcomeBackMUSIC", "stageCompleteMUSIC", "masteryround_01", "congratulationsMastery",
                                 "congratulationsLevel", "earlyExitMessage", "gameBoardComplete"}) {
    all.push_back(languageCue(file));
  }
  return all;
}

// The round that may start now; a null when there is none.
Json playable(const Json& reply) {
  // A reply without the ID reads as -1 and so counts as no round.
  const bool due = asInt(member(reply, "masteryRoundBlockID"), -1) != -1 && roundRecord::isPlayable(reply);
  const bool may = !UserModel::earlyExitFromTaskBlock && !UserModel::forceDisableMasteryRound;
  return due && may ? reply : Json();
}

}  // namespace

BoardController::BoardController() {
  using Self = BoardController;
  const auto hear = [this](auto name, auto handler) { _dispatcher.addEventListener(name, *this, handler); };
  hear(AppEvent::BOARD_VIEW_READY, &Self::onViewReady);
  hear(MasteryEvent::TIMER_VIEW_READY, [this](const Ref<RoundTimerView>& view) { _timerView = view; });
  hear(AppEvent::CHANGE_VIEW, &Self::onChangeView);
  hear(AppEvent::SHOW_ERROR, &Self::onError);
  hear(AppEvent::END_INTRO_TG_NOTICE, &Self::onIntroEnded);
  hear(DataEvent::ON_GET_STUDENT_SIGN_IN, &Self::onSignIn);
  hear(DataEvent::ON_GET_CURRENT_GAME_BOARD, &Self::onGameBoard);
  hear(DataEvent::MASTERY_IS_AVAILABLE, &Self::onRoundKnown);
  hear(DataEvent::MASTERY_IS_AVAILABLE_STAGES_COMPLETE, &Self::onNextRoundKnown);
  hear(MasteryEvent::GAMEPIECE_ANIM_DONE, &Self::onPieceArrived);
  hear(MasteryEvent::DECORATION_ANIM_DONE, [this] { _badgeFlies = false; });
  hear(MasteryEvent::CELEBRATE, [] { AudioController::play({languageCue("congratulationsMastery")}); });
  hear(MasteryEvent::END_ROUND, &Self::onRoundEnded);
  hear(MasteryEvent::RETURN_FROM_MASTERY, &Self::onReturn);
}

BoardController::~BoardController() { leave(); }

void BoardController::onViewReady(const Ref<BoardView>& view) {
  _view = view;
  _celebrations.useView(view);
  // Made once with the view and kept over the visits; leave() only takes it away from the screen.
  _goButton = std::make_unique<GoButton>(
      view, [this] { onGo(); }, GoButton::Over::Board);
}

void BoardController::onSignIn(const Json& reply) {
  // Kept for the first visit, which then needs no request of its own. leave() empties it, so later
  // visits fetch the board.
  _record = GameBoardRecord(member(reply, "gameBoard"));
  TaskModel::totalScore = asInt(member(reply, "totalPoints"));
  if (!AssessmentController::isDue(reply) || UserModel::assessmentGiven)
    _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
}

void BoardController::onChangeView(const std::string& view) {
  if (view != "board") {
    _cameFrom = view;
    // Has to run before leave(), which empties the record that the stages are read from.
    if (view == "assess") showEarned();
    leave();
    if (view != "login") return;
    // Whoever signs in next begins with rounds locked and without a remembered place on the path;
    // arrive() then sets the lock by that pupil's stages.
    UserModel::masteryRoundLock = true;
    _path.forget();
    return;
  }
  _dispatcher.dispatchEvent(AppEvent::RESET_INACTIVITY_TIMEOUT);
  if (UserModel::sessionTimeLimitReached) {
    _dispatcher.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_REACHED);
  } else {
    open();
  }
}

// A test comes before the first board, and the top bar shows during it.
void BoardController::showEarned() {
  UserModel::stagesStatus = _record.stagesStatus(UserModel::stagesAvailability);
  _dispatcher.dispatchEvent(TaskEvent::INIT_SCORE);
  _dispatcher.dispatchEvent(AppEvent::INIT_BADGES_STATUS);
}

// An answer that the server refuses, or that never comes, must not leave a pupil without a way on.
void BoardController::onError() {
  // The wait is cleared before it is acted on, so a second error finds nothing awaited and does
  // nothing.
  switch (std::exchange(_awaited, Awaited::Nothing)) {
    case Awaited::Nothing:
      break;
    case Awaited::Round:
      // Null instead of unset: offer() takes it as "no round" and goes on, where an unset value
      // would keep it retrying.
      _dueRound = Json();
      break;
    case Awaited::Block:
      offerGo(Go::Block);
      break;
    case Awaited::NextRound:
      // Treated like a reply without a round, so playNextRound() leads back to the board.
      _dueRound = Json();
      playNextRound();
      break;
  }
}

void BoardController::open() {
  if (_open) leave();
  _open = true;
  // Bound to the life of _steps: if the pupil leaves while sounds are loading, leave() releases it
  // and the visit doesn't go on.
  AudioController::loadSounds(sounds(), {_steps.life(), [this] {
                                           // Once all have heard of the change of view.
                                           _steps.after(0, [this] {
                                             if (_record.empty()) {
                                               _dispatcher.dispatchEvent(DataEvent::GET_CURRENT_GAME_BOARD);
                                             } else {
                                               arrive();
                                             }
                                           });
                                         }});
}

void BoardController::onGameBoard(const Json& gameBoard) {
  // A reply that comes after the visit has ended, or when the scene already stands, is dropped; a
  // second arrive() would build the scene again.
  if (!_open || _space) return;
  _record = GameBoardRecord(gameBoard);
  arrive();
}

void BoardController::arrive() {
  _space = std::make_unique<ThreeDController>();
  GameBoardModel& board = _space->board();
  _view->addAt(_space->view(), 0);
  UserModel::stagesStatus = _record.stagesStatus(UserModel::stagesAvailability);
  _dispatcher.dispatchEvent(TaskEvent::INIT_SCORE);
  askForRound();

  const bool allDone = allStagesDone(UserModel::stagesStatus);
  // Any view but the sign-in and the assessment counts as coming back from work, and only then can
  // a celebration be due.
  const bool returning = _cameFrom != "login" && _cameFrom != "assess";
  const Celebration due =
      returning ? dueCelebration(_record, _path.lastVisit(), UserModel::earlyExitFromTaskBlock) : Celebration::NONE;
  // Set on a first arrival only: a pupil with open stages gets no round straight after signing in,
  // one with all stages done may. On a return the lock stays as others have left it.
  if (!returning) UserModel::masteryRoundLock = !allDone;
  _path.draw(board, _record, returning, due == Celebration::NEW_STAGE);
  _celebrations.showPanelsSoon();
  _dispatcher.dispatchEvent(AppEvent::BOARD_DISPLAY_READY);
  if (!returning) {
    _dispatcher.dispatchEvent(AppEvent::INIT_BADGES_STATUS);
    if (!allDone) _steps.after(WELCOME_DELAY, [this] { welcome(); });
  }
  // Holds a round back in offer() until DECORATION_ANIM_DONE clears it.
  _badgeFlies = _path.keepsBadge();
  _celebrations.celebrate(due, _path, board);
  _steps.after(_space->setCameraLoc(_space->getFinalCameraLoc()), [this] { offer(); });
  if (!allDone) {
    _path.walk(board);
    _pieceWalks = true;
    // Comes after the celebration has been chosen and the path drawn, since both go by the visit
    // before this one. The current stage is read from the remembered visit just below.
    _path.remember(_record);
    if (const auto& visit = _path.lastVisit()) UserModel::currentStage = BoardBlock{.label = visit->label}.stage();
  } else {
    UserModel::currentStage = _record.latestStage();
    if (returning) _dispatcher.dispatchEvent(AppEvent::SET_BADGES_STAGE_COMPLETE, UserModel::currentStage);
  }
  _dispatcher.dispatchEvent(AppEvent::UPDATE_TINY_BADGE);
  _view->spinner()->setVisible(false);
}

void BoardController::leave() {
  _open = false;
  _awaited = Awaited::Nothing;
  _introPlaying = false;
  _pieceWalks = false;
  _badgeFlies = false;
  // Released before the scene goes, because waiting steps use _space without asking whether it is
  // there.
  _steps.release();
  _celebrations.release();
  _record = {};
  _dueRound.reset();
  if (_goButton) _goButton->takeAway();
  // The round goes before the space, as LOAD_ROUND has handed it a reference to that space.
  _round = nullptr;
  _space = nullptr;
  if (_view) _view->clear();
}

void BoardController::welcome() {
  if (TaskModel::totalScore > 0) {
    AudioController::play({languageCue("welcomeBackMUSIC")});
  } else {
    // Keeps offer() from showing Go during the introduction; onIntroEnded() shows it instead.
    _introPlaying = true;
    _dispatcher.dispatchEvent(AppEvent::INTRO_TG_NOTICE);
  }
}

void BoardController::onIntroEnded() {
  _introPlaying = false;
  if (_space) offerGo(Go::Block);
}

void BoardController::askForRound() {
  // Without a user there is nobody to ask for, so the answer is set to "no round" at once and
  // offer() needn't wait.
  if (UserModel::userID == 0) {
    _dueRound = Json();
    return;
  }
  _awaited = Awaited::Round;
  _dispatcher.dispatchEvent(DataEvent::IS_MASTERY_ROUND_AVAILABLE);
}

void BoardController::onRoundKnown(const Json& reply) {
  if (!_space) return;
  // Only the wait for this answer ends here. If Go has been pressed meanwhile, the wait for a
  // block stays, so that an error can still bring the button back.
  if (_awaited == Awaited::Round) _awaited = Awaited::Nothing;
  _dueRound = UserModel::masteryRoundLock ? Json() : playable(reply);
  UserModel::masteryRoundsStatus = reply;
  MasteryModel::allMasteryRoundsCompleted =
      static_cast<std::uint32_t>(asInt(member(reply, "allMasteryRoundsCompleted")));
  _dispatcher.dispatchEvent(DataEvent::ON_GET_CURRENT_MASTERY_ROUND_ID, reply);
  _space->board().buildMasteryTiles();
}

void BoardController::onPieceArrived() {
  if (!_space) return;
  _path.showSign(_space->board());
  // The walk counts as over only when the sign has risen. With SIGN_TIME 2 and a retry each
  // second, a round that waits for nothing else begins at most about 3 seconds after the piece
  // arrives.
  _steps.after(SIGN_TIME, [this] { _pieceWalks = false; });
}

// A round leads away from the board, where the piece and a new badge first come to their places.
void BoardController::offer() {
  // That this machine can't show a round may have come out after the server's answer.
  if (_dueRound) _dueRound = playable(*_dueRound);
  const bool due = _dueRound && !_dueRound->is_null() && !UserModel::masteryRoundLock;
  // Tries again after a second while the answer is unknown, or while a due round has to wait for
  // the piece or the badge. Without a round those animations hold nothing up, and Go comes at
  // once.
  if (!_dueRound || (due && (_pieceWalks || _badgeFlies))) {
    _steps.after(OFFER_RETRY, [this] { offer(); });
  } else if (due) {
    loadRound();
  } else if (allStagesDone(UserModel::stagesStatus)) {
    _celebrations.celebrateEndOfStages(_space->board());
  } else if (!_introPlaying) {
    offerGo(Go::Block);
  }
}

void BoardController::offerGo(Go go) {
  // Ends a pending enabling from an earlier round, which could otherwise act on the button in its
  // new role.
  _goEnabling.end();
  _go = go;
  // Start is shown but can't be pressed yet; loadRound() enables it when the camera has gone up.
  _goButton->enable(go != Go::StartRound);
  _goButton->show();
}

void BoardController::onGo() {
  switch (_go) {
    case Go::Block:
      // Noted before the request, so that a refusal makes onError() offer Go again. On success the
      // wait ends with leave().
      _awaited = Awaited::Block;
      _dispatcher.dispatchEvent(DataEvent::GET_CURRENT_TASK_BLOCK);
      break;
    case Go::StartRound:
      _dispatcher.dispatchEvent(MasteryEvent::START_ROUND);
      break;
    case Go::LeaveRound:
      _dispatcher.dispatchEvent(MasteryEvent::RETURN_FROM_MASTERY);
      break;
  }
}

void BoardController::loadRound() {
  // Cleared first, because make_unique would otherwise build the new round while the old one still
  // lives.
  _round = nullptr;
  _round = std::make_unique<MasteryController>();
  _celebrations.showRoundMessage("Mastery Round Activated!",
                                 "LEVEL \n" + asText(member(*_dueRound, "masteryRoundBlockID")), 5);
  AudioController::play({languageCue("masteryround_01")});
  // The new MasteryController has to exist by now to hear this. _dueRound must hold a reply, which
  // offer() and playNextRound() see to.
  _dispatcher.dispatchEvent(MasteryEvent::LOAD_ROUND, {_view, *_space, _timerView, *_dueRound});
  offerGo(Go::StartRound);
  // Set after offerGo(), which ends whatever _goEnabling held before.
  _goEnabling = _steps.after(_space->transitionUp(), [this] { _goButton->enable(true); });
  _celebrations.hidePanels();
}

// The demonstration plays rounds too.
void BoardController::onRoundEnded() {
  if (!_round) return;
  _celebrations.tellEndOfRound();
  offerGo(Go::LeaveRound);
}

void BoardController::onReturn() {
  if (!_round) return;
  AudioController::stopAllSounds();
  _steps.after(RETURN_DELAY, [this] {
    // Marks the reply as expected; onNextRoundKnown() drops one that comes twice, after an error
    // or after the visit.
    _awaited = Awaited::NextRound;
    _dispatcher.dispatchEvent(DataEvent::IS_MASTERY_ROUND_AVAILABLE_STAGES_COMPLETE);
  });
}

void BoardController::onNextRoundKnown(const Json& reply) {
  if (_awaited != Awaited::NextRound) return;
  _awaited = Awaited::Nothing;
  _dueRound = playable(reply);
  UserModel::masteryRoundsStatus = reply;
  playNextRound();
}

// With all stages done there is one round after the other; else the pupil goes on from the board.
void BoardController::playNextRound() {
  // Lets the badges count the points of the round just played before the way on is chosen.
  _dispatcher.dispatchEvent(TaskEvent::UPDATE_SCORE_BADGES);
  // Both callers have set _dueRound before, so it can be read here without asking.
  if (!allStagesDone(UserModel::stagesStatus) || _dueRound->is_null()) {
    showBoardAgain();
  } else {
    // Drawing rests while the grid is reset and the old round is destroyed, so no frame is drawn
    // in between.
    _space->pauseRendering();
    _space->resetGrid();
    _round = nullptr;
    _space->resumeRendering();
    _steps.after(NEXT_ROUND_DELAY, [this] { loadRound(); });
  }
}

void BoardController::showBoardAgain() {
  // Starts the camera's way back and gives its length. The final celebration waits for just that
  // time, while Go comes after a fixed 2 seconds.
  const double seconds = _space->setCameraLoc(_space->getFinalCameraLoc());
  if (allStagesDone(UserModel::stagesStatus)) {
    _steps.after(seconds, [this] { _celebrations.celebrateEndOfStages(_space->board()); });
  } else {
    _steps.after(GO_AFTER_ROUND, [this] { offerGo(Go::Block); });
  }
  _space->board().moveMasteryTiles(false);
  _steps.after(PROGRESS_HIDES, [this] { _dispatcher.dispatchEvent(AppEvent::SHOW_MASTERY_PROGRESS, false); });
}

}  // namespace om
