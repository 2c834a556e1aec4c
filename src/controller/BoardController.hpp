#pragma once

#include <string>

#include "event/GlobalDispatcher.hpp"
#include "platform/display/Ref.hpp"
#include "platform/network/Json.hpp"

namespace om {

class BoardView;

// Brings a signed-in pupil to the board and from there into the next block of tasks.
class BoardController : public Owner {
 public:
  BoardController();

  // The stage of a block on the board: 12 of "Stage 12.4.2:Title".
  [[nodiscard]] static int stageOf(const Json& block);

 private:
  void onViewReady(const Ref<BoardView>& view);
  void onChangeView(const std::string& view);
  void onSignIn(const Json& reply);
  void onGameBoard(const Json& gameBoard);
  void open();
  void show();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<BoardView> _view;
  Json _gameBoard;  // from the sign-in; afterwards it is fetched anew for each visit
  bool _open = false;
};

}  // namespace om
