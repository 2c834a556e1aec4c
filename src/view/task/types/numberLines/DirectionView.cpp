/*
 * Sets a word and an arrow side by side, the arrow in front when the word contains "LOWER" and
 * behind it otherwise.
 */
#include "view/task/types/numberLines/DirectionView.hpp"

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"

namespace om {

DirectionView::DirectionView(const std::string& word) {
  constexpr double GAP = 5;
  const auto text = add(make<TextField>(word, TextFieldStyle{.colour = 0xFFFFFF, .size = 36}));
  const bool lower = word.find("LOWER") != std::string::npos;
  const auto arrow =
      add(make<Picture>(lower ? "assets.types.numberLines.LeftArrow" : "assets.types.numberLines.RightArrow"));
  // Centres the arrow on the text's height; for an arrow taller than the text this y is negative.
  arrow->setY(roundHalfUp((text->height() - arrow->height()) / 2));
  if (lower) {
    text->setX(arrow->width() + GAP);
  } else {
    arrow->setX(text->width() + GAP);
  }
}

}  // namespace om
