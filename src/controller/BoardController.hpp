#pragma once

#include <memory>
#include <optional>
#include <string>

#include "controller/board/BoardCelebrations.hpp"
#include "controller/board/BoardPath.hpp"
#include "controller/board/GameBoardRecord.hpp"
#include "controller/task/types/GoButton.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/network/Json.hpp"

namespace om {

class BoardView;
class MasteryController;
class RoundTimerView;
class ThreeDController;

// The flow of the game board. A pupil lands there after the sign-in and after every block, sees how far the way has
// led, and goes on from there: into a mastery round when one is due, else into the next block.
class BoardController : public Owner {
 public:
  BoardController();
  ~BoardController() override;

 private:
  // What a press on Go does.
  enum class Go : char { Block, StartRound, LeaveRound };
  // The answer without which a pupil would not get on.
  enum class Awaited : char { Nothing, Round, Block, NextRound };

  void onViewReady(const Ref<BoardView>& view);
  void onSignIn(const Json& reply);
  void onChangeView(const std::string& view);
  void showEarned();
  void onError();

  void open();
  void onGameBoard(const Json& gameBoard);
  void arrive();
  void leave();
  void welcome();
  void onIntroEnded();

  void onPieceArrived();

  void askForRound();
  void onRoundKnown(const Json& reply);
  void offer();
  void offerGo(Go go);
  void onGo();

  void loadRound();
  void onRoundEnded();
  void onReturn();
  void onNextRoundKnown(const Json& reply);
  void playNextRound();
  void showBoardAgain();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<BoardView> _view;
  Ref<RoundTimerView> _timerView;
  GameBoardRecord _record;  // from the sign-in; afterwards it is fetched anew for each visit
  std::string _cameFrom = "login";
  BoardPath _path;
  BoardCelebrations _celebrations;

  // A visit:
  bool _open = false;
  Owner _steps;  // what is still to come of it
  std::unique_ptr<ThreeDController> _space;
  std::unique_ptr<MasteryController> _round;
  std::unique_ptr<GoButton> _goButton;
  Go _go = Go::Block;
  Connection _goEnabling;  // once the view has come to the boxes of a round
  Awaited _awaited = Awaited::Nothing;
  std::optional<Json> _dueRound;  // the server's answer; a null when no round may start
  bool _introPlaying = false;
  bool _pieceWalks = false;
  bool _badgeFlies = false;
};

}  // namespace om
