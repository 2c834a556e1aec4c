/*
 * Turns the numbers of a sentence into a list of jumps with their ends, labels, heights and times,
 * and then makes that list fit a given line. numberPositions finds the numbers in a fixed order,
 * and the builders for the four operations rely on that order, since they tell the numbers apart
 * by index alone. Each jump carries the index of the number on its label, which openJumps uses to
 * blank the unknown ones. fitted comes last, because it needs the finished labels and heights to
 * find room for them.
 */
#include "controller/task/types/numberLines/LineJumps.hpp"

#include <algorithm>
#include <tuple>

#include "controller/task/types/numberLines/LabelRoom.hpp"

namespace om {

namespace {

constexpr double ALL_SECONDS = 3;  // for the jumps together
constexpr double TOTAL_SECONDS = 1;
// This and the next height lie above the 150 of usual jumps, so LabelRoom places these labels in
// its second pass, around those already there.
constexpr double HIGH = 270;
constexpr double HIGH_OVER_EQUAL = 250;

// So many that each lands somewhere else; of length 0 one tells as much as many.
std::vector<LineJump> equalJumps(Amount from, const Amount& step, const Amount& count, const std::string& label,
                                 std::size_t length, std::size_t counter) {
  // A count below 0 gives no jumps, and 1000 is the most. They share the time evenly: four jumps
  // take 0.75 seconds each.
  const auto jumps = static_cast<std::size_t>(std::clamp(count.wholes(), 0, step.numerator == 0 ? 1 : 1000));
  std::vector<LineJump> all;
  for (std::size_t i = 0; i < jumps; ++i) {
    all.push_back({.from = from,
                   .to = from + step,
                   .number = length,
                   .label = label,
                   .seconds = ALL_SECONDS / static_cast<double>(jumps),
                   .countedBy = counter,
                   .spoken = false});
    from = from + step;
  }
  return all;
}

}  // namespace

std::vector<int> numberPositions(const Sentence& sentence) {
  const auto equals = std::find(sentence.begin(), sentence.end(), Token("="));
  if (equals == sentence.end()) return {};
  std::vector<int> before;
  std::vector<int> after;
  for (auto token = sentence.begin(); token != sentence.end(); ++token) {
    if (!token->isSign()) (token < equals ? before : after).push_back(static_cast<int>(token - sentence.begin()));
  }
  // In 7 = 3 + 4 the numbers stand at 0, 2 and 4; the side with more of them goes first, which
  // gives 2, 4, 0. Two on both sides, or one on both, are refused below.
  if (before.size() < after.size()) std::swap(before, after);
  if (before.size() < 2 || after.size() != 1) return {};
  before.push_back(after.front());
  return before;
}

std::vector<LineJump> additionJumps(const LineNumbers& numbers) {
  const std::size_t addends = numbers.size() - 1;
  std::vector<LineJump> jumps;
  Amount from;
  // An unknown addend ends the chain, as the next jump would have no start: 3, unknown, 7 gives
  // the jump to 3 and the high curve to 7.
  for (std::size_t i = 0; i < addends && numbers[i]; ++i) {
    jumps.push_back({.from = from,
                     .to = from + *numbers[i],
                     .number = i,
                     .label = numbers[i]->text(),
                     .point = i == 0 ? LineJump::Point::Green : LineJump::Point::Orange,
                     .seconds = ALL_SECONDS / static_cast<double>(addends)});
    from = from + *numbers[i];
  }
  if (const auto& sum = numbers.back()) {
    jumps.push_back({.to = *sum,
                     .number = addends,
                     .label = sum->text(),
                     .height = HIGH,
                     .point = LineJump::Point::None,
                     .seconds = TOTAL_SECONDS});
  }
  return jumps;
}

std::vector<LineJump> subtractionJumps(const LineNumbers& numbers) {
  std::vector<LineJump> jumps;
  Amount from;
  for (std::size_t i = 0; i + 1 < numbers.size() && numbers[i]; ++i) {
    // For 9 - 4 = 5 this goes up to 9 and back to 5; the difference itself gets no jump.
    const Amount to = i == 0 ? *numbers[i] : from - *numbers[i];
    jumps.push_back({.from = from,
                     .to = to,
                     .number = i,
                     .label = numbers[i]->text(),
                     .height = i == 0 ? HIGH : LineJump().height,
                     .point = i == 0 ? LineJump::Point::Green : LineJump::Point::Orange,
                     .seconds = ALL_SECONDS / static_cast<double>(numbers.size() - 1)});
    from = to;
  }
  return jumps;
}

std::vector<LineJump> openJumps(std::vector<LineJump> (&jumpsOf)(const LineNumbers&), const LineNumbers& numbers,
                                LineNumbers answers) {
  // Known numbers replace the answers, which must be at least as many. With 3, unknown, 7 and 4 as
  // the answer, the jump from 3 to 7 is built and then loses its label below.
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    if (numbers[i]) answers[i] = numbers[i];
  }
  auto jumps = jumpsOf(answers);
  for (auto& jump : jumps) {
    if (!numbers[jump.number]) jump.label.clear();
  }
  return jumps;
}

std::vector<LineJump> multiplicationJumps(const LineNumbers& numbers) {
  std::vector<LineJump> jumps;
  // The first number is the count and the second the length: 3, 4, 12 gives jumps to 4, 8 and 12,
  // labelled 4. If either is unknown, at most the curve of the product remains.
  if (numbers[0] && numbers[1]) jumps = equalJumps({}, *numbers[1], *numbers[0], numbers[1]->text(), 1, 0);
  for (auto& jump : jumps) jump.point = &jump == &jumps.back() ? LineJump::Point::Orange : LineJump::Point::Green;
  if (!jumps.empty()) jumps.front().spoken = true;
  if (const auto& product = numbers[2]) {
    jumps.push_back({.to = *product,
                     .number = 2,
                     .label = product->text(),
                     .height = HIGH_OVER_EQUAL,
                     .point = LineJump::Point::None,
                     .seconds = TOTAL_SECONDS});
  }
  return jumps;
}

std::vector<LineJump> divisionJumps(const LineNumbers& numbers) {
  const auto& [whole, count, size] = std::tie(numbers[0], numbers[1], numbers[2]);
  if (!whole) return {};
  std::vector<LineJump> jumps;
  // For 12, 3, 4 the step is 0 - 4, so the jumps go from 12 to 8, 4 and 0.
  if (count && size) jumps = equalJumps(*whole, Amount() - *size, *count, size->text(), 2, 1);
  if (!jumps.empty()) jumps.back().spoken = true;
  // Read before the insertion puts another jump in front, so that the curve to the whole takes as
  // long as one equal jump.
  const double seconds = jumps.empty() ? TOTAL_SECONDS : jumps.front().seconds;
  jumps.insert(jumps.begin(), {.to = *whole,
                               .label = whole->text(),
                               .height = HIGH_OVER_EQUAL,
                               .point = LineJump::Point::Green,
                               .seconds = seconds});
  return jumps;
}

std::vector<LineJump> fitted(std::vector<LineJump> jumps, const LineScale& scale) {
  // Must come before the curves are made, because jumps, curves and places are matched by index.
  std::erase_if(jumps, [&](const LineJump& jump) { return !scale.holds(jump.from); });
  std::vector<LabelRoom::Curve> curves;
  curves.reserve(jumps.size());
  for (const auto& jump : jumps)
    curves.push_back({scale.xOf(jump.from), scale.xOf(jump.to), jump.label, jump.height, jump.countedBy.has_value()});
  const auto places = LabelRoom().placesOf(curves);
  for (std::size_t i = 0; i < jumps.size(); ++i) {
    // There is no place for a label that was already empty, or for an equal jump whose label finds
    // no room; such a jump keeps its height.
    if (places[i]) {
      jumps[i].height = places[i]->height;
      jumps[i].aside = places[i]->aside;
    } else {
      jumps[i].label.clear();
    }
  }
  return jumps;
}

}  // namespace om
