#pragma once

#include "controller/task/types/fractions/PartsBar.hpp"
#include "view/task/types/fractions/DecimalsBarView.hpp"

namespace om {

// A decimal as painted parts of one bar, from 0 at its left end to 1 at its right.
class DecimalsBarController : public PartsBar {
 public:
  explicit DecimalsBarController(const PartsBarOptions& options);

  // What is drawn; checks count on it.
  [[nodiscard]] fractions::DecimalsBarView& view() const { return *_view; }
  void showNumeratorDot(int part);
  void removeNumeratorDot(int fromEnd, double seconds);

 private:
  Ref<fractions::DecimalsBarView> _view;
};

}  // namespace om
