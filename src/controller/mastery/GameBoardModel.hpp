#pragma once

#include <string>
#include <vector>

#include "controller/mastery/BoardTiles.hpp"
#include "controller/mastery/MasteryCubes.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/scene/World.hpp"

namespace om {

class GamePiece;
class Landscape;
class Sprite;

// The game board in space: a tray with the scene and the path of the present board, the game piece, the row of all
// boards, a cube for each mastery level, and what was earned on the way.
//
// Points are those of the picture of the path: 1024 units wide, y downwards, 2048 on the middle line of the board.
class GameBoardModel : public Owner {
 public:
  static constexpr glm::vec3 PLACE{0, -500, 0};  // the middle of the tray's top
  static constexpr float DEPTH = 398;

  GameBoardModel(World& world, Ref<Landscape> around);
  ~GameBoardModel() override;

  void buildBoardSkin();  // of AppModel::background
  // One for each board: below 0 none, 0 not begun, 1 or 2 finished, 3 the present one.
  void buildGameBoardTiles(const std::vector<int>& states);
  void celebrateCompletedGameBoardTile(std::size_t board);

  void buildMasteryTiles();          // of UserModel's levels
  void celebrateMasteryLevelDone();  // the cube of the round that was just mastered
  void moveMasteryTiles(bool up);    // above the grid, or back

  void drawBoardElement(const Ref<Sprite>& path);  // in place of the last one; it must stay as it is
  // On its first view it is shown large before it flies to its place; then "MasteryEvent.DECORATION_ANIM_DONE" comes.
  void addDecorativeElement(Sprite& picture, Point at, bool animate = false, bool firstView = false, double lower = 0);
  // letters: the size of the smallest ones on it, which can be read on the farthest row too.
  void addStageBillboard(Sprite& picture, Point at, double letters, double lower = 0);

  void setPieceLoc(Point at);
  // Along all the points; "MasteryEvent.GAMEPIECE_ANIM_DONE" comes at the end. A single one only places the piece.
  void animatePieceLoc(const std::vector<Point>& way);
  void gamePieceStagesDone();  // right before the viewer

  std::function<void(const glm::vec3&)> fireworks;  // for a decoration's first view, at this place of the world

 private:
  Ref<Model> add(const Ref<Mesh>& mesh, const Material& material);
  void buildTray();
  void stopWalk();
  void arrive();
  void addShadow(const glm::vec3& place, bool later);
  Sequence showFirst(Ref<Model> decoration, glm::vec3 place, bool animate);

  World& _world;
  Ref<Landscape> _around;
  Ref<Node> _board;
  BoardTiles _tiles;
  MasteryCubes _cubes;
  Ref<GamePiece> _piece;
  Ref<Model> _skin;
  Ref<Model> _path;
  Owner _walk;  // what is still to begin of it
  bool _walking = false;
};

}  // namespace om
