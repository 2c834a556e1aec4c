/*
 * Sets up the board with fixed progress, draws a way on it and sends the piece along. Clicks on
 * the stage then drive the rest: the first builds the grid, starts the move up and sends a
 * question when that is over, and later ones send the answer event. The sprite talks to the
 * mastery part through the global dispatcher, and _asked tells the two kinds of click apart.
 */
#include "controller/AudioController.hpp"
#include "controller/mastery/ThreeDController.hpp"
#include "model/UserModel.hpp"
#include "platform/display/Stage.hpp"
#include "samples/Samples.hpp"

namespace om {

// The game board in space: the piece walks to the end of its way. A click goes up to the boxes of a mastery round,
// where a question is asked; the next one answers it.
class BoardSample : public Sprite {
 public:
  BoardSample() {
    // These are static fields of UserModel, shared by the whole program, and are filled before the
    // board is built.
    UserModel::masteryRoundAvailability = {0, 0, 0, 0, 0, 0, 0, 0};
    UserModel::masteryRoundsHistory = {{"1", "1"}, {"2", "1"}};
    GameBoardModel& board = _space.board();
    board.buildBoardSkin();
    board.buildGameBoardTiles({1, 3, 0, 0, 0, 0});
    board.buildMasteryTiles();
    drawWay(board);
    _space.setCameraLoc(_space.getFinalCameraLoc());
    on(*this, Pointer::Click, [this] { ask(); });
    // A fill of alpha 0 over the whole stage gives the sprite a surface to be clicked without
    // hiding anything.
    graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0, 0));
  }

 protected:
  void onAddedToStage() override { add(_space.view()); }

 private:
  static void drawWay(GameBoardModel& board) {
    constexpr double STEP = 60;
    constexpr double LINE = 2180;
    const auto way = make<Sprite>();
    std::vector<Point> places;
    for (int i = 0; i < 12; ++i) {
      // Heights repeat in threes: the points begin at (180, 2180), (240, 2160), (300, 2140) and
      // (360, 2180).
      const Point at{180 + STEP * i, LINE - 20.0 * (i % 3)};
      way->graphics().ellipse(Rect{at.x, at.y, 0, 0}.grown(20), fill(0xFFCC33).withLine(3, 0xB98A0E));
      places.push_back(at);
    }
    board.drawBoardElement(way);
    board.animatePieceLoc(places);
  }

  void ask() {
    auto& dispatcher = GlobalDispatcher::getInstance();
    if (_asked) return dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, true);
    _asked = true;
    _space.grid().buildGrid(9);
    _space.activate();
    // transitionUp() starts the move and tells its length in seconds, so the question waits until
    // then.
    after(_space.transitionUp(), [&dispatcher] {
      dispatcher.dispatchEvent(
          MasteryEvent::NEXT_QUESTION,
          {.taskArray = {"4", "plus", "3", "equals", "7"}, .displayArray = {4}, .boxNum = 4, .timeLimit = 6});
    });
  }

  AudioController _audio;
  ThreeDController _space;
  bool _asked = false;
};

Ref<Sprite> makeBoardSample() { return make<BoardSample>(); }

}  // namespace om
