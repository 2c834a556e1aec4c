#pragma once

// Small reckonings, and the one source of chance.
namespace om::MathUtil {

[[nodiscard]] double degreeToRad(double degrees);
[[nodiscard]] int getSquareSideLength(int totalUnits);  // of the smallest square grid with so many boxes
[[nodiscard]] int getClosestPowerOfTwo(double number);  // at or above it
[[nodiscard]] int randomIntBetween(int min, int max);   // both ends come half as often as what lies between
[[nodiscard]] double random();                          // from 0 up to, but not 1
void seedRandom(unsigned seed);                         // from here on always the same

}  // namespace om::MathUtil
