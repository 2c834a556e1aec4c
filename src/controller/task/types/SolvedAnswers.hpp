#pragma once

#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"

namespace om {

// The solutions that the pupil has found before, as small pictures at the left edge. Each comes out under the pointer.
class SolvedAnswers : public Sprite {
 public:
  // Its values; where 3 + 7 and 7 + 3 are the same, sorted.
  using Solution = std::vector<std::string>;

  // Draws the display and sends the picture to its place, in so many seconds. The pupil can use it when it is there.
  void keep(Solution solution, Sprite& display, double seconds);
  [[nodiscard]] bool has(const Solution& solution) const;
  void forget();  // for the next subtask; the pictures stay

 private:
  void wire(const Ref<Sprite>& thumbnail);

  std::vector<Solution> _found;
};

}  // namespace om
