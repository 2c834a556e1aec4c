/*
 * Turns the written method into steps for dots: which of them change their column, which are
 * paired off and which are left over. columnMethod::workOut decides where to carry or lend, and
 * Piles repeats that with single units, so both must handle the columns in the same order. A sum
 * does all its carrying first and is compared with the answer afterwards, while a difference lends
 * and takes away column by column. The proof stops at the first column with dots left over, and
 * that step is then the last in the list.
 */
#include "controller/task/types/dotCards/ColumnProof.hpp"

#include <algorithm>
#include <array>

#include "controller/task/types/dotCards/ColumnMethod.hpp"
#include "platform/Numbers.hpp"

namespace om::columnProof {

namespace {

using DotProof::Unit;
using Units = std::vector<Unit>;

constexpr std::size_t TEN = 10;
constexpr std::size_t PLACES = 7;

Place next(Place place, int higher) { return static_cast<Place>(static_cast<int>(place) + higher); }

// The dots of some numbers, by columns from the lowest on. What stands above a column comes before its own.
class Piles {
 public:
  void add(std::size_t item, const std::string& value) {
    for (std::size_t column = 0; column < PLACES; ++column) {
      const Units units = DotProof::unitsOf(item, value, next(Place::Thousandths, static_cast<int>(column)));
      _piles.at(column).insert(_piles.at(column).end(), units.begin(), units.end());
    }
  }

  [[nodiscard]] Units& at(std::size_t column) { return _piles.at(column); }

  // What came from other columns goes first, then the last of the column's own.
  Unit take(std::size_t column) {
    // Units from other columns are put in at the front, so a look at the first one tells whether
    // there are any. The pile must not be empty.
    Units& units = at(column);
    const auto taken = units.front().item == ABOVE ? units.begin() : std::prev(units.end());
    Unit unit = *taken;
    units.erase(taken);
    return unit;
  }

  // Ten dots leave the pile for each one carried: of 13 ones, ten go, 3 stay, and {ABOVE, Tens, 0}
  // is put before the tens' own dots. workOut carries nothing out of the highest column, so column
  // + 1 exists.
  Passed carry(std::size_t column, Place place, int count) {
    Passed passed{.dots = {}, .card = next(place, 1), .column = next(place, 1), .count = count};
    for (std::size_t i = 0; i < TEN * static_cast<std::size_t>(count); ++i) passed.dots.push_back(take(column));
    Units carried;
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) carried.push_back({ABOVE, passed.card, i});
    at(column + 1).insert(at(column + 1).begin(), carried.begin(), carried.end());
    return passed;
  }

  // Lends the last unit, which is one of the column's own while it has any, just as workOut
  // prefers the written digit. Across a zero it is an inner dot of a card that came down before:
  // 100 - 1 lends the hundred first, then {ABOVE, Hundreds, 0, {9}}.
  Passed lend(std::size_t column, Place place) {
    const Unit lent = at(column).back();
    at(column).pop_back();
    Units opened;
    // _lent counts the loans a column has made, and so tells apart the cards of the same place
    // that stand above: the second loan from the tens opens dot 1, not dot 0.
    for (std::size_t i = 0; i < TEN; ++i) opened.push_back({ABOVE, place, _lent.at(column), {i}});
    ++_lent.at(column);
    at(column - 1).insert(at(column - 1).begin(), opened.begin(), opened.end());
    return {.dots = {lent}, .card = place, .column = next(place, -1)};
  }

 private:
  std::array<Units, PLACES> _piles;
  std::array<std::size_t, PLACES> _lent{};
};

// The numbers before the equals sign, with their positions in the sentence, and the answer.
struct Parts {
  explicit Parts(const std::vector<std::string>& sentence) {
    const auto equals = std::find(sentence.begin(), sentence.end(), "=");
    for (auto value = sentence.begin(); value != equals; ++value) {
      if (!isNumber(*value)) continue;
      numbers.push_back(*value);
      // Positions count the signs as well, so that a unit's item is an index into the sentence. In
      // "45", "+", "38" they are 0 and 2.
      positions.push_back(static_cast<std::size_t>(value - sentence.begin()));
    }
    if (equals != sentence.end() && equals + 1 != sentence.end()) {
      answer.add(static_cast<std::size_t>(equals + 1 - sentence.begin()), equals[1]);
    }
  }

  std::vector<std::string> numbers;
  std::vector<std::size_t> positions;
  Piles answer;
};

// false when dots are left over: the proof ends there.
bool goOn(std::vector<Step>& steps, Step step) {
  const bool paired = step.dots.alone.empty();
  // A column without any dots leaves no step behind, but the proof still goes on to the next.
  if (!step.passed.empty() || !step.dots.pairs.empty() || !paired) steps.push_back(std::move(step));
  return paired;
}

Step compare(Piles& worked, Piles& answer, std::size_t column) {
  return {.dots = DotProof::pairOff(worked.at(column), answer.at(column))};
}

}  // namespace

std::vector<Step> add(const std::vector<std::string>& sentence) {
  Parts parts(sentence);
  Piles sum;
  for (std::size_t i = 0; i < parts.numbers.size(); ++i) sum.add(parts.positions[i], parts.numbers[i]);
  std::vector<Step> steps;
  // Carrying from the lowest column on lets a ten that came up be counted into the ten of the next
  // column.
  const auto columns = columnMethod::workOut(parts.numbers, false);
  for (std::size_t i = 0; i < columns.size(); ++i) {
    if (columns[i].carried > 0) steps.push_back({.passed = {sum.carry(i, columns[i].place, columns[i].carried)}});
  }
  for (std::size_t i = 0; i < columns.size(); ++i) {
    if (!goOn(steps, compare(sum, parts.answer, i))) break;
  }
  return steps;
}

std::vector<Step> takeAway(const std::vector<std::string>& sentence, bool byColumns) {
  Parts parts(sentence);
  Piles there;
  Piles taken;
  for (std::size_t i = 0; i < parts.numbers.size(); ++i) {
    (i == 0 ? there : taken).add(parts.positions[i], parts.numbers[i]);
  }
  std::vector<Step> steps;
  const auto columns = columnMethod::workOut(parts.numbers, true);
  for (std::size_t i = 0; i < columns.size(); ++i) {
    Step step{.passed = {}, .dots = {.takesAway = true}};
    // The highest place lends first, so a column in between has its ten before it must lend from
    // it.
    for (const columnMethod::Loan& loan : columns[i].loans) {
      step.passed.push_back(
          there.lend(static_cast<std::size_t>(loan.from) - static_cast<std::size_t>(Place::Thousandths), loan.from));
    }
    Units& away = taken.at(i);
    // 52 - 17: the ones have ten from the loan and 2 of their own; 7 of the ten are paired off
    // with the 7, which leaves 3 and 2.
    for (; !away.empty() && !there.at(i).empty(); away.pop_back()) {
      step.dots.pairs.emplace_back(away.back(), there.take(i));
    }
    // What is still to be taken away when nothing is there any more ends the proof.
    step.dots.alone = away;
    if (!goOn(steps, std::move(step))) return steps;
    // The column can be compared already, because later loans come from higher places and leave it
    // as it is.
    if (byColumns && !goOn(steps, compare(there, parts.answer, i))) return steps;
  }
  for (std::size_t i = 0; i < columns.size() && !byColumns; ++i) {
    if (!goOn(steps, compare(there, parts.answer, i))) break;
  }
  return steps;
}

}  // namespace om::columnProof
