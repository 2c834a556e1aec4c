/*
 * Supplies what a bar in tenths or hundredths does otherwise than the general bar: the weight of
 * its dividing lines, the parts that count, and the numbers lit for a comparison.
 */
#include "view/task/types/fractions/DecimalsBarView.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"

namespace om::fractions {

namespace {
constexpr int HUNDREDTHS = 100;
constexpr int TEN = 10;
}  // namespace

void DecimalsBarView::drawDividers(Sprite& into) const {
  constexpr double RIM = 2;  // stays whole
  constexpr double THICK = 3;
  const double thin = std::min(1.0, edgeOf(1) / 5);  // also in a small square something is left of the parts
  for (int part = 1; part < denominator(); ++part) {
    const double width = denominator() == HUNDREDTHS && part % TEN != 0 ? thin : THICK;
    into.graphics().rect({edgeOf(part) - width / 2, RIM, width, barHeight() - 2 * RIM}, fill(tones::INK));
  }
}

bool DecimalsBarView::countsPart(int part) const {
  if (denominator() != HUNDREDTHS || (part + 1) % TEN == 0) return true;
  // With 37 of 100 painted, 37 / 10 * 10 is 30, so parts 30 to 36 count as well; with 30 painted
  // the range is empty.
  return part >= numerator() / TEN * TEN && part < numerator();
}

double DecimalsBarView::showComparisonNumbers(bool show) {
  const auto compared = [this](int part) {
    // In an uncut bar the remainder is 0 even for part 0, so `part > 0` is what leaves its single
    // part out.
    return denominator() == TEN || (part > 0 && (part + 1) * TEN % denominator() == 0);
  };
  int part = 0;
  for (const CheckingDot& dot : checkingDots()) {
    if (!show || (part < numerator() && compared(part))) {
      fade(*dot.filledCircle, show ? 1 : 0);
      fade(*dot.number, show ? 1 : 0);
    }
    ++part;
  }
  return FADE;
}

}  // namespace om::fractions
