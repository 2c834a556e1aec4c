#pragma once

#include "view/task/types/fractions/BarView.hpp"

namespace om::fractions {

// One whole in tenths or hundredths. Hundredths have thin lines with a thick one at each tenth, and their circles stand
// in two rows. Of them only every tenth is counted, and those of the last ten that is not full.
class DecimalsBarView : public BarView {
 public:
  using BarView::BarView;

  double showComparisonNumbers(bool show = true);  // 1 to 3 on three tenths; 10, 20, 30 on 37 hundredths

 protected:
  void drawDividers(Sprite& into) const override;
  [[nodiscard]] double circleShift(int part) const override;
  [[nodiscard]] bool countsPart(int part) const override;
  [[nodiscard]] double errorSeconds() const override;
};

}  // namespace om::fractions
