/*
 * Reads written numbers into whole parts, writes them out again and reckons with them without
 * rounding as long as they stay in range. Reading passes through areDigits and withinRange, which
 * turn bad input into an empty result; sums, products and quotients pass through reduced, which
 * shortens them and keeps the sign above the line. What is reckoned has the form Number, whatever
 * the forms it came from.
 */
#include "utils/Amount.hpp"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numeric>

#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr int LONGEST = 9;  // digits that an int holds
constexpr long long MOST = 1'000'000'000;

// Signs, blanks and empty text are refused. The limit on the length keeps toInt within an int.
bool areDigits(std::string_view text) {
  return !text.empty() && text.size() <= LONGEST && text.find_first_not_of("0123456789") == std::string_view::npos;
}

// "0.35" becomes the digits "035" and two places, so 35/100. The limit of nine digits counts both
// sides of the point together. In "1.2.3" the second point stays among the digits and is refused.
std::optional<Amount> readDecimal(std::string_view text) {
  const auto point = text.find('.');
  std::string digits(text.substr(0, point));
  const std::string_view below = point == std::string_view::npos ? "" : text.substr(point + 1);
  digits += below;
  if (!areDigits(digits)) return std::nullopt;
  return Amount{toInt(digits), static_cast<int>(std::pow(10, below.size()))};
}

std::optional<Amount> withinRange(long long numerator, int denominator, Amount::Form form) {
  if (denominator == 0 || numerator > MOST) return std::nullopt;
  return Amount{static_cast<int>(numerator), denominator, form};
}

// What is beyond all that pupils meet stays there.
Amount reduced(long long numerator, long long denominator) {
  // Dividing by a negative number of parts moves the sign up: 3/-4 becomes -3/4. A numerator of 0
  // gives 0/1.
  const long long parts = std::gcd(numerator, denominator) * (denominator < 0 ? -1 : 1);
  numerator /= parts;
  denominator /= parts;
  while (std::abs(numerator) > MOST || denominator > MOST) {
    numerator /= 2;
    denominator = std::max(denominator / 2, 1LL);
  }
  return {static_cast<int>(numerator), static_cast<int>(denominator)};
}

}  // namespace

// "2 3/4" is cut at the blank and the line, and becomes 2 * 4 + 3 = 11 over 4. The product is
// taken as a long long, since two numbers of nine digits overflow an int.
std::optional<Amount> Amount::read(std::string_view text) {
  const auto line = text.find('/');
  if (line == std::string_view::npos) return readDecimal(text);
  const auto gap = text.find(' ');
  const bool mixed = gap != std::string_view::npos;
  const std::string_view whole = mixed ? text.substr(0, gap) : "0";
  const std::string_view above = text.substr(mixed ? gap + 1 : 0, line - (mixed ? gap + 1 : 0));
  const std::string_view below = text.substr(line + 1);
  if (!areDigits(whole) || !areDigits(above) || !areDigits(below)) return std::nullopt;
  return withinRange(static_cast<long long>(toInt(whole)) * toInt(below) + toInt(above), toInt(below),
                     mixed ? Form::Mixed : Form::Fraction);
}

std::optional<Amount> Amount::join(std::string_view above, std::string_view mark, std::string_view below) {
  if (!areDigits(above) || !areDigits(below)) return std::nullopt;
  const auto amount = withinRange(toInt(above), toInt(below), Form::Fraction);
  if (!amount || mark != "d") return amount;
  // The next power of ten at or above the denominator: 4 gives 10, so "3", "d", "4" is 7.5 tenths,
  // rounded to 0.8.
  const double parts = std::pow(10, std::ceil(std::log10(amount->denominator)));
  return withinRange(static_cast<long long>(roundHalfUp(amount->value() * parts)), static_cast<int>(parts),
                     Form::Number);
}

bool Amount::isFraction(std::string_view text) {
  const auto amount = read(text);
  return amount && amount->form != Form::Number;
}

std::string Amount::decimalOf(const std::string& text) {
  return isFraction(text) ? numberText(read(text)->value()) : text;
}

std::string Amount::text() const {
  if (form == Form::Fraction) return numberText(numerator) + "/" + numberText(denominator);
  if (form == Form::Mixed) return numberText(wholes()) + " " + numberText(rest()) + "/" + numberText(denominator);
  if (denominator == 1) return numberText(numerator);
  // Adding the denominator keeps the zeros after the point: 5/100 gives 105, without its first
  // digit "05". This needs a denominator that is a power of ten.
  const std::string digits = numberText(denominator + rest()).substr(1);
  return numberText(wholes()) + "." + digits;
}

// Multiplied crosswise, so nothing is rounded: 1/2 and 2/4 both give 4. The form does not count.
bool Amount::equals(const Amount& other) const {
  return denominator != 0 && other.denominator != 0 &&
         static_cast<long long>(numerator) * other.denominator == static_cast<long long>(other.numerator) * denominator;
}

Amount operator+(const Amount& a, const Amount& b) {
  return reduced(1LL * a.numerator * b.denominator + 1LL * b.numerator * a.denominator,
                 1LL * a.denominator * b.denominator);
}

Amount operator-(const Amount& a, const Amount& b) { return a + Amount{-b.numerator, b.denominator}; }

Amount operator*(const Amount& a, const Amount& b) {
  return reduced(1LL * a.numerator * b.numerator, 1LL * a.denominator * b.denominator);
}

// A negative divisor makes the denominator negative, which reduced puts right: 1/2 by -3/4 is
// 4/-6, then -2/3.
Amount operator/(const Amount& a, const Amount& b) {
  return reduced(1LL * a.numerator * b.denominator, 1LL * a.denominator * b.numerator);
}

// Holds only for denominators above 0, as read and reduced give them.
bool operator<(const Amount& a, const Amount& b) {
  return 1LL * a.numerator * b.denominator < 1LL * b.numerator * a.denominator;
}

}  // namespace om
