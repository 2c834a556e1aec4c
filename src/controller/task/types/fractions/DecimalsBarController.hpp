#pragma once

#include "controller/task/types/fractions/PartsBar.hpp"
#include "view/task/types/fractions/DecimalsBarView.hpp"

namespace om {

// A decimal as painted parts of one bar, from 0 at its left end to 1 at its right. A bar that the pupil cuts is painted
// only when it is cut.
class DecimalsBarController final : public PartsBar {
 public:
  explicit DecimalsBarController(const PartsBarOptions& options);

  double showIncorrectCheckingNumbers(int count = fractions::BarView::ALL);  // red, on the first parts
  double showComparisonNumbers();  // 1 to 3 on three tenths; 10, 20, 30 on 37 hundredths

 protected:
  [[nodiscard]] std::vector<ShownBar> shownBars() const override { return {{parts()}}; }
  [[nodiscard]] Ref<fractions::BarView> makeBar() const override;
  [[nodiscard]] fractions::Parts parts() const override { return _parts.withinOneBar(); }
  void cut(int parts) override { _parts.denominator = parts; }
  [[nodiscard]] bool paintable() const override;
};

}  // namespace om
