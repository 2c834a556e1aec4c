/*
 * Computes both sides of each comparison in a sentence and tests them, once for each solution.
 * Each side is read by two functions that call each other: readSum() handles the signs and their
 * precedence, readAmount() the numbers and brackets. They share one moving place, so each goes on
 * where the other stopped.
 */
#include "controller/task/TrueSentence.hpp"

#include <algorithm>
#include <string>
#include <vector>

#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

using Texts = std::vector<std::string>;
using Place = Texts::const_iterator;

bool isComparison(const std::string& text) { return text == "=" || text == "<" || text == ">"; }

Amount readSum(Place& at, Place end);

// A number, or what stands in brackets. Two beside each other are a mixed number.
Amount readAmount(Place& at, Place end) {
  Amount amount;
  while (at != end && *at != ")" && !StringUtil::isSign(*at)) {
    if (*at == "(") {
      amount = amount + readSum(++at, end);
      // A bracket left open stops at the end, and the step below would pass it.
      if (at == end) break;
    } else {
      amount = amount + Amount::read(*at).value_or(Amount());
    }
    ++at;
  }
  return amount;
}

// Up to the end, or to the bracket that closes.
Amount readSum(Place& at, Place end) {
  Amount sum;
  Amount product{1, 1};
  bool divides = false;
  // In 2 + 3 x 4 the plus moves 2 into the sum, 3 and 4 multiply to 12, and the return adds both
  // to 14.
  while (at != end && *at != ")") {
    if (StringUtil::isSign(*at)) {
      const std::string& sign = *at++;
      divides = sign == "÷";
      if (divides || sign == "x") continue;
      sum = sum + product;
      product = {sign == "-" ? -1 : 1, 1};
      continue;
    }
    const Amount amount = readAmount(at, end);
    // A zero divisor is multiplied instead, so Amount never has to divide by zero.
    product = divides && amount.numerator != 0 ? product / amount : product * amount;
  }
  return sum + product;
}

Amount valueOf(Place begin, Place end) { return readSum(begin, end); }

bool isTrue(const Texts& solution) {
  auto begin = solution.begin();
  for (auto sign = std::find_if(begin, solution.end(), isComparison); sign != solution.end();) {
    const auto end = std::find_if(sign + 1, solution.end(), isComparison);
    const Amount left = valueOf(begin, sign);
    const Amount right = valueOf(sign + 1, end);
    if (!(*sign == "=" ? left.equals(right) : *sign == "<" ? left < right : right < left)) return false;
    // The right side becomes the next left one: 3 < 4 = 4 is tested as 3 < 4 and 4 = 4.
    begin = sign + 1;
    sign = end;
  }
  return true;
}

}  // namespace

bool isTrue(const Sentence& sentence) {
  Sentence exact = sentence;
  std::replace(exact.begin(), exact.end(), Token("d"), Token("f"));  // a decimal of thirds would be rounded
  const Sentence tokens = joinAmounts(exact).tokens;
  std::size_t solutions = 0;
  for (const Token& token : tokens) solutions = std::max(solutions, token.values().size());
  for (std::size_t which = 0; which < solutions; ++which) {
    Texts solution;
    // A token with fewer values repeats its last one in the remaining solutions.
    for (const Token& token : tokens) solution.push_back(token.values()[std::min(which, token.values().size() - 1)]);
    if (!isTrue(solution)) return false;
  }
  return true;
}

}  // namespace om
