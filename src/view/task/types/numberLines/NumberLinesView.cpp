/*
 * Builds the label of a number line from a tile, the card, and a tick above it. The constructor
 * and update both hand their tile to setCard, which swaps it in and notes its bounds; placeCard
 * then scales it and puts its top left corner at the origin.
 */
#include "view/task/types/numberLines/NumberLinesView.hpp"

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/task/types/TileParts.hpp"

namespace om {

NumberLinesView::NumberLinesView(const std::string& symbol) {
  constexpr double GAP = 2;
  if (symbol == "fill") {
    setCard(makeBlankTile(0xFFFFFF, 0.4));
  } else if (const std::string picture = symbolPicture(symbol); !picture.empty()) {
    setCard(make<Picture>(picture));
  } else {
    NumberLinesView::update({symbol});
  }
  _tick = add(make<Picture>("assets.types.numberLines.Tick"));
  _tick->setPosition(roundHalfUp((width() - _tick->width()) / 2), -_tick->height() - GAP);
}

void NumberLinesView::update(const std::vector<std::string>& parts) {
  if (parts.empty()) return;
  const std::string& text = parts.front();
  const auto card =
      make<Picture>(text.size() > 2 ? "assets.types.dotCards.numbers.Gbck100" : "assets.types.dotCards.numbers.Gbck64");
  const double width = card->width();
  setCard(card);
  // The text goes on after setCard has measured the card, so text that reaches beyond the card
  // does not shift it.
  card->add(makeTileText(text, width));
}

void NumberLinesView::resetScale(double scale) {
  _scale = scale;
  placeCard();
}

void NumberLinesView::showTick(bool show) { _tick->setVisible(show); }
void NumberLinesView::moveTickX(double amount) { _tick->setX(_tick->x() + amount); }
void NumberLinesView::showTile(bool show) { _card->setVisible(show); }

void NumberLinesView::setCard(const Ref<Sprite>& card) {
  if (_card) remove(*_card);
  _card = addAt(card, 0);
  _tile = card->ownBounds();
  placeCard();
}

void NumberLinesView::placeCard() {
  _card->setScale(_scale);
  // With bounds that begin at x = -10 and a scale of 0.5, the card moves to x = 5 and its left
  // edge lands on 0.
  _card->setPosition(-_tile.x * _scale, -_tile.y * _scale);
}

}  // namespace om
