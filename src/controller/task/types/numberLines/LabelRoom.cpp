#include "controller/task/types/numberLines/LabelRoom.hpp"

#include <algorithm>
#include <cmath>

#include "platform/display/Stage.hpp"

namespace om {

bool LabelRoom::take(double middle, const std::string& label, double height) {
  const double width = widthOf(label);
  const auto meets = [&](const Label& other) {
    return other.height == height && std::abs(other.middle - middle) < (other.width + width) / 2;
  };
  if (std::any_of(_taken.begin(), _taken.end(), meets)) return false;
  _taken.push_back({middle, width, height});
  return true;
}

double LabelRoom::besideButtons(double middle, double height) {
  constexpr double BUTTON = 115;  // with half a label
  constexpr double MOST = 198;    // one step above the labels of lower jumps
  return middle < BUTTON || middle > Stage::WIDTH - BUTTON ? std::min(height, MOST) : height;
}

std::optional<double> LabelRoom::heightOfCurve(double from, double to, const std::string& label, double height,
                                               bool equal) {
  constexpr double HIGHER = 48;  // lifts the label by its height
  height = besideButtons((from + to) / 2, height);
  while (!take((from + to) / 2, label, height)) {
    if (equal) return std::nullopt;
    height += HIGHER;
  }
  return height;
}

}  // namespace om
