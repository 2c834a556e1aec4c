#include "view/task/types/TileParts.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

std::string symbolPicture(const std::string& symbol) {
  if (symbol == "moremodel" || symbol == "lessmodel") return "assets.types.dotCards.G" + symbol;
  const bool drawn = symbol == "icon" || StringUtil::isSign(symbol);
  return drawn ? "assets.types.dotCards.numbers.G" + StringUtil::sign(symbol) : "";
}

Ref<Sprite> makeBlankTile(Colour colour, double alpha) {
  constexpr double CORNER = 24;
  constexpr double BORDER = 15;
  auto tile = make<Sprite>();
  tile->graphics().roundRect({0, 0, TILE_SIZE, TILE_SIZE}, CORNER, fill(colour, alpha));
  tile->setScaleGrid(Rect{0, 0, TILE_SIZE, TILE_SIZE}.grown(-BORDER));
  return tile;
}

Ref<TextField> makeTileText(const std::string& text, double backgroundWidth) {
  constexpr double TOP = -5;
  constexpr double MARGIN = 4;
  auto field = make<TextField>(text, TextFieldStyle{.colour = 0x61A6E2, .size = 48});
  field->setFilter(shadow(1, 90, 0, 1, 2));
  field->setFilter("edge", glow(0x2F78B8, 1, 2, 6));  // without it the pale blue is hard to read on white
  // A long number on a narrow tile is written smaller, on the same middle line.
  const double fits = std::min(1.0, (backgroundWidth - 2 * MARGIN) / std::max(1.0, field->textWidth()));
  const double height = field->height();
  field->setScale(fits);
  field->setPosition(roundHalfUp((backgroundWidth - field->width()) / 2), TOP + (height - field->height()) / 2);
  return field;
}

}  // namespace om
