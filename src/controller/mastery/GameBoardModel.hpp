#pragma once

#include <string>
#include <vector>

#include "event/GlobalDispatcher.hpp"
#include "platform/scene/World.hpp"

namespace om {

class Sprite;

// The game board in space: a tray with the scene and the path of the present board, the game piece, the row of all
// boards, a cube for each mastery level, and what was earned on the way.
//
// Points are those of the picture of the path: 1024 units wide, y downwards, 2048 on the middle line of the board.
class GameBoardModel : public Owner {
 public:
  explicit GameBoardModel(World& world);

  void buildBoardSkin();  // of AppModel::background
  // One for each board: below 0 none, 0 not begun, 1 or 2 finished, 3 the present one.
  void buildGameBoardTiles(const std::vector<int>& states);
  void celebrateCompletedGameBoardTile(std::size_t board);

  void buildMasteryTiles();          // of UserModel's levels
  void celebrateMasteryLevelDone();  // the cube of the round that was just mastered
  void moveMasteryTiles(bool up);    // above the grid, or back

  void drawBoardElement(Sprite& path);  // in place of the last one
  // On its first view it is shown large before it flies to its place; then "MasteryEvent.DECORATION_ANIM_DONE" comes.
  void addDecorativeElement(Sprite& picture, Point at, bool animate = false, bool firstView = false, double lower = 0);
  void addStageBillboard(Sprite& picture, Point at, double lower = 0);

  void setPieceLoc(Point at);
  // Along all the points; "MasteryEvent.GAMEPIECE_ANIM_DONE" comes at the end. A single one only places the piece.
  void animatePieceLoc(const std::vector<Point>& way);
  void gamePieceStagesDone();  // right before the viewer

  std::function<void(const glm::vec3&)> fireworks;  // for a decoration's first view, at this place of the world
};

}  // namespace om
