#pragma once

#include <set>
#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"
#include "controller/task/types/numberLines/LineScale.hpp"
#include "controller/task/types/numberLines/TickLabels.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"

namespace om {

// A line with its ticks and their labels, as wide as the stage. Points and jumps are put onto it; they lie above the
// labels.
class NumberLine : public Sprite {
 public:
  static constexpr double POINT_Y = 13;  // the middle of the line

  NumberLine(const LineScale& scale, const TickLabels& labels);

  [[nodiscard]] const LineScale& scale() const { return _scale; }
  [[nodiscard]] const std::vector<Ref<TypeItemController>>& labels() const { return _labels; }  // one for each tick
  [[nodiscard]] const std::vector<Ref<TypeItemController>>& named() const { return _named; }    // shown or hidden

  [[nodiscard]] bool hidesLabels() const;
  bool showLabels();  // that are hidden; false when none is
  void showOnly(const std::set<int>& ticks);

  void askForPoints(bool ask);                                            // glows
  Ref<Sprite> addPoint(const std::string& picture, const Amount& value);  // "GreenPoint"; comes with the labels

 private:
  LineScale _scale;
  Ref<Sprite> _line;
  std::vector<Ref<TypeItemController>> _labels;
  std::vector<Ref<TypeItemController>> _named;
  Pulse _asking;
};

}  // namespace om
