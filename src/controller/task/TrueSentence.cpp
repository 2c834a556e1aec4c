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

// One side of the sentence. Two numbers beside each other are a mixed one.
Amount valueOf(Place begin, Place end) {
  Amount sum;
  Amount product{1, 1};
  bool divides = false;
  for (auto at = begin; at != end; ++at) {
    if (StringUtil::isSign(*at)) {
      divides = *at == "÷";
      if (divides || *at == "x") continue;
      sum = sum + product;
      product = {*at == "-" ? -1 : 1, 1};
      continue;
    }
    Amount amount = Amount::read(*at).value_or(Amount());
    for (; at + 1 != end && !StringUtil::isSign(*(at + 1)); ++at) {
      amount = amount + Amount::read(*(at + 1)).value_or(Amount());
    }
    product = divides && amount.numerator != 0 ? product / amount : product * amount;
  }
  return sum + product;
}

bool isTrue(const Texts& solution) {
  auto begin = solution.begin();
  for (auto sign = std::find_if(begin, solution.end(), isComparison); sign != solution.end();) {
    const auto end = std::find_if(sign + 1, solution.end(), isComparison);
    const Amount left = valueOf(begin, sign);
    const Amount right = valueOf(sign + 1, end);
    if (!(*sign == "=" ? left.equals(right) : *sign == "<" ? left < right : right < left)) return false;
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
    for (const Token& token : tokens) solution.push_back(token.values()[std::min(which, token.values().size() - 1)]);
    if (!isTrue(solution)) return false;
  }
  return true;
}

}  // namespace om
