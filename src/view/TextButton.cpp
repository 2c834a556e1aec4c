#include "view/TextButton.hpp"

#include <algorithm>

#include "utils/TextField.hpp"

namespace om {
namespace {

constexpr double MARGIN = 24;
constexpr double MIN_WIDTH = 136;
constexpr double FOOT = 4;

}  // namespace

TextButton::TextButton(const std::string& label) {
  const auto text = make<TextField>(label, TextFieldStyle{.colour = 0xFFFFFF, .size = 20});
  const double width = std::max(text->width() + 2 * MARGIN, MIN_WIDTH);
  graphics().roundRect({0, 0, width, HEIGHT}, 24, fill(0x163C59));
  graphics().roundRect({0, 0, width, HEIGHT - FOOT}, 24, fill(0x205780));
  add(text)->setPosition((width - text->width()) / 2, (HEIGHT - FOOT - text->height()) / 2);
  setButton(true);
}

}  // namespace om
