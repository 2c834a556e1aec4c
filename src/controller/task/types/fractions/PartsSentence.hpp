#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/fractions/Parts.hpp"

namespace om::fractions {

// The types of tasks, as the server numbers them. Of decimals and fractions alike, but for the last ones.
namespace type {
enum : int { CUT = 1, BUILD, NAME, FIND_SIGN, ADD, COMPLETE_SUM, COMPARE, SUBTRACT, COMPLETE_DIFFERENCE, OTHERS };
}

// One element of a sentence: a sign, a whole number, or an amount that takes three tokens: "3", "f", "4" is three
// quarters, "3", "d", "10" is 0.3.
struct Term {
  enum class Kind : char { Sign, Whole, Fraction, Decimal };

  Kind kind = Kind::Sign;
  int position = 0;                            // in the task's sentence; of an amount that of its numerator
  std::vector<std::string> values = {};        // accepted ones; of an amount its numerators
  std::vector<std::string> denominators = {};  // of an amount: each belongs to the numerator at its place

  [[nodiscard]] bool isAmount() const { return kind == Kind::Fraction || kind == Kind::Decimal; }
  [[nodiscard]] bool is(const std::string& sign) const { return kind == Kind::Sign && values.front() == sign; }
  [[nodiscard]] bool isImproper() const;
  [[nodiscard]] std::vector<Parts> answers() const;      // a whole number is made of uncut bars: 2 is {2, 1}
  [[nodiscard]] std::vector<std::string> texts() const;  // the accepted ones as they are written: "3/4", "0.3"
  // Whether a row's positions name it.
  [[nodiscard]] bool isNamed(const std::vector<int>& positions) const;
};

using Terms = std::vector<Term>;

// What makes no sense in it is left out.
[[nodiscard]] Terms readTerms(const Sentence& sentence);

// Whether bars can show it: nothing of the sentence has been left out, each sign stands between numbers, and the
// amounts are whole parts, not too many of them. What is no amount may be a decimal where no bar stands for it.
[[nodiscard]] bool fitsBars(const Terms& terms, const Sentence& sentence, bool wholesHaveBars);

// Whether the term is the fraction of a mixed number, whose whole part stands before it: "2", "1", "f", "4".
[[nodiscard]] bool followsWhole(const Terms& terms, std::size_t term);
[[nodiscard]] bool hasMixedNumber(const Terms& terms);
[[nodiscard]] bool hasImproper(const Terms& terms);

// The first term with this sign; the number of terms when there is none.
[[nodiscard]] std::size_t find(const Terms& terms, const std::string& sign);
// The first comparison sign, which parts the two sides; the number of terms when there is none.
[[nodiscard]] std::size_t middle(const Terms& terms);

// Its form: "F+F=WF" for 3/4 + 2/4 = 1 1/4; decimals are a D.
[[nodiscard]] std::string formOf(const Terms& terms);

}  // namespace om::fractions
