/*
 * Decides whether a sentence of fractions can be shown with bars, and whether it is true.
 * fitsBars() looks at the form of the terms and the size of their amounts. isTrue() goes through
 * the answers by index, splits the sentence at its comparison signs and lets valueOf() work out
 * the sides as Amounts, which it then compares.
 */
#include "controller/task/types/fractions/SoundSentence.hpp"

#include <algorithm>

#include "utils/Amount.hpp"

namespace om::fractions {

namespace {

constexpr int MOST_PARTS = 100;
constexpr int MOST_WHOLES = 20;

// Digits alone pass, so "2.5", "-1" and an empty text fail; an empty list passes.
bool areCounts(const std::vector<std::string>& texts) {
  return std::all_of(texts.begin(), texts.end(), [](const std::string& text) {
    return !text.empty() && text.find_first_not_of("0123456789") == std::string::npos;
  });
}

bool isShown(const Parts& parts) {
  // The denominator is tested first, so wholes() is not asked about a zero one.
  return parts.denominator > 0 && parts.denominator <= MOST_PARTS && parts.wholes() <= MOST_WHOLES;
}

bool isComparison(const Term& term) { return term.is("=") || term.is("<") || term.is(">"); }

Amount amountOf(const Term& term, std::size_t answer) {
  // A term with fewer answers than the others goes on with its last one.
  const auto text = term.values[std::min(answer, term.values.size() - 1)];
  if (!term.isAmount()) return Amount::read(text).value_or(Amount());
  const auto answers = term.answers();
  const Parts parts = answers[std::min(answer, answers.size() - 1)];
  return {parts.numerator, parts.denominator};
}

// One side of the sentence.
Amount valueOf(const Terms& terms, std::size_t begin, std::size_t end, std::size_t answer) {
  Amount sum;
  Amount product{1, 1};
  bool divides = false;
  for (std::size_t i = begin; i < end; ++i) {
    const Term& term = terms[i];
    if (term.kind == Term::Kind::Sign) {
      divides = term.is("÷");
      if (divides || term.is("x")) continue;
      sum = sum + product;
      product = {term.is("-") ? -1 : 1, 1};
      continue;
    }
    Amount amount = amountOf(term, answer);
    // A mixed number is put together before it is multiplied, and its fraction is skipped: 2 x 1
    // 1/5 is 2 x 6/5.
    if (i + 1 < end && followsWhole(terms, i + 1)) amount = amount + amountOf(terms[++i], answer);
    product = divides && amount.numerator != 0 ? product / amount : product * amount;
  }
  return sum + product;
}

bool isTrue(const Terms& terms, std::size_t answer) {
  const auto next = [&](std::size_t from) {
    while (from < terms.size() && !isComparison(terms[from])) ++from;
    return from;
  };
  std::size_t begin = 0;
  for (std::size_t sign = next(0); sign < terms.size();) {
    const std::size_t end = next(sign + 1);
    const Amount left = valueOf(terms, begin, sign, answer);
    const Amount right = valueOf(terms, sign + 1, end, answer);
    const bool holds = terms[sign].is("=") ? left.equals(right) : terms[sign].is("<") ? left < right : right < left;
    if (!holds) return false;
    // The right side becomes the next left one, so 1/2 = 2/4 < 3/4 is tested as two neighbouring
    // pairs.
    begin = sign + 1;
    sign = end;
  }
  return true;
}

}  // namespace

bool fitsBars(const Terms& terms, const Sentence& sentence, bool wholesHaveBars) {
  std::size_t tokens = 0;
  bool afterNumber = false;
  for (const Term& term : terms) {
    tokens += term.isAmount() ? 3 : 1;
    const bool isSign = term.kind == Term::Kind::Sign;
    // Turns down a sign at the start, at the end or after another sign.
    if (isSign && (!afterNumber || &term == &terms.back())) return false;
    afterNumber = !isSign;
    if (term.kind == Term::Kind::Sign || (term.kind == Term::Kind::Whole && !wholesHaveBars)) continue;
    if (!areCounts(term.values) || !areCounts(term.denominators)) return false;
    const auto answers = term.answers();
    if (!std::all_of(answers.begin(), answers.end(), isShown)) return false;
  }
  // 3 x 2/5 = 6/5 makes 1 + 1 + 3 + 1 + 3 = 9 tokens; another count means that the terms don't
  // cover the sentence.
  return tokens == sentence.size();
}

bool isTrue(const Terms& terms) {
  std::size_t answers = 0;
  for (const Term& term : terms) answers = std::max(answers, term.values.size());
  for (std::size_t answer = 0; answer < answers; ++answer) {
    if (!isTrue(terms, answer)) return false;
  }
  return true;
}

}  // namespace om::fractions
