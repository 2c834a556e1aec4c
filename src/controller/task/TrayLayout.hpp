#pragma once

#include <string>
#include <vector>

namespace om {

// How a kind of tray looks and is laid out. Signs are trays of bars too, but stand on the plain back.
struct TrayLayout {
  std::string picture;  // of the back
  double pictureScaleY = 1;
  double spacing = 0;
  double swipeOverlap = 0;             // by how much two screens of a swiped tray overlap
  std::vector<std::string> itemTypes;  // one draggable value for each, for every value of the tray
  double lift = 0;                     // moves the tray and its row down (or up), for low bars
  double rowShift = 0;                 // further down, the row alone

  TrayLayout(const std::string& sliderType, const std::vector<std::string>& values);
};

// The place to which a number belongs: "100s" for 345, ".1s" for 0.4; none for zero and signs.
[[nodiscard]] std::string placeLabel(const std::string& value);

}  // namespace om
