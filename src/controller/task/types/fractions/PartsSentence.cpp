/*
 * Folds the flat token list of a task's sentence into terms and answers questions about them.
 * readTerms joins each run of number, mark, number into one amount and drops what it can't place;
 * fitsBars then notices the loss by counting how many tokens the terms took. Term::answers turns
 * the accepted texts into numbers as they come, so fitsBars tests their digits before it asks for
 * answers. The searches return the size of the list when nothing is found, so that result must be
 * compared before it is used as an index.
 */
#include "controller/task/types/fractions/PartsSentence.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om::fractions {

namespace {

constexpr int MOST_PARTS = 100;
constexpr int MOST_WHOLES = 20;

bool isMark(const Token& token) { return !token.isList() && Amount::isMark(token.first()); }

// A token without values is no number, although all_of alone would accept the empty list.
// Otherwise every accepted value has to be one.
bool isNumeric(const Token& token) {
  const auto& values = token.values();
  return !values.empty() &&
         std::all_of(values.begin(), values.end(), [](const auto& value) { return isNumber(value); });
}

template <class Test>
std::size_t firstTerm(const Terms& terms, const Test& test) {
  return static_cast<std::size_t>(std::find_if(terms.begin(), terms.end(), test) - terms.begin());
}

// An empty list passes, as the denominators of a whole number do in fitsBars, but an empty text
// doesn't. "0.5" and "-1" fail, since only digits are allowed.
bool areCounts(const std::vector<std::string>& texts) {
  return std::all_of(texts.begin(), texts.end(), [](const std::string& text) {
    return !text.empty() && text.find_first_not_of("0123456789") == std::string::npos;
  });
}

bool isShown(const Parts& parts) {
  // The denominator is tested first, so wholes() is not reached with zero parts.
  return parts.denominator > 0 && parts.denominator <= MOST_PARTS && parts.wholes() <= MOST_WHOLES;
}

}  // namespace

std::vector<Parts> Term::answers() const {
  std::vector<Parts> answers;
  if (kind == Kind::Sign) return answers;
  for (std::size_t i = 0; i < values.size(); ++i) {
    // Where numerators outnumber denominators, the last denominator serves for the rest: 1, 2, 3
    // over 4, 8 give 1/4, 2/8, 3/8. There has to be at least one, or size() - 1 would wrap round;
    // readTerms ensures it, as isNumeric refuses empty tokens.
    const int parts = isAmount() ? toInt(denominators[std::min(i, denominators.size() - 1)]) : 1;
    answers.push_back({toInt(values[i]), parts});
  }
  return answers;
}

std::vector<std::string> Term::texts() const {
  if (!isAmount()) return values;
  std::vector<std::string> texts;
  for (const Parts& answer : answers()) {
    const auto amount =
        Amount::join(numberText(answer.numerator), kind == Kind::Decimal ? "d" : "f", numberText(answer.denominator));
    texts.push_back(amount ? amount->text() : answer.text());
  }
  return texts;
}

bool Term::isImproper() const {
  if (!isAmount()) return false;
  // Only the first accepted answer decides: 5/4 is improper, 4/4 is not.
  const Parts first = answers().front();
  return first.numerator > first.denominator;
}

// An amount at position 4 takes the tokens 4 to 6. Its numerator at 4 and its denominator at 6
// name it, the mark at 5 does not.
bool Term::isNamed(const std::vector<int>& positions) const {
  return std::any_of(positions.begin(), positions.end(),
                     [this](int named) { return named == position || (isAmount() && named == position + 2); });
}

Terms readTerms(const Sentence& sentence) {
  Terms terms;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    const Token& token = sentence[i];
    const int position = static_cast<int>(i);
    // The length is tested first, so that both tokens after this one exist. With the loop's own
    // step, i += 2 passes the mark and the denominator: after "3", "f", "4" at 0 to 2 reading goes
    // on at 3.
    if (i + 2 < sentence.size() && isMark(sentence[i + 1]) && isNumeric(token) && isNumeric(sentence[i + 2])) {
      const auto kind = sentence[i + 1].first() == "f" ? Term::Kind::Fraction : Term::Kind::Decimal;
      terms.push_back({kind, position, token.values(), sentence[i + 2].values()});
      i += 2;
    } else if (isNumeric(token)) {
      terms.push_back({Term::Kind::Whole, position, token.values()});
    } else if (!token.values().empty() && StringUtil::isSign(token.first())) {
      terms.push_back({Term::Kind::Sign, position, token.values()});
    }
  }
  return terms;
}

bool fitsBars(const Terms& terms, const Sentence& sentence, bool wholesHaveBars) {
  std::size_t tokens = 0;
  bool afterNumber = false;
  for (const Term& term : terms) {
    // 1/2 + 1/4 = 3/4 adds up to 3 + 1 + 3 + 1 + 3 = 11 tokens. If readTerms dropped one, the sum
    // falls short of the sentence's size.
    tokens += term.isAmount() ? 3 : 1;
    const bool isSign = term.kind == Term::Kind::Sign;
    // Refuses a sign at the start, after another sign or at the end. Two numbers in a row are
    // allowed, as mixed numbers need them.
    if (isSign && (!afterNumber || &term == &terms.back())) return false;
    afterNumber = !isSign;
    if (term.kind == Term::Kind::Sign || (term.kind == Term::Kind::Whole && !wholesHaveBars)) continue;
    if (!areCounts(term.values) || !areCounts(term.denominators)) return false;
    const auto answers = term.answers();
    if (!std::all_of(answers.begin(), answers.end(), isShown)) return false;
  }
  return tokens == sentence.size();
}

// Only a fraction counts here, not a decimal after a whole number. The test for term > 0 comes
// first because the term before it is read.
bool followsWhole(const Terms& terms, std::size_t term) {
  return term > 0 && terms[term].kind == Term::Kind::Fraction && terms[term - 1].kind == Term::Kind::Whole;
}

bool hasMixedNumber(const Terms& terms) {
  for (std::size_t i = 0; i < terms.size(); ++i) {
    if (followsWhole(terms, i)) return true;
  }
  return false;
}

bool hasImproper(const Terms& terms) {
  return std::any_of(terms.begin(), terms.end(), [](const Term& term) { return term.isImproper(); });
}

std::size_t find(const Terms& terms, const std::string& sign) {
  return firstTerm(terms, [&](const Term& term) { return term.is(sign); });
}

std::size_t middle(const Terms& terms) {
  return firstTerm(terms, [](const Term& term) { return term.is("=") || term.is("<") || term.is(">"); });
}

std::string formOf(const Terms& terms) {
  std::string form;
  for (const Term& term : terms) {
    if (term.kind == Term::Kind::Sign) {
      form += term.values.front();
    } else {
      form += term.kind == Term::Kind::Whole ? 'W' : term.kind == Term::Kind::Fraction ? 'F' : 'D';
    }
  }
  return form;
}

}  // namespace om::fractions
