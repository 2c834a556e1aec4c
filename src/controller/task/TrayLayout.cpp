/*
 * Derives the measures of a tray from its kind and values, and names the place of a number. The
 * constructor starts from plain measures, overrides them for the special kinds, and works out the
 * shifts of bars last. Both shift helpers read the first and last value, so they must not run on
 * an empty tray.
 */
#include "controller/task/TrayLayout.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

constexpr double SCALED_BACK = 0.96;

// Bars stand on their feet: low ones would sit too high, tall ones too low.
double liftFor(const std::string& sliderType, const std::vector<std::string>& values) {
  if (sliderType == "barsnumbers") return toInt(values.front()) < 3 ? -14 : 0;
  if (sliderType != "bars") return 0;
  const bool low = std::any_of(values.begin(), values.end(), [](const auto& value) { return toInt(value) < 3; });
  // One value under 3 makes the tray low, then the last value decides: 1 to 9 gives 16, 1 to 50
  // gives 2.
  return !low ? 0 : toInt(values.back()) < 30 ? 16 : 2;
}

double rowShiftFor(const std::string& sliderType, const std::vector<std::string>& values) {
  const bool withNumbers = sliderType == "barsnumbers";
  if (!withNumbers && sliderType != "bars") return 0;
  double shift = withNumbers ? 6 : 0;
  if (toInt(values.front()) == 0) shift += 2;
  const double last = toInt(values.back());
  // The shift grows with the tens of the last value, 5 of them for 50, and stops growing at 100.
  if (last >= 10) shift += Constants::TENS_Y_ADJUST * std::min(last / 10, 10.0) / 2 - 16;
  return shift;
}

}  // namespace

TrayLayout::TrayLayout(const std::string& sliderType, const std::vector<std::string>& values)
    : picture("NumbersSlider"), spacing(15), swipeOverlap(85), itemTypes{sliderType} {
  if (sliderType == "numbers") {
    spacing = 18;
    swipeOverlap = 82;
  } else if (sliderType == "cardsnumbers") {
    picture = "CardsNumbersSlider";
    itemTypes = {"cards", "numbers"};
  } else if (sliderType == "bars" || sliderType == "barsnumbers") {
    spacing = 52;
    swipeOverlap = 84;
    const bool withNumbers = sliderType == "barsnumbers";
    if (withNumbers) itemTypes = {"bars", "numbers"};
    // An empty list counts as all signs here, so bars without values keep the plain back too.
    if (withNumbers || !std::all_of(values.begin(), values.end(), StringUtil::isSign)) {
      picture = withNumbers ? "BarsNumbersSlider" : "BarsSlider";
      pictureScaleY = SCALED_BACK;
    }
  }
  if (values.empty()) return;
  lift = liftFor(sliderType, values);
  rowShift = rowShiftFor(sliderType, values);
}

std::string placeLabel(const std::string& value) {
  const double number = toNumber(value);
  const std::pair<double, const char*> places[] = {{1000, "1000s"}, {100, "100s"},  {10, "10s"},     {1, "1s"},
                                                   {0.1, ".1s"},    {0.01, ".01s"}, {0.001, ".001s"}};
  // From large to small, so that the first match is the highest place: 0.05 fails at 0.1 and stops
  // at 0.01.
  for (const auto& [least, label] : places) {
    if (number >= least) return label;
  }
  return "";
}

}  // namespace om
