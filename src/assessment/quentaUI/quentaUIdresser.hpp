#pragma once

#include <cstddef>
#include <string>

#include "platform/display/Sprite.hpp"

// The cards on which answers stand.
namespace om::assessment::quentaUIdresser {

inline constexpr double SHARE = 0.9;  // of a card, that its content may fill

struct Card {
  double width = 130;
  double height = 130;
  double share = SHARE;
  bool round = false;
  double speaker = 0;  // so much is kept free at the foot, where one stands
};
inline constexpr Card FLUENCY_BUTTON{68, 68, 0.5, true};

// For choices of which the longest text has so many letters; 0: they are pictures. `underPicture`: something besides
// the question stands above them.
[[nodiscard]] Card choiceCard(std::size_t longest, std::size_t choices, bool underPicture);

// The card and on it the content, shrunk until it fits; in the middle or, for long texts, at the left.
void dress(Sprite& choice, const Card& card, const Ref<Sprite>& content, bool atLeft = false);

// A picture of the library stretched to this size; cards and grounds keep their corners.
[[nodiscard]] Ref<Sprite> panel(const std::string& picture, double width, double height);

}  // namespace om::assessment::quentaUIdresser
