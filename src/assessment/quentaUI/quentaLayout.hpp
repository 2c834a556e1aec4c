#pragma once

#include <vector>

#include "assessment/Area.hpp"
#include "platform/display/Sprite.hpp"

// Places objects in a rectangle. Sizes and gaps are whole numbers.
namespace om::assessment::quentaLayout {

struct Gap {
  double least = area::LEAST_GAP;
  double largest = area::LARGEST_GAP;
};

struct GridRules {
  Gap across = {};
  Gap down = {};
  bool centredAcross = true;  // else the rows begin at the left
  bool centredDown = true;    // else the first row begins at the top
  // When both are centred and they do not fit: the objects shrink, else only the gaps. A scale set before is replaced.
  bool shrinks = true;
  int columns = 0;  // 0: as many as fit
};

// Equal cells, row by row. Returns the columns, for laying the same objects out once more.
int centerInArea(const std::vector<Ref<Sprite>>& objects, const Rect& room, const GridRules& rules = {});

// One under the other from the top.
void stackInArea(const std::vector<Ref<Sprite>>& objects, const Rect& room, const Gap& gap, bool atLeft = false);

[[nodiscard]] double widest(const std::vector<Ref<Sprite>>& objects);
[[nodiscard]] double tallest(const std::vector<Ref<Sprite>>& objects);
// From the highest top to the lowest foot.
[[nodiscard]] double reach(const std::vector<Ref<Sprite>>& objects);

}  // namespace om::assessment::quentaLayout
