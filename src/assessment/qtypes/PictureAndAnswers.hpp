#pragma once

#include <vector>

#include "assessment/Area.hpp"
#include "platform/display/Sprite.hpp"

namespace om::assessment {

// What stands between the question and its answers.
struct ShownPicture {
  Ref<Sprite> picture;           // nullptr: there is none
  double gap = area::LEAST_GAP;  // without a picture, between the rows of answers
  double speaker = 0;            // so much is kept free under it
  double tallest = area::HEIGHT;
  double above = 1.0 / 3;  // of the room to spare, over the picture
  double below = 1.0 / 6;  // between the two
};

// Places the cards in the room, and over them the picture. What does not fit moves together, then becomes smaller:
// the picture first, then all.
void placeAnswers(const std::vector<Ref<Sprite>>& cards, const Rect& room, const ShownPicture& above);

}  // namespace om::assessment
