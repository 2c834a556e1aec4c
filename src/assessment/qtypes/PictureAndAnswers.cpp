/*
 * Lays out the answer cards of a question in the room left for them, with or without a picture
 * above. placeAnswers() picks the layout and runs it once more in a room that ends higher when a
 * card comes too near the next button. Both layouts set scales and then read sizes back from the
 * sprites, so the order of these steps matters.
 */
#include "assessment/qtypes/PictureAndAnswers.hpp"

#include <algorithm>
#include <cmath>

#include "assessment/quentaUI/quentaLayout.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

constexpr double GAP = area::LEAST_GAP;
constexpr double LEAST_PICTURE = 120;  // it gives way to the answers down to this height

// Five cards where four fit side by side need two rows, and so get three columns: 3 + 2 rather
// than 4 + 1.
int columnsThatFit(const std::vector<Ref<Sprite>>& cards, double width) {
  const double most = std::max(1.0, std::floor((width + GAP) / (quentaLayout::widest(cards) + GAP)));
  const auto count = static_cast<double>(cards.size());
  return static_cast<int>(std::ceil(count / std::ceil(count / most)));  // rows as even as can be
}

// Of rows that are as high as the highest card.
double heightOf(const std::vector<Ref<Sprite>>& cards, int columns) {
  const double rows = cards.empty() ? 0 : std::ceil(static_cast<double>(cards.size()) / columns);
  return std::max(0.0, rows * (quentaLayout::tallest(cards) + GAP) - GAP);
}

void placeWithPicture(const std::vector<Ref<Sprite>>& cards, const Rect& room, const ShownPicture& above) {
  Sprite& picture = *above.picture;
  // This may be the second pass over the same sprites, so the scales start again from 1; otherwise
  // shrunk sizes would be measured.
  picture.setScale(1);
  for (const auto& card : cards) card->setScale(1);
  const double fitting = std::min(1.0, room.width / std::max(1.0, quentaLayout::widest(cards)));
  for (const auto& card : cards) card->setScale(fitting);
  const double natural = picture.height();
  double scale = std::min({1.0, room.width / picture.width(), above.tallest / natural});
  int columns = 0;
  // Reads columns and the present scale of the cards at each call, so its result changes after
  // every place().
  const auto free = [&] { return room.height - heightOf(cards, columns) - 2 * GAP - above.speaker; };
  const auto place = [&](const Rect& where, int across) {
    return quentaLayout::centerInArea(cards, where, {.down = {GAP, GAP}, .shrinks = false, .columns = across});
  };
  columns = place(room, 0);
  const bool tooWide = columns * (quentaLayout::widest(cards) + GAP) - GAP > room.width;  // the first ones are narrower
  if (tooWide || free() < natural * scale) {
    columns = columnsThatFit(cards, room.width);
    place(room, columns);
    const double least = std::min(natural * scale, LEAST_PICTURE);
    if (free() < least) {
      // One factor for cards and picture: with 400 to share, one row of cards 380 high and a least
      // picture of 120, it is 0.8, which gives 304 and 96.
      const double all = (room.height - 2 * GAP - above.speaker) / (heightOf(cards, columns) + least);
      for (const auto& card : cards) card->setScale(all * fitting);
      place(room, columns);
      scale = least * all / natural;
    } else {
      scale = std::min(scale, free() / natural);
    }
  }
  picture.setScale(scale);
  // With the default shares, 120 to spare puts 40 over the picture, 20 more between it and the
  // answers, and leaves 60 beneath them.
  const double spare = std::max(0.0, free() - picture.height());
  const double top = cut(room.y + GAP + spare * above.above);
  picture.setPosition(cut(room.x + (room.width - picture.width()) / 2), top);
  const double answers = top + picture.height() + above.speaker + GAP + spare * above.below;
  place({room.x, cut(answers), room.width, heightOf(cards, columns)}, columns);
}

// Where they fill the room, they still keep apart from the question.
void placeAlone(const std::vector<Ref<Sprite>>& cards, const Rect& room, double gap) {
  const auto place = [&](double above) {
    quentaLayout::centerInArea(cards, {room.x, room.y + above, room.width, room.height - above},
                               {.down = {gap, area::LARGEST_GAP}});
  };
  place(0);
  if (!cards.empty() && cards.front()->y() < room.y + GAP) place(GAP);
}

}  // namespace

void placeAnswers(const std::vector<Ref<Sprite>>& cards, const Rect& room, const ShownPicture& above) {
  const auto placeIn = [&](const Rect& where) {
    // A sprite without size counts as no picture, since the layout divides by its width and
    // height.
    const bool pictured = above.picture && above.picture->width() > 0 && above.picture->height() > 0;
    if (pictured) {
      placeWithPicture(cards, where, above);
    } else {
      placeAlone(cards, where, above.gap);
    }
  };
  placeIn(room);
  constexpr Rect AROUND_NEXT{area::NEXT.x, area::ABOVE_NEXT, area::NEXT.width, area::HEIGHT - area::ABOVE_NEXT};
  const bool underNext =
      std::any_of(cards.begin(), cards.end(), [&](const auto& card) { return card->bounds().overlaps(AROUND_NEXT); });
  if (underNext) placeIn({room.x, room.y, room.width, area::ABOVE_NEXT - room.y});
}

}  // namespace om::assessment
