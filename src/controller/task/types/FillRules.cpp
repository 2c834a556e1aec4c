/*
 * Decides what a blank holds after a drop, whether it is full and whether it is right, working on
 * the texts of numbers. Whole numbers are split into place parts and matched by the length of
 * those parts, while decimals are matched digit by digit around the point. combined() and
 * complete() serve blanks filled place by place, and combinedDigits() and completeDigits() serve
 * those with a fixed number of decimals. The functions keep no state, so the caller passes in the
 * held value and the answers each time.
 */
#include "controller/task/types/FillRules.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::FillRules {

namespace {

using Parts = std::vector<std::string>;

bool isDecimal(const std::string& value) { return value.find('.') != std::string::npos; }

int countOf(const Parts& parts) { return static_cast<int>(parts.size()); }

// Leaves out points and zeros: the parts 3, point, 0 and 5 count as 2.
int countNotZero(const Parts& parts) {
  return static_cast<int>(
      std::count_if(parts.begin(), parts.end(), [](const auto& part) { return part != "." && part != "0"; }));
}

// A lone 0 still counts as a digit.
int digitsHeld(const Parts& parts) { return parts.empty() ? 0 : std::max(1, countNotZero(parts)); }

// A whole number gets "0" as its decimals, so callers can treat both kinds alike: 12 gives 12 and
// 0, 3.45 gives 3 and 45.
std::pair<std::string, std::string> split(const std::string& value) {
  const auto point = value.find('.');
  if (point == std::string::npos) return {value, "0"};
  return {value.substr(0, point), value.substr(point + 1)};
}

// Writes the digits of `from` that are not 0 over those at the same places, counted from the left.
std::string withDigitsFrom(std::string digits, const std::string& from) {
  // Where `from` is longer than `digits`, its extra places must be 0, or this would write past the
  // end. withDigitsSet() lengthens the digits beforehand for that reason.
  for (std::size_t place = 0; place < from.size(); ++place) {
    if (from[place] != '0') digits[place] = from[place];
  }
  return digits;
}

// Puts the digits of the dropped value over those of the held one and leaves the other places
// alone. A dropped 0 has no digit to set and clears the value to 0 instead.
std::string withDigitsSet(const std::string& held, const std::string& dropped) {
  if (toNumber(dropped) == 0) return "0";
  auto [whole, decimals] = split(held);
  auto [newWhole, newDecimals] = split(dropped);
  const std::size_t length = std::max(whole.size(), newWhole.size());
  // Whole digits are lined up from the right, so zeros go in front: for 3 and then 10, the 3
  // becomes 03 and the result has 13 before the point.
  newWhole.insert(0, length - newWhole.size(), '0');
  if (newWhole.find_last_not_of('0') != std::string::npos) whole.insert(0, length - whole.size(), '0');
  // Decimals are lined up from the point, so zeros go behind. They are added only if a digit will
  // be written: 2.00 upon 3.4 gives 2.4, not 2.40.
  if (newDecimals.find_last_not_of('0') != std::string::npos && decimals.size() < newDecimals.size()) {
    decimals.resize(newDecimals.size(), '0');
  }
  return withDigitsFrom(whole, newWhole) + "." + withDigitsFrom(decimals, newDecimals);
}

// Parts of the same length stand at the same place: the new ones replace the old.
std::string sumOfPlaces(const std::string& held, const std::string& dropped) {
  const Parts added = isDecimal(dropped) ? Parts{dropped} : StringUtil::separate(dropped);
  // Starts with the whole dropped value and adds the held parts that it does not replace. For 340
  // and then 20, the 40 has the same length as 20 and drops out, so 20 + 300 gives 320.
  double sum = toInt(dropped);
  for (const auto& part : StringUtil::separate(held)) {
    const auto isReplaced = [&](const auto& each) { return each.size() == part.size(); };
    if (std::none_of(added.begin(), added.end(), isReplaced)) sum += toInt(part);
  }
  return numberText(sum);
}

// Zeros do not count, so 300 is a single digit and 305 is several.
bool hasSeveralDigits(const std::string& value) { return countNotZero(StringUtil::separate(value)) > 1; }

// As long as the answer, it needs nothing of what lies there: 405 stays 405 upon 20.
bool isReadyMade(const std::string& value, const std::string& answer) {
  const auto highestPlace = [](const auto& number) { return std::floor(std::log10(toNumber(number))); };
  // The test for several digits comes first and also keeps a dropped 0 away from the logarithm.
  return hasSeveralDigits(value) && highestPlace(value) >= highestPlace(answer) && complete(value, answer);
}

// 120 is a part of 123.
bool isPartOf(const std::string& value, const std::string& answer) {
  const Parts all = StringUtil::separate(answer);
  const Parts some = StringUtil::separate(value);
  return std::all_of(some.begin(), some.end(),
                     [&](const auto& part) { return std::find(all.begin(), all.end(), part) != all.end(); });
}

// 0.50 is 0.5, and 2.0 is 2.
std::string withoutLastZeros(const std::string& value) {
  if (!isDecimal(value)) return value;
  // The point itself is not a 0, so something is always found here. In 0.50 it is the 5, in 2.0
  // the point, which is then cut off too.
  const auto last = value.find_last_not_of('0');
  return value.substr(0, value[last] == '.' ? last : last + 1);
}

bool accepts(const Answers& answers, const std::string& value, int solutionNo) {
  if (answers.empty()) return false;
  if (solutionNo < 0) return std::find(answers.begin(), answers.end(), value) != answers.end();
  // A number beyond the last answer means the last one: with two answers, solution 5 is checked
  // against the second.
  return answers[std::min(static_cast<std::size_t>(solutionNo), answers.size() - 1)] == value;
}

// A value such as 0.5 is tried as written and then as .5, since an answer may leave out the
// leading 0.
bool acceptsWithOrWithoutZero(const Answers& answers, const std::string& value, int solutionNo) {
  return accepts(answers, value, solutionNo) ||
         (value.starts_with("0.") && accepts(answers, value.substr(1), solutionNo));
}

// From thousands to thousandths, whether the number has a digit there.
std::array<bool, 7> placesOf(const std::string& value) {
  // Sorted downwards, so the first place that a part reaches is its own: a part worth 0.05 passes
  // over 0.1 and stops at 0.01. A part of 0 reaches none and leaves its place unmarked.
  constexpr std::array<double, 7> PLACES = {1000, 100, 10, 1, 0.1, 0.01, 0.001};
  std::array<bool, 7> taken{};
  for (const auto& part : StringUtil::separateWithFullDecimalValues(value)) {
    const auto* const place =
        std::find_if(PLACES.begin(), PLACES.end(), [&](double worth) { return toNumber(part) >= worth; });
    if (place != PLACES.end()) taken[static_cast<std::size_t>(place - PLACES.begin())] = true;
  }
  return taken;
}

}  // namespace

int greatestDrop(int limit, const Answers& answers) {
  constexpr int FOUR_DIGITS = 1000;  // is the usual limit, but no answer may be the only one of its length
  int greatest = limit;
  for (const std::string& answer : answers) {
    // The number of digits, with 1 added so that 0 has a logarithm and a power of ten counts its
    // full length: 7 gives 1 digit and 10 gives 2.
    const double digits = std::ceil(std::log10(toInt(answer) + 1.0));
    // With a limit of 100, the answer 250 raises it to 999. With a limit of 1000, the answer 1000
    // is not above it, but still raises it to 9999.
    if (toInt(answer) > limit || toInt(answer) >= FOUR_DIGITS)
      greatest = std::max(greatest, toInt(std::pow(10, digits) - 1));
  }
  return greatest;
}

std::string answerMeant(const std::string& held, const std::string& dropped, const Answers& answers) {
  if (answers.empty()) return "";
  const std::string& first = answers.front();
  // Decimal answers always go by the first one. So does a drop that is already right when combined
  // that way.
  if (std::any_of(answers.begin(), answers.end(), isDecimal) || correct(combined(held, dropped, first), answers))
    return first;
  // Of several answers with equally many parts this is the first. Among 8 to 20 it is 11, the
  // first with two parts.
  const std::string& longest = *std::max_element(
      answers.begin(), answers.end(), [](const auto& a, const auto& b) { return partsNeeded(a) < partsNeeded(b); });
  const std::string grown = combined(held, dropped, longest);
  // The longer answer counts only if the combined value can still become one of the answers.
  // Otherwise the first one decides, and the drop is treated as for that.
  const bool leadsOn =
      std::any_of(answers.begin(), answers.end(), [&](const auto& answer) { return isPartOf(grown, answer); });
  return leadsOn ? longest : first;
}

int partsNeeded(const std::string& answer) {
  const Parts parts = StringUtil::separate(answer);
  return isDecimal(answer) ? digitsHeld(parts) : countOf(parts);
}

// A text that is no number cannot be combined, so the drop simply replaces what was held.
std::string combined(const std::string& held, const std::string& dropped, const std::string& answer) {
  if (!isNumber(held) || !isNumber(dropped) || isReadyMade(dropped, answer)) return dropped;
  if (isDecimal(answer)) return withDigitsSet(held, dropped);
  // Only a held value with too few parts is added to. For 34, a held 30 has one part of two and
  // takes a 4, but a held 34 is full and a dropped 5 replaces it.
  return countOf(StringUtil::separate(held)) < partsNeeded(answer) ? sumOfPlaces(held, dropped) : dropped;
}

// Says only whether enough is there, not whether it is right: 0.3 is complete for 0.5. For whole
// numbers the count of parts must match exactly, while cards may also hold more.
bool complete(const std::string& value, const std::string& answer, bool cards) {
  if (value.empty()) return false;
  if (isDecimal(answer)) return digitsHeld(StringUtil::separateWithZeroes(value)) >= partsNeeded(answer);
  const Parts parts = StringUtil::separate(value);
  if (!cards) return countOf(parts) == partsNeeded(answer);
  return (isDecimal(value) ? digitsHeld(parts) : countOf(parts)) >= partsNeeded(answer);
}

// Both numbers are brought to the same length with zeros in front, so the places line up. For 345
// and the value 20, the value becomes 020 and the result 325.
std::string withDigitsOf(const std::string& other, const std::string& value) {
  const std::size_t length = std::max(other.size(), value.size());
  const std::string filler = std::string(length - other.size(), '0') + other;
  std::string digits = std::string(length - value.size(), '0') + value;
  for (std::size_t i = 0; i < length; ++i) {
    if (digits[i] == '0') digits[i] = filler[i];
  }
  return numberText(toInt(digits));
}

std::string leadingDigit(const std::string& value) {
  constexpr double SMALLEST = 0.001;
  // Numbers below a thousandth, negative ones among them, come back unchanged, as do texts that
  // are no number. 0 is let through and ends as "0" below.
  if (!isNumber(value) || (toNumber(value) != 0 && toNumber(value) < SMALLEST)) return value;
  const auto first = value.find_first_not_of("0.");
  return first == std::string::npos ? "0" : value.substr(first, 1);
}

bool correct(const std::string& value, const Answers& answers, int solutionNo) {
  if (value.empty()) return false;
  if (acceptsWithOrWithoutZero(answers, value, solutionNo)) return true;
  // Keeps the order of the answers, so solutionNo means the same one in both attempts.
  Answers shortened;
  std::transform(answers.begin(), answers.end(), std::back_inserter(shortened), withoutLastZeros);
  return acceptsWithOrWithoutZero(shortened, withoutLastZeros(value), solutionNo);
}

int solutionOf(const std::string& value, const Answers& answers) {
  // An exact match goes first, because correct() is more lenient: for the answers 2.0 and 2, the
  // value 2 gives solution 1, though it would also pass for solution 0.
  const auto same = std::find(answers.begin(), answers.end(), value);
  if (same != answers.end()) return static_cast<int>(same - answers.begin());
  for (int solution = 0; solution < countOf(answers); ++solution) {
    if (correct(value, answers, solution)) return solution;
  }
  return -1;
}

// Only lengthens and never cuts: 3.456 with two decimals stays as it is. A whole number gets at
// least ".0", even with no decimals asked for.
std::string withDecimals(const std::string& value, int decimals) {
  std::string text = isDecimal(value) ? value : value + ".0";
  // A negative count is raised to 0 before the cast, which would otherwise make it a huge length.
  const auto length = text.find('.') + 1 + static_cast<std::size_t>(std::max(0, decimals));
  if (text.size() < length) text.resize(length, '0');
  return text;
}

std::string combinedDigits(const std::string& held, const std::string& dropped, const std::string& answer,
                           int decimals) {
  if (!isDecimal(answer)) return combined(held, dropped, answer);
  if (!isNumber(dropped)) return dropped;
  if (!isNumber(held) || hasSeveralDigits(dropped)) return withDecimals(combined(held, dropped, answer), decimals);
  constexpr int PLACES = 3;
  // Digits at the same place add up here, so 0.4 and then 0.3 are 0.7, where combined() would set
  // 0.3. Rounding to three places removes the small errors of binary fractions.
  return withDecimals(numberText(GeneralUtil::roundDecimal(toNumber(held) + toNumber(dropped), PLACES)), decimals);
}

// Unlike complete(), this compares the places of a decimal: 0.5 does not complete 0.05, since the
// hundredths are still empty. Further digits and zeros in the answer do not matter.
bool completeDigits(const std::string& value, const std::string& answer) {
  if (value.empty()) return false;
  if (!isDecimal(answer)) return StringUtil::separate(value).size() >= StringUtil::separate(answer).size();
  const auto needed = placesOf(answer);
  const auto held = placesOf(value);
  return std::equal(needed.begin(), needed.end(), held.begin(), [](bool need, bool has) { return has || !need; });
}

// Compares the place parts of the value with the number of parts in the answer. Answers with other
// than two or three parts give an empty result, as does a value that fits none of the cases.
MissingDigits missingDigits(const std::string& value, const std::string& answer) {
  constexpr MissingDigits ONES{1, 1};
  constexpr MissingDigits TENS{2, 1};
  constexpr MissingDigits BOTH{2, 2};
  const Parts parts = StringUtil::separate(value);
  const int needed = countOf(StringUtil::separate(answer));
  const auto hasMultiple = [&](std::size_t part, int of) {
    return part < parts.size() && toInt(parts[part]) % of == 0;
  };

  if (parts.size() == 1 && hasMultiple(0, 100)) {
    // A held 300 lacks only the tens for 340 and only the ones for 304. For 345 it lacks both.
    if (needed == 2) return toInt(answer) % 10 == 0 ? TENS : ONES;
    if (needed == 3) return BOTH;
  }
  if (parts.size() == 1 && (needed == 2 || needed == 3) && hasMultiple(0, 10)) return ONES;
  // With two of three parts there, the second one tells the gap: 340 still needs the ones, 305 the
  // tens.
  if (parts.size() == 2 && needed == 3 && hasMultiple(0, 100)) return hasMultiple(1, 10) ? ONES : TENS;
  return {};
}

std::optional<std::size_t> blankUnder(const Rect& dropped, const std::vector<Rect>& blanks) {
  using Distances = std::pair<double, double>;  // to its edge, nothing inside, and to its middle
  const Point at = dropped.centre();
  // The pair is compared by its first number, and by its second only if those are equal. Inside a
  // blank the first is 0, so between overlapping blanks the middle decides.
  const auto distances = [&](const Rect& blank) {
    const double beside = std::max({blank.left() - at.x, 0.0, at.x - blank.right()});
    const double beyond = std::max({blank.top() - at.y, 0.0, at.y - blank.bottom()});
    const Point way = blank.centre() - at;
    return Distances(std::hypot(beside, beyond), std::hypot(way.x, way.y));
  };
  std::optional<std::size_t> best;
  for (std::size_t i = 0; i < blanks.size(); ++i) {
    // The dropped value need only touch a blank with its area; its middle may lie outside. If it
    // touches none, the result is empty.
    if (!dropped.overlaps(blanks[i])) continue;
    if (!best || distances(blanks[i]) < distances(blanks[*best])) best = i;
  }
  return best;
}

}  // namespace om::FillRules
