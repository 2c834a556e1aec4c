/*
 * Bends a time between 0 and 1 into the course a tween takes from 0 to 1. Each curve is written
 * once, as its slow beginning, and the Out and InOut forms are made from it by mirroring. The two
 * ends are returned as exactly 0 and 1, whatever the curve.
 */
#include "platform/time/Ease.hpp"

#include <cmath>
#include <numbers>

namespace om {

namespace {

double power(double time, int exponent) { return std::pow(time, exponent); }
// The power alone gives 1/1024 at time 0, so the curve is put to 0 there.
double exponential(double time) { return time <= 0 ? 0 : std::pow(2, 10 * (time - 1)); }
double sine(double time) { return 1 - std::cos(time * std::numbers::pi / 2); }

template <class In>
double out(In in, double time) {
  return 1 - in(1 - time);
}
template <class In>
double inOut(In in, double time) {
  // The second half is the first one turned round, and both meet at 0.5. With quad, 0.25 gives
  // 0.125 and 0.75 gives 0.875.
  return time < 0.5 ? in(2 * time) / 2 : 1 - in(2 - 2 * time) / 2;
}

}  // namespace

double eased(Ease ease, double time) {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  const auto quad = [](double t) { return power(t, 2); };
  const auto quint = [](double t) { return power(t, 5); };
  switch (ease) {
    case Ease::Linear:
      return time;
    case Ease::QuadIn:
      return quad(time);
    case Ease::QuadOut:
      return out(quad, time);
    case Ease::QuadInOut:
      return inOut(quad, time);
    case Ease::QuintIn:
      return quint(time);
    case Ease::QuintOut:
      return out(quint, time);
    case Ease::QuintInOut:
      return inOut(quint, time);
    case Ease::ExpoIn:
      return exponential(time);
    case Ease::ExpoOut:
      return out(exponential, time);
    case Ease::ExpoInOut:
      return inOut(exponential, time);
    case Ease::SineIn:
      return sine(time);
    case Ease::SineOut:
      return out(sine, time);
    case Ease::SineInOut:
      return inOut(sine, time);
  }
  return time;
}

}  // namespace om
