#include "assessment/quentaUI/quentaUIdresser.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment::quentaUIdresser {

namespace {

constexpr Colour PAPER = 0xFFFFFF;
constexpr Colour EDGE = 0x2B6396;
constexpr double LINE = 2;
constexpr double FOOT = 4;
constexpr double CORNER = 12;

// Drawn at its own size: a stretched picture would lose its corners and its foot.
void drawCard(Graphics& graphics, const Card& card) {
  if (card.round) {
    const double radius = (card.height - FOOT - LINE) / 2;
    const Point middle{card.width / 2, radius + LINE / 2};
    graphics.circle({middle.x, middle.y + FOOT}, radius, fill(EDGE).withLine(LINE, EDGE));
    graphics.circle(middle, radius, fill(PAPER).withLine(LINE, EDGE));
    return;
  }
  const Rect whole{LINE / 2, LINE / 2, card.width - LINE, card.height - LINE};
  graphics.roundRect(whole, 2 * CORNER, fill(EDGE).withLine(LINE, EDGE));
  graphics.roundRect({whole.x, whole.y, whole.width, whole.height - FOOT}, 2 * CORNER,
                     fill(PAPER).withLine(LINE, EDGE));
}

}  // namespace

Card choiceCard(std::size_t longest, std::size_t choices, bool underPicture) {
  if (longest >= 6) return {450, 80};
  if (longest >= 4) return {160, 120};
  if (longest >= 1) return {130, 130};
  if (underPicture || choices > 4) return {180, 180};
  return choices > 2 ? Card{260, 220} : Card{280, 240};
}

void dress(Sprite& choice, const Card& card, const Ref<Sprite>& content, bool atLeft) {
  drawCard(choice.graphics(), card);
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
  const Rect own = art->ownBounds();
  const double corner = std::min({CORNER, own.width / 3, own.height / 3});
  art->setScaleGrid(own.grown(-corner));
  art->setWidth(width);
  art->setHeight(height);
  return art;
}

}  // namespace om::assessment::quentaUIdresser
