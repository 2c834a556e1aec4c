#include "controller/task/WordProblemController.hpp"

#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "utils/TextField.hpp"

namespace om {

WordProblemController::WordProblemController(const std::string& markup, double width) {
  constexpr double TOP = 53;
  constexpr double MARGIN = 16;
  const auto text = make<TextField>(
      markup,
      TextFieldStyle{.colour = tones::INK, .size = 24, .width = width - 2 * MARGIN, .multiline = true, .markup = true});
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
    panel->startDrag(false, Rect{0, 0, Stage::WIDTH - width, Stage::HEIGHT - height});
  });
  on(Platform::current().stage(), Pointer::Release, [panel = panel.get()] { panel->stopDrag(); });
}

}  // namespace om
