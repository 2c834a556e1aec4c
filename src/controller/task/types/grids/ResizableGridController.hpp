#pragma once

#include "controller/task/TaskCarry.hpp"
#include "controller/task/types/grids/GridItemController.hpp"

namespace om {

struct ResizableGridOptions {
  grids::CellStyle style = grids::CellStyle::Cells;
  double cell = 42;
  grids::Size most;     // that there is room for
  double centre = 512;  // in the parent, to the left and right
};

// A grid that begins as one cell. The pupil pulls its right and its lower edge; whenever one is let go, it raises
// "TaskEvent.HIT_TEST" with itself.
class ResizableGridController : public GridItemController {
 public:
  ResizableGridController(const ResizableGridOptions& options, const Ref<Sprite>& dragsLayer);

  void resize(grids::Size size);  // as if the pupil had done it, but nothing is raised
  void pulseButtons(bool pulse);
  void showButtons(bool show);  // they would cover what a hint shows

 protected:
  void onRemovedFromStage() override { _carry.abandon(); }

 private:
  Ref<Sprite> addHandle(const char* picture, bool width);
  void pull(const Ref<Sprite>& handle, bool width, Point grabbed);
  void follow(Sprite& handle, bool width, double reach);
  void settle();

  ResizableGridOptions _options;
  std::weak_ptr<Sprite> _dragsLayer;
  Ref<Sprite> _frame;  // follows the hand exactly, while the cells snap
  Ref<Sprite> _widthButton;
  Ref<Sprite> _heightButton;
  Pulse _widthPulse;
  Pulse _heightPulse;
  TaskCarry _carry;
};

}  // namespace om
