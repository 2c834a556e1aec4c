#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/SolvedAnswers.hpp"
#include "platform/drawing/Geometry.hpp"

// What becomes of the values that the pupil drops into the slots of a number-bar task, and whether they are right. All
// values are texts.
namespace om::BarAnswers {

// Where several slots accept several answers, the first ones belong together, the second ones, and so on.
using Answers = std::vector<std::string>;

struct Slot {
  Answers answers;
  std::string held = {};  // empty: nothing lies in it
};

// --- A drop. ---

// The slot of which it covers most of the width; of several covered alike the nearest one.
[[nodiscard]] std::optional<std::size_t> slotFor(const Rect& dropped, const std::vector<Rect>& slots);
// The one of a slot's answers that takes the most drops: its values are put together for this one.
[[nodiscard]] std::string longest(const Answers& answers);
// What then lies in the slot. Numbers are put together in any order (5 and 40 are 45), bars from the left (40 and 5 are
// 45, 5 and 40 are 40); all else replaces what was there.
[[nodiscard]] std::string afterDrop(const std::string& held, const std::string& dropped, const std::string& answer,
                                    bool bars);
// Whether a further digit goes into the right half of a number: of 300 for 345 and 305, but not for 340.
[[nodiscard]] bool lacksLastDigit(const std::string& value, const std::string& answer);
// Whether further bars go to the right of these.
[[nodiscard]] bool lacksBars(const std::string& value, const std::string& answer);

// --- The answer. ---

// As many place parts as one of its answers has.
[[nodiscard]] bool complete(const Slot& slot, bool bars = false);
[[nodiscard]] bool right(const Slot& slot);  // one of its answers

struct Verdict {
  std::vector<std::size_t> wrong;  // slots; those whose value is right, but belongs to other answers, come last
  std::size_t alternative = 0;     // which of several answers the right ones use
  [[nodiscard]] bool correct() const { return wrong.empty(); }
};
[[nodiscard]] Verdict judge(const std::vector<Slot>& slots);

// --- Where several solutions are asked for. ---

using Solution = SolvedAnswers::Solution;
enum class Order : char { Any, Kept };  // 3 + 7 and 7 + 3 are the same, 3 groups of 4 and 4 groups of 3 are not
[[nodiscard]] Solution solutionOf(const std::vector<Slot>& slots, Order order);
// The answers that are still open. Where none would be left, they stay.
[[nodiscard]] std::vector<Answers> withoutSolution(std::vector<Answers> slots, const Solution& found, Order order);
// Whether the slots accept another one than they hold.
[[nodiscard]] bool hasOther(const std::vector<Slot>& slots, Order order);

}  // namespace om::BarAnswers
