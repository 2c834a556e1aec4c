#pragma once

#include <string>
#include <vector>

#include "platform/scene/World.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// The row of all game boards, a tile each, with a coin on each finished one.
class BoardTiles : public Owner {
 public:
  BoardTiles(World& world, Ref<Node> board) : _world(world), _board(std::move(board)) {}

  void build(const std::vector<int>& states);  // as in GameBoardModel
  void celebrate(std::size_t board);           // shows it before the viewer, turned over, and brings it back

  [[nodiscard]] static std::string pictureOf(std::string_view theme);

 private:
  struct Tile {
    Ref<Model> model;  // nothing for a board without one
    Ref<Node> stand;
    glm::vec3 place{0};
  };
  void layOut();
  void addCoin(std::size_t board);
  Sequence fly(std::size_t board);

  World& _world;
  Ref<Node> _board;
  std::vector<Tile> _tiles;
  Material _coin;  // made with the first one
};

}  // namespace om
