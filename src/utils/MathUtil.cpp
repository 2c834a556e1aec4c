/*
 * Geometry helpers and a random generator that is shared by the whole program, so seedRandom
 * steers all later draws, wherever they are made.
 */
#include "utils/MathUtil.hpp"

#include <bit>
#include <cmath>
#include <numbers>
#include <random>

#include "platform/Numbers.hpp"

namespace om::MathUtil {
namespace {

std::mt19937& generator() {
  static std::mt19937 instance(std::random_device{}());
  return instance;
}

}  // namespace

double degreeToRad(double degrees) { return degrees * std::numbers::pi / 180; }

int getSquareSideLength(int totalUnits) { return static_cast<int>(std::ceil(std::sqrt(totalUnits))); }

int getClosestPowerOfTwo(double number) {
  // Rounded up to a whole number first: 5.2 becomes 6, then 8.
  return static_cast<int>(std::bit_ceil(static_cast<unsigned>(std::ceil(number))));
}

int randomIntBetween(int min, int max) { return static_cast<int>(roundHalfUp(random() * (max - min) + min)); }

// The generator gives 32 bits, and the divisor is 2 to the 32nd, so the result stays below 1.
double random() { return static_cast<double>(generator()()) / 4294967296.0; }

void seedRandom(unsigned seed) { generator().seed(seed); }

}  // namespace om::MathUtil
