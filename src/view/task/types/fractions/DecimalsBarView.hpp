#pragma once

#include "view/task/types/fractions/BarView.hpp"

namespace om::fractions {

// One whole in tenths or hundredths. Hundredths have thin lines with a thick one at each tenth. Of them only every
// tenth is counted, and those of the last ten that is not full: 10, 20, 30, 31 to 37, 40 and so on.
class DecimalsBarView : public BarView {
 public:
  using BarView::BarView;

  double showComparisonNumbers(bool show = true);  // 1 to 3 on three tenths; 10, 20, 30 on 37 hundredths

 protected:
  void drawDividers(Sprite& into) const override;
  [[nodiscard]] bool countsPart(int part) const override;
  [[nodiscard]] bool numbersGlowingParts() const override { return false; }
  [[nodiscard]] ErrorTimes errorTimes() const override { return {0.5, 2}; }
};

}  // namespace om::fractions
