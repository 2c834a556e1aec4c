/*
 * Describes an item by the chance of each scored category at a given ability. The constructor
 * reads location, recode text and steps; the highest digit of the recode text fixes how many
 * categories there are, and the steps are summed into one threshold for each. On the way in,
 * addobs turns a score from 0 to 1 into a category; on the way out, item_score_var sums over prob
 * to give the expected score and its variance, which CATfactor iterates on.
 */
#include "assessment/CAT/CATitem.hpp"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"

namespace om::assessment {

namespace {

constexpr double FARTHEST = 20;  // logits; real items lie within 6
constexpr double UNBALANCED = 0.02;

int digit(char letter) { return letter >= '0' && letter <= '9' ? letter - '0' : 0; }

// Which place of the recode text a score between 0 and 1 falls on.
int recodeIndex(double score, std::size_t length) {
  static constexpr std::array<double, 5> WIDTHS = {100, 50, 33, 25, 20};  // per cent of the full score
  if (length < 2 || length >= 2 + WIDTHS.size()) return 1;
  if (std::isnan(score)) return 0;
  // A text of four places has widths of 33 per cent: 0.66 gives place 2, which in "0112" is
  // category 1.
  return toInt(roundHalfUp(score / WIDTHS[length - 2] * 100));
}

}  // namespace

CATitem::CATitem(std::string itemId, std::string_view location, std::string_view recode, std::string_view steps)
    : id(std::move(itemId)), loc(isNumber(location) ? toNumber(location) : std::nan("")), _recode(recode) {
  if (_recode.empty()) {
    _recode = "01";
    steps = {};
  }
  readSteps(steps);
}

CATitem::CATitem(const Item& item)
    : CATitem(item.text("questionID"), item.text("loc"), item.text("recode"), item.text("steps")) {}

void CATitem::readSteps(std::string_view steps) {
  std::string list(steps);
  std::erase_if(list, [](char letter) { return letter == '[' || letter == ']'; });
  int highest = 0;
  for (const char letter : _recode) highest = std::max(highest, digit(letter));

  std::string_view rest = list;
  double sum = 0;
  for (int category = 0; category <= highest; ++category) {
    const auto comma = std::min(rest.find(','), rest.size());
    const double step = toNumber(rest.substr(0, comma));
    // The entry for category 0 is read but not added: "[0.0,-1.0,1.0]" is kept as 0, -1, 0.
    if (category > 0 && std::isfinite(step)) sum += step;
    _cumulative.push_back(sum);
    // Stops at the end of the list, so that categories beyond it read an empty text.
    rest.remove_prefix(std::min(comma + 1, rest.size()));
  }
  if (std::abs(sum) > UNBALANCED) diagnostic("The steps of item " + id + " add up to " + numberText(sum) + ".");
  _cumulative.back() = 0;
}

// NaN, from a location that is no number, fails this comparison too.
bool CATitem::isCalibrated() const { return std::abs(loc) <= FARTHEST; }

CATitem::Observed CATitem::addobs(std::string_view score) const {
  const int index = recodeIndex(toNumber(score), _recode.size());
  // A place outside the text earns category 0, while the highest category still counts in full.
  const bool isInside = index >= 0 && index < static_cast<int>(_recode.size());
  return {.category = isInside ? digit(_recode[static_cast<std::size_t>(index)]) : 0,
          .highest = static_cast<int>(_cumulative.size()) - 1};
}

double CATitem::prob(double ability, int category) const {
  const auto weight = [&](std::size_t k) {
    return std::exp(static_cast<double>(k) * (ability - loc) - _cumulative[k]);
  };
  // Dividing by the sum of the weights makes the chances add up to 1; two categories met at the
  // item's own location get 0.5 each.
  double all = 0;
  for (std::size_t k = 0; k < _cumulative.size(); ++k) all += weight(k);
  return weight(static_cast<std::size_t>(category)) / all;
}

CATitem::Expected CATitem::item_score_var(double ability) const {
  Expected expected;
  for (int k = 1; k < static_cast<int>(_cumulative.size()); ++k) {
    const double part = k * prob(ability, k);
    expected.score += part;
    expected.variance += k * part;
  }
  // The mean of the squares less the square of the mean: with two categories at 0.5 each, 0.5 -
  // 0.25 = 0.25.
  expected.variance -= expected.score * expected.score;
  return expected;
}

}  // namespace om::assessment
