#pragma once

#include <vector>

#include "platform/scene/World.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// A cube for each mastery level that is available; those that were reached show its picture.
class MasteryCubes : public Owner {
 public:
  explicit MasteryCubes(Ref<Node> board) : _board(std::move(board)) {}

  void build();      // of UserModel's levels
  void celebrate();  // the one of the round that was just mastered
  void move(bool up);

 private:
  struct Cube {
    int level = 0;  // from 0
    Ref<Model> model;
  };
  Sequence spin(Ref<Model> cube);

  Ref<Node> _board;
  Ref<Node> _shelf;  // on which they stand
  std::vector<Cube> _cubes;
};

}  // namespace om
