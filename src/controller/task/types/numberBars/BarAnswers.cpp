/*
 * Finds the slot a drop falls into, works out what the slot then holds, and judges the held
 * values. The functions keep no state; several compare the number of place parts, which partsOf()
 * counts. A drop goes to slotFor(), then to afterDrop() with the longest() answer, and judge()
 * weighs all slots together. For further solutions, withoutSolution() and hasOther() compare with
 * the form that solutionOf() gives, sorted or not.
 */
#include "controller/task/types/numberBars/BarAnswers.hpp"

#include <algorithm>
#include <iterator>

#include "controller/task/types/FillRules.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::BarAnswers {

namespace {

std::size_t partsOf(const std::string& value) { return StringUtil::separate(value).size(); }

Solution inOrder(Solution values, Order order) {
  if (order == Order::Any) std::sort(values.begin(), values.end());
  return values;
}

}  // namespace

// Rects are flattened to strips of one height, so only widths count once the drop overlaps a slot
// at all. A slot it misses becomes an empty rect instead of being left out, which keeps the
// indices those of the slots.
std::optional<std::size_t> slotFor(const Rect& dropped, const std::vector<Rect>& slots) {
  const auto widthOf = [&](const Rect& each) {
    return each.width > 0 && dropped.overlaps(each) ? Rect{each.x, 0, each.width, 1} : Rect{};
  };
  std::vector<Rect> widths;
  widths.reserve(slots.size());
  for (const Rect& slot : slots) widths.push_back(widthOf(slot));
  return FillRules::blankUnder(widthOf(dropped), widths);
}

std::string longest(const Answers& answers) {
  const auto found = std::max_element(answers.begin(), answers.end(),
                                      [](const auto& a, const auto& b) { return partsOf(a) < partsOf(b); });
  return found == answers.end() ? "" : *found;
}

std::string afterDrop(const std::string& held, const std::string& dropped, const std::string& answer, bool bars) {
  if (!isNumber(held) || !isNumber(dropped)) return dropped;
  constexpr int TEN = 10;
  const bool together = bars ? partsOf(answer) > 1 && toInt(held) >= TEN : toInt(answer) >= TEN;
  // The held digits fill just the places that the dropped value leaves empty: 45 held and a 7
  // dropped become 47.
  return together ? FillRules::withDigitsOf(held, dropped) : dropped;
}

bool lacksLastDigit(const std::string& value, const std::string& answer) {
  const int number = toInt(value);
  const std::size_t needed = partsOf(answer);
  if (number < 10 || needed < 2 || partsOf(value) > 1) return false;
  const int last = toInt(answer) % 100;
  // For 345, a 40 passes as a value below 100, and a 300 because 45 >= 10; for 305, a 300 passes
  // because that answer has two parts.
  return last % 10 != 0 && (number < 100 || needed < 3 || last >= 10);
}

bool lacksBars(const std::string& value, const std::string& answer) {
  return toInt(value) >= 10 && partsOf(value) < partsOf(answer);
}

// Where 50 and 67 are right, a 40 is complete, but a number 7 is on its way to 67.
bool complete(const Slot& slot, bool bars) {
  if (slot.held.empty()) return false;
  const std::size_t parts = partsOf(slot.held);
  const bool canGrow = !bars && parts < partsOf(longest(slot.answers));
  return std::any_of(slot.answers.begin(), slot.answers.end(), [&](const auto& answer) {
    return partsOf(answer) == parts && (!canGrow || answer.size() <= slot.held.size());
  });
}

bool right(const Slot& slot) {
  return !slot.held.empty() && std::find(slot.answers.begin(), slot.answers.end(), slot.held) != slot.answers.end();
}

Verdict judge(const std::vector<Slot>& slots) {
  Verdict verdict;
  std::vector<std::size_t> otherAnswers;
  std::optional<std::vector<int>> common;
  for (std::size_t i = 0; i < slots.size(); ++i) {
    if (!right(slots[i])) {
      verdict.wrong.push_back(i);
      continue;
    }
    if (slots[i].answers.size() < 2) continue;
    const auto uses = GeneralUtil::getAllIndices(slots[i].answers, slots[i].held);
    std::vector<int> shared;
    if (common)
      std::set_intersection(common->begin(), common->end(), uses.begin(), uses.end(), std::back_inserter(shared));
    // With answers 3, 7 and 7, 3 and a 3 held in both slots, the first sets common to {0} and the
    // second uses {1}: the second is reported and {0} stays. So common is not empty once set, as
    // front() below needs.
    if (common && shared.empty()) {
      otherAnswers.push_back(i);
    } else {
      common = common ? shared : uses;
    }
  }
  verdict.wrong.insert(verdict.wrong.end(), otherAnswers.begin(), otherAnswers.end());
  if (common) verdict.alternative = static_cast<std::size_t>(common->front());
  return verdict;
}

Solution solutionOf(const std::vector<Slot>& slots, Order order) {
  Solution values;
  for (const Slot& slot : slots) values.push_back(slot.held);
  return inOrder(std::move(values), order);
}

std::vector<Answers> withoutSolution(std::vector<Answers> slots, const Solution& found, Order order) {
  std::size_t alternatives = 0;
  for (const Answers& answers : slots) alternatives = std::max(alternatives, answers.size());
  // Going down keeps the lower indices valid after an erase, and the count saves the last
  // alternative. With 3, 7, 4 and 7, 3, 6 and 3 + 7 found in any order, indices 1 and 0 go and 4 +
  // 6 stays.
  for (std::size_t which = alternatives; which-- > 0 && alternatives > 1;) {
    Solution solution;
    for (const Answers& answers : slots) {
      if (!answers.empty()) solution.push_back(answers[std::min(which, answers.size() - 1)]);
    }
    if (inOrder(std::move(solution), order) != found) continue;
    --alternatives;
    for (Answers& answers : slots) {
      if (answers.size() > 1 && which < answers.size())
        answers.erase(answers.begin() + static_cast<std::ptrdiff_t>(which));
    }
  }
  return slots;
}

bool hasOther(const std::vector<Slot>& slots, Order order) {
  const Solution found = solutionOf(slots, order);
  std::vector<Answers> open;
  open.reserve(slots.size());
  for (const Slot& slot : slots) open.push_back(slot.answers);
  Solution next;
  // The first open answers equal the held ones just when the alternative that had to stay is the
  // held solution itself.
  for (const Answers& answers : withoutSolution(std::move(open), found, order)) next.push_back(answers.front());
  return inOrder(std::move(next), order) != found;
}

}  // namespace om::BarAnswers
