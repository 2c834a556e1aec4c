#include "controller/task/types/numberLines/LabelRoom.hpp"

#include <algorithm>
#include <cmath>

#include "platform/display/Stage.hpp"
#include "utils/Amount.hpp"

namespace om {

namespace {
constexpr double TILE = 32;
constexpr double GAP = 8;
constexpr double LOW = 150;      // of usual jumps
constexpr double BUTTON = 115;   // with half a label
constexpr double MOST = 208;     // above the curves of lower jumps, and right below a button
constexpr double HIGHEST = 300;  // below the bar at the top

// How much higher a curve must be for its label to hang above another one: at three quarters of the curve's height.
double liftOver(const std::string& label) { return Amount::isFraction(label) ? 100 : 48; }

// Of a high curve over others: the label of a fraction, two tiles high, must not reach their arrowheads.
double heightOver(double height, const std::string& label) {
  constexpr double OVER_ARROWHEADS = 296;
  return Amount::isFraction(label) ? std::max(height, OVER_ARROWHEADS) : height;
}
}  // namespace

double LabelRoom::widthOf(const std::string& label) {
  constexpr double WIDE_TILE = 50;
  constexpr double WHOLES = 28;  // smaller tiles before a fraction, which is smaller too
  const auto amount = Amount::read(label);
  if (!amount || amount->form == Amount::Form::Number) return label.size() > 2 ? WIDE_TILE : TILE;
  const double fraction = std::max(amount->numerator, amount->denominator) >= 100 ? WIDE_TILE : TILE;
  return amount->form == Amount::Form::Mixed ? WHOLES + fraction : fraction;
}

bool LabelRoom::take(double middle, const std::string& label, double height) {
  const double width = widthOf(label);
  const double higher = liftOver(label);
  const auto meets = [&](const Label& other) {
    return std::abs(other.height - height) < higher && std::abs(other.middle - middle) < (other.width + width) / 2;
  };
  if (std::any_of(_taken.begin(), _taken.end(), meets)) return false;
  _taken.push_back({middle, width, height});
  return true;
}

double LabelRoom::clearOfButtons(double middle, double height) {
  return height > MOST ? std::clamp(middle, BUTTON, Stage::WIDTH - BUTTON) : middle;
}

std::optional<LabelRoom::Place> LabelRoom::placeOfCurve(double from, double to, const std::string& label, double height,
                                                        bool equal) {
  const double middle = (from + to) / 2;
  // Over short jumps there are no arrowheads, so that the label can hang below the button.
  if (clearOfButtons(middle, height) != middle && std::abs(to - from) <= SHORT && !Amount::isFraction(label))
    height = MOST;
  while (true) {
    const double place = clearOfButtons(middle, height);
    if (take(place, label, height)) return Place{height, 0};
    if (equal && place == middle) return std::nullopt;
    if (place != middle || height + liftOver(label) > HIGHEST) {  // there is no room above it, but to the side
      const double step = (widthOf(label) + GAP) * (middle < Stage::WIDTH / 2 ? 1 : -1);
      double aside = step;
      while (!take(place + aside, label, height)) aside += step;
      return Place{height, aside};
    }
    height += liftOver(label);
  }
}

std::vector<std::optional<LabelRoom::Place>> LabelRoom::placesOf(const std::vector<Curve>& curves) {
  std::vector<std::optional<Place>> places(curves.size());
  for (const bool high : {false, true}) {
    for (std::size_t i = 0; i < curves.size(); ++i) {
      const auto& [from, to, label, height, equal] = curves[i];
      if (label.empty() || (height > LOW) != high) continue;
      places[i] = placeOfCurve(from, to, label, high ? heightOver(height, label) : height, equal);
    }
  }
  return places;
}

}  // namespace om
