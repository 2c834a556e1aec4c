/*
 * Keeps a running estimate of ability in logits. Each observation adds its item to the list and
 * its points to the totals, then works the estimate out afresh from the raw sum: a start value in
 * one step, and Newton's method from there once there are more than three items. List and totals
 * must grow together, since the formulas use both. The stop rule reads the last estimate and the
 * length of the list.
 */
#include "assessment/CAT/CATfactor.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Platform.hpp"

namespace om::assessment {

namespace {

constexpr double PRECISE = 0.4;  // a standard error below it ends the test
constexpr double TOLERANCE = 0.01;
constexpr double LONGEST_MOVE = 1.5;
constexpr int MOST_ITERATIONS = 15;
constexpr std::size_t FEW_ITEMS = 3;  // for which the start value must do
constexpr double FROM_EXTREMES = 0.3;

}  // namespace

CATfactor::RawScore CATfactor::addObservation(const CATitem& item, std::string_view score) {
  if (!item.isCalibrated()) {
    diagnostic("Item " + item.id + " has no sensible location; the estimate leaves it out.");
    return _raw;
  }
  const auto observed = item.addobs(score);
  _active.push_back(item);
  _raw.sum += observed.category;
  _raw.highest += observed.highest;
  _locationSum += item.loc;
  const Estimate estimate = rawtorasch(_raw.sum);
  const bool isSound = std::isfinite(estimate.location) && std::isfinite(estimate.error);
  // A result that is not finite keeps the last location, but puts the error back to -1, not known.
  _rasch = isSound ? estimate : Estimate{.location = _rasch.location};
  return _raw;
}

CATfactor::Estimate CATfactor::rawtorasch(double raw) const {
  // All right or all wrong would lie at infinity.
  if (raw < FROM_EXTREMES) {
    // No points out of 4 count as 0.3, which makes the logarithm below ln(0.3 / 3.7), about -2.5.
    raw = FROM_EXTREMES;
  } else if (raw > _raw.highest - FROM_EXTREMES) {
    raw = _raw.highest - FROM_EXTREMES;
  }
  const double start = std::log(raw / (_raw.highest - raw)) + _locationSum / static_cast<double>(_active.size());
  if (_active.size() <= FEW_ITEMS) return {.location = start};
  return refined(start, raw);
}

// Newton's method on: the score expected at an ability is the one that was reached.
CATfactor::Estimate CATfactor::refined(double start, double raw) const {
  double proposal = start;
  // Two tolerances off, so that the loop runs at least once and information gets a value.
  double at = start + 2 * TOLERANCE;
  double information = 0;
  for (int i = 0; i < MOST_ITERATIONS && std::abs(at - proposal) > TOLERANCE; ++i) {
    const double move = proposal - at;
    at = std::abs(move) < LONGEST_MOVE ? proposal : at + std::copysign(LONGEST_MOVE, move);
    double expected = 0;
    information = 0;
    for (const auto& item : _active) {
      const auto [score, variance] = item.item_score_var(at);
      expected += score;
      information += variance;
    }
    // The summed variance is the slope of the expected score, hence the divisor.
    proposal = at - (expected - raw) / information;
  }
  return {.location = proposal, .error = 1 / std::sqrt(information)};
}

bool CATfactor::CATisdone() const {
  // An unknown error of -1 counts as 1 here, so it can't end the test.
  return numIterations() >= _maxTestingIterations || std::abs(_rasch.error) < PRECISE;
}

}  // namespace om::assessment
