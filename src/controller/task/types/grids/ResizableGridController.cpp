/*
 * Turns a grid item into one whose size follows two handles, one for the columns and one for the
 * rows. A press starts pull(), which hands the handle to _carry; each move goes through follow(),
 * which snaps the cells while _frame shows the exact reach. Letting go runs settle(), which puts
 * the handles back at the edges and centres the grid, and then raises the event. The handles'
 * places are derived from the cells, so the cells must be laid out or resized before settle().
 */
#include "controller/task/types/grids/ResizableGridController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr double GAP = 6;  // between the cells and a handle

GridPlan oneCell(grids::CellStyle style) {
  GridPlan plan;
  plan.style = style;
  plan.rows = plan.columns = {{.answers = {"1"}}};
  plan.exact = true;
  return plan;
}

}  // namespace

ResizableGridController::ResizableGridController(const ResizableGridOptions& options, const Ref<Sprite>& dragsLayer)
    : GridItemController(oneCell(options.style)),
      _options(options),
      _dragsLayer(dragsLayer),
      _frame(add(make<Sprite>())) {
  layOut(options.cell);
  _frame->setTakesPointer(false);
  _widthButton = addHandle("ExpandWidthButton", true);
  _heightButton = addHandle("ExpandHeightButton", false);
  settle();
  pulseButtons(true);
}

Ref<Sprite> ResizableGridController::addHandle(const char* picture, bool width) {
  auto handle = add(make<Picture>(picture));
  handle->setButton(true);
  // The members are read at the press, because they are assigned only after this method has
  // returned.
  on(*handle, Pointer::Press, [this, width](const PointerEvent& event) {
    pull(width ? _widthButton : _heightButton, width, fromStage(event.stage));
  });
  return handle;
}

void ResizableGridController::pulseButtons(bool pulse) {
  _widthPulse.stop();
  _heightPulse.stop();
  if (!pulse) return;
  _widthPulse.start(*_widthButton);
  _heightPulse.start(*_heightButton);
}

void ResizableGridController::showButtons(bool show) {
  _widthButton->setVisible(show);
  _heightButton->setVisible(show);
}

void ResizableGridController::pull(const Ref<Sprite>& handle, bool width, Point grabbed) {
  const auto layer = _dragsLayer.lock();
  // One carry at a time: a press on the second handle is ignored while the first is held.
  if (_carry.active() || !layer) return;
  pulseButtons(false);
  hideLines();
  showTotals(false);
  AudioController::play({{.file = "pickUp"}}, {.interruptable = true});
  if (const auto back = handle->find("Back")) back->setVisible(false);
  // Keeps the handle from jumping to the pointer. With cells of 42 the width handle starts at 48;
  // grabbed at 50 and pulled to 134 it stands at 132, which less GAP is a reach of 126, or 3
  // columns.
  const Point offset = grabbed - handle->position();
  const auto place = [this, handle = handle.get(), width, offset](Point pointer) {
    const Point at = pointer - offset;
    follow(*handle, width, (width ? at.x : at.y) - GAP);
  };
  const auto dropped = [this] {
    // Settling first means that listeners find the grid snapped and centred.
    settle();
    GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::HIT_TEST, {.item = ref()});
  };
  _carry.hold(*handle, layer, place, dropped, {.distance = 8});
}

// The left and the upper edge stay where they are.
void ResizableGridController::follow(Sprite& handle, bool width, double reach) {
  grids::Size size = this->size();
  int& cells = width ? size.columns : size.rows;
  // At least one cell remains. The clamp needs room for one or more cells both ways in
  // _options.most.
  reach = std::clamp(reach, cell(), cell() * (width ? _options.most.columns : _options.most.rows));
  // The small addition keeps a reach of exactly 3 cells from being rounded down to 2. With cells
  // of 42, a reach of 100 gives 2 columns under a frame 100 wide.
  cells = static_cast<int>(reach / cell() + 0.001);
  setSize(size);
  Rect frame = view()->cells();
  (width ? frame.width : frame.height) = reach;
  _frame->graphics().clear().rect(frame, fill(0x00FFFF, 0.3));
  if (width) {
    handle.setX(reach + GAP);
    _heightButton->setX(view()->cells().width / 2);
  } else {
    handle.setY(reach + GAP);
    _widthButton->setY(view()->cells().height / 2);
  }
}

void ResizableGridController::settle() {
  const Rect cells = view()->cells();
  _frame->graphics().clear();
  _widthButton->setPosition(cells.width + GAP, cells.height / 2);
  _heightButton->setPosition(cells.width / 2, cells.height + GAP);
  for (const auto& handle : {_widthButton, _heightButton}) {
    if (const auto back = handle->find("Back")) back->setVisible(true);
  }
  // Centring waits until the handle is let go, as moving the grid during a pull would shift the
  // edge that the reach is measured from. Cells 126 wide around 512 begin at 449.
  setX(_options.centre - cells.width / 2);
}

void ResizableGridController::resize(grids::Size size) {
  hideLines();
  // The size is taken as given; the limit in _options.most applies only to pulling.
  setSize(size);
  settle();
}

}  // namespace om
