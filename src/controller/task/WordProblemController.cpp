/*
 * Lays out the markup of a problem on a panel that the pointer can drag. The constructor first
 * finds a letter size that fits, then draws the panel, whose height follows from the finished
 * text. The handlers for press and release move it from then on.
 */
#include "controller/task/WordProblemController.hpp"

#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "utils/TextField.hpp"

namespace om {

namespace {

constexpr double TOP = 53;
constexpr double MARGIN = 16;
constexpr double GAP = 7;                                              // above the rows of the task
// 176 - 7 - 53 leaves 116 for the panel, and so 100 for the text without its margin.
constexpr double TALLEST = WordProblemController::BOTTOM - GAP - TOP;  // three lines of the usual letters
constexpr double USUAL_SIZE = 24;
constexpr double LEAST_SIZE = 15;
constexpr double LOWEST = 412;  // there the highest tray leaves enough of it to take hold of

Ref<TextField> makeProblem(const std::string& markup, double width, double size) {
  return make<TextField>(
      markup, TextFieldStyle{
                  .colour = tones::INK, .size = size, .width = width - 2 * MARGIN, .multiline = true, .markup = true});
}

}  // namespace

WordProblemController::WordProblemController(const std::string& markup, double width) {
  auto text = makeProblem(markup, width, USUAL_SIZE);
  // Each round lays the text out anew, one size smaller. At 15 it stops, even if the text is still
  // too tall.
  for (double size = USUAL_SIZE; text->height() + MARGIN > TALLEST && size > LEAST_SIZE;) {
    text = makeProblem(markup, width, --size);
  }
  text->setPosition(MARGIN, MARGIN / 2);
  text->setTakesPointer(false);
  const double height = text->height() + MARGIN;

  const auto panel = add(make<Sprite>());
  panel->graphics()
      .roundRect({0, 0, width, height}, 12, fill(tones::SAND_EDGE))
      .roundRect({2, 2, width - 4, height - 4}, 10, fill(tones::CREAM));
  panel->add(text);
  panel->setPosition(roundHalfUp((Stage::WIDTH - width) / 2), TOP);
  panel->setButton(true);
  on(*panel, Pointer::Press, [panel = panel.get(), width, height] {
    // A panel still gliding back up would pull against the new drag.
    panel->stopTweens();
    panel->startDrag(false, Rect{0, 0, Stage::WIDTH - width, Stage::HEIGHT - height});
  });
  // Heard on the stage, because the pointer may be let go outside the panel.
  on(Platform::current().stage(), Pointer::Release, [this, panel = panel.get()] {
    panel->stopDrag();
    if (panel->y() > LOWEST) tween(*panel, 0.3).y(LOWEST);
  });
}

}  // namespace om
