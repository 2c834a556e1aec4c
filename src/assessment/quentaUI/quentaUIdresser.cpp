/*
 * Picks a card size for an answer by the length of its longest text, and lays a card picture with
 * the content on it into a choice. The content is shrunk to the card's share first and then placed
 * by its scaled size, so the two steps cannot change places.
 */
#include "assessment/quentaUI/quentaUIdresser.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment::quentaUIdresser {

namespace {

constexpr double FOOT = 4;  // of a card

}  // namespace

Card choiceCard(std::size_t longest, std::size_t choices, bool underPicture) {
  if (longest >= 6) return {450, 80};
  if (longest >= 4) return {160, 120};
  if (longest >= 1) return {130, 130};
  if (underPicture || choices > 4) return {180, 180};
  return choices > 2 ? Card{260, 220} : Card{280, 240};
}

void dress(Sprite& choice, const Card& card, const Ref<Sprite>& content, bool atLeft) {
  choice.add(panel(card.round ? "roundbtnbck" : "multibuttonbck", card.width, card.height));
  // Measured without the present scale, so content that is already scaled is not shrunk twice.
  // Content 468 by 99 on a 260 by 220 card with share 0.9: 234 / 468 = 0.5 wins over 198 / 99 = 2.
  const double width = content->width() / content->scaleX();
  const double height = content->height() / content->scaleY();
  content->setScale(
      std::min({1.0, card.width * card.share / width, (card.height * card.share - card.speaker) / height}));
  choice.add(content);
  const double x = atLeft ? card.width * (1 - card.share) / 2 : cut(card.width - content->width()) / 2;
  content->setPosition(x, cut(card.height - std::max(FOOT, card.speaker) - content->height()) / 2);
}

Ref<Sprite> panel(const std::string& picture, double width, double height) {
  const auto art = make<Picture>(picture);
  art->setWidth(width);
  art->setHeight(height);
  return art;
}

}  // namespace om::assessment::quentaUIdresser
