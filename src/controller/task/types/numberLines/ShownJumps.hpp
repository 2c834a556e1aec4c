#pragma once

#include <vector>

#include "controller/task/types/numberLines/LineJumps.hpp"
#include "controller/task/types/numberLines/LineScale.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/types/numberLines/AdditionItemView.hpp"

namespace om {

// Jumps that the program draws over a number line. It stands at the origin of the line's row.
class ShownJumps : public Sprite {
 public:
  explicit ShownJumps(const LineScale& scale) : _scale(scale) {}

  // In place of what stands. Those whose labels show one of the numbers asked for have a blank there.
  void show(std::vector<LineJump> jumps, const std::vector<std::size_t>& asked = {});
  double play(double delay);  // draws them one after the other; the seconds until all stand

  [[nodiscard]] const std::vector<LineJump>& jumps() const { return _jumps; }
  [[nodiscard]] const Ref<AdditionItemView>& curve(std::size_t which) const { return _shown.at(which).curve; }
  [[nodiscard]] const Ref<Sprite>& point(std::size_t which) const { return _shown.at(which).point; }

 private:
  struct Shown {
    Ref<AdditionItemView> curve;
    Ref<Sprite> point;  // at which the curve ends
  };
  void begin(std::size_t which);

  LineScale _scale;
  std::vector<LineJump> _jumps;
  std::vector<Shown> _shown;
};

}  // namespace om
