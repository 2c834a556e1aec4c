/*
 * Shows a decimal on a single bar and supplies the shared bar logic with its view and its rule for
 * painting.
 */
#include "controller/task/types/fractions/DecimalsBarController.hpp"

namespace om {

using fractions::DecimalsBarView;

DecimalsBarController::DecimalsBarController(const PartsBarOptions& options)
    : PartsBar(options, {.size = 24, .below = 4}) {
  // Started here and not in the base, whose constructor would not reach the overrides below.
  start();
}

Ref<fractions::BarView> DecimalsBarController::makeBar() const {
  return make<DecimalsBarView>(_options.width, _options.height);
}

bool DecimalsBarController::paintable() const {
  return _options.numeratorActive && (denominator() > 1 || !_options.denominatorActive);
}

double DecimalsBarController::showIncorrectCheckingNumbers(int count) { return turnNumbersRed(0, count); }

double DecimalsBarController::showComparisonNumbers() {
  // The cast holds because makeBar makes no other view.
  return std::static_pointer_cast<DecimalsBarView>(bars().front())->showComparisonNumbers();
}

}  // namespace om
