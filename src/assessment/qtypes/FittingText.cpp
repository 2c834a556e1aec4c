/*
 * Shrinks the letters by a tenth at a time until every text, built as an `ItemText` and measured,
 * fits.
 */
#include "assessment/qtypes/FittingText.hpp"

#include <algorithm>

namespace om::assessment {

namespace {

constexpr double SMALLEST = 12;
constexpr double STEP = 0.9;

}  // namespace

double fittingSize(const std::vector<std::string>& texts, ItemTextStyle style, double height) {
  const auto fits = [&](const std::string& text) {
    const auto shown = make<ItemText>(text, style);
    return shown->width() <= style.width && shown->height() <= height;
  };
  while (style.size * STEP >= SMALLEST && !std::all_of(texts.begin(), texts.end(), fits)) style.size *= STEP;
  // May still be too large: from 20 it goes no lower than 13.122, since the next step falls below
  // 12.
  return style.size;
}

}  // namespace om::assessment
