#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/numberLines/LineScale.hpp"

// What the jumps over a number line tell of an addition, subtraction, multiplication or division, as plain data.
namespace om {

// The numbers of such a sentence in a fixed order, whichever side of "=" comes first: 3 + 4 = 7 and 7 = 3 + 4 are both
// 3, 4, 7. What is not known yet is empty.
using LineNumbers = std::vector<std::optional<Amount>>;

// Where each of them stands in the sentence. Empty when it is none.
[[nodiscard]] std::vector<int> numberPositions(const Sentence& sentence);

struct LineJump {
  enum class Point : char { None, Green, Orange };

  Amount from = {};
  Amount to = {};
  std::size_t number = 0;  // that its label shows
  std::string label = {};  // empty: only the curve shows
  double height = 150;
  double aside = 0;             // of its label, from the middle
  Point point = Point::Orange;  // on which it lands
  double seconds = 1;           // that it takes to be drawn
  // Of equal jumps: the number that says how many they are. Its points glow with it, and `spoken` is the jump that
  // glows with their length.
  std::optional<std::size_t> countedBy = std::nullopt;
  bool spoken = true;
};

// From 0 one after the other, and a high one over all of them.
[[nodiscard]] std::vector<LineJump> additionJumps(const LineNumbers& numbers);
// Up to the first number and back from there.
[[nodiscard]] std::vector<LineJump> subtractionJumps(const LineNumbers& numbers);
// The same with what is not known yet as jumps without their numbers: that is a help.
[[nodiscard]] std::vector<LineJump> openJumps(std::vector<LineJump> (&jumpsOf)(const LineNumbers&),
                                              const LineNumbers& numbers, LineNumbers answers);
// Equal ones from 0, and a high one over all of them.
[[nodiscard]] std::vector<LineJump> multiplicationJumps(const LineNumbers& numbers);
// A high one up to the whole, and equal ones back from there.
[[nodiscard]] std::vector<LineJump> divisionJumps(const LineNumbers& numbers);

// Equal jumps that are too short show fewer labels, others are drawn higher, so that no two labels meet. Jumps that
// begin off the line are left out.
[[nodiscard]] std::vector<LineJump> fitted(std::vector<LineJump> jumps, const LineScale& scale);

}  // namespace om
