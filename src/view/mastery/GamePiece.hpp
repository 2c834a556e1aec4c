#pragma once

#include <vector>

#include "platform/scene/Model.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// The pupil's pawn: a foot, a turned body, a collar and a round head, with the program's mark on three sides. It stands
// on its origin, with its shadow beside it.
class GamePiece : public Node {
 public:
  GamePiece();

  // In hops of equal length, the first on the spot; `done` comes at the end. A new walk takes the place of one that is
  // under way.
  void walk(const std::vector<glm::vec3>& way, double secondsEach, const std::function<void()>& done);

 private:
  Sequence hop(std::vector<glm::vec3> way, double secondsEach, std::function<void()> done);
  void addMarks();

  Ref<Node> _body;
};

}  // namespace om
