/*
 * Draws a rounded button from two layers, an edge and a raised face with the label, and makes it
 * as wide as the label needs.
 */
#include "view/TextButton.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"
#include "utils/TextField.hpp"

namespace om {
namespace {

constexpr double MARGIN = 24;
constexpr double MIN_WIDTH = 136;
constexpr double FOOT = 4;

}  // namespace

TextButton::TextButton(const std::string& label) {
  using tones::ONES;
  const auto text = make<TextField>(label, TextFieldStyle{.colour = tones::LABEL, .size = 20});
  // A label 60 wide would need 108 and gets 136; one 100 wide gets 148.
  const double width = std::max(text->width() + 2 * MARGIN, MIN_WIDTH);
  const double height = HEIGHT - FOOT;
  // The edge lies FOOT lower than the face, so a strip of it shows beneath; both together fill
  // HEIGHT.
  graphics().roundRect({0, FOOT, width, height}, 26, fill(ONES.edge));
  const auto face = add(make<Sprite>());
  face->setName("face");
  face->graphics()
      .roundRect({1, 1, width - 2, height - 2}, 24, fill(ONES.face).withLine(2, ONES.edge))
      .roundRect({10, 5, width - 20, 5}, 5, fill(tones::WHITE, 0.35));
  face->add(text)->setPosition((width - text->width()) / 2, (height - text->height()) / 2 + 2);
  setButton(true);
}

}  // namespace om
