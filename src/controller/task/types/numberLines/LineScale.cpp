/*
 * Turns the two end values and the tick count of a task into a scale, and writes the values on it
 * as labels. read() checks the task and picks style and decimal places, the constructor derives
 * the step, and the later answers follow from start, step and style. Values stay an Amount until a
 * text or an x is needed, so whether a value has a tick is decided by its denominator and not by
 * rounding.
 */
#include "controller/task/types/numberLines/LineScale.hpp"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "controller/task/TaskDefinition.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

constexpr int MOST_STEPS = 1000;
constexpr int MOST_DECIMALS = 3;  // no task has more
constexpr double LEFT = (Stage::WIDTH - LineScale::WIDTH) / 2;

// One mixed number such as 1 1/4 in the first subtask is enough to make the whole line mixed. Only
// the first value of each token is looked at.
LineScale::Style styleOf(const TaskDefinition& task) {
  const std::string representation = asText(member(task.data, "representation"));
  if (representation == "numberLineDecimals") return LineScale::Style::Decimals;
  if (representation != "numberLineFractions") return LineScale::Style::Numbers;
  const Sentence& sentence = task.subtasks.front();
  const bool mixed = std::any_of(sentence.begin(), sentence.end(), [](const Token& token) {
    const auto amount = Amount::read(token.first());
    return amount && amount->form == Amount::Form::Mixed;
  });
  return mixed ? LineScale::Style::Mixed : LineScale::Style::Fractions;
}

// A jump to the end is labelled as the sentence has it, and so is the tick beneath.
bool writesAsFraction(const Sentence& sentence, const Amount& value) {
  return std::any_of(sentence.begin(), sentence.end(), [&](const Token& token) {
    const auto amount = Amount::read(token.first());
    return amount && amount->form == Amount::Form::Fraction && amount->equals(value);
  });
}

// Looks for the first power of ten that the denominator divides: 4 fails at 1 and 10 and fits 100,
// so 2 places. For 3 none fits, and the limit ends the loop at 3 places.
int decimalsOf(const Amount& amount) {
  int places = 0;
  for (int parts = 1; parts % amount.denominator != 0 && places < MOST_DECIMALS; parts *= 10) ++places;
  return places;
}

}  // namespace

// Ticks have one gap fewer than their number: 0 to 1 with 5 ticks gives a step of 1/4. _places
// reads _step, so _step must stay declared before it in the class.
LineScale::LineScale(const Amount& start, const Amount& end, int steps, Style style, int places)
    : _start(start),
      _end(end),
      _step((end - start) / Amount{steps - 1}),
      _steps(steps),
      _style(style),
      _places(std::max(places, decimalsOf(_step))) {}

std::optional<LineScale> LineScale::read(const TaskDefinition& task) {
  const auto ends = innerJson(task.data, "endPoints");
  const int steps = asInt(member(task.data, "steps"));
  if (!ends || !ends->is_array() || ends->size() != 2 || steps < 2 || steps > MOST_STEPS) return std::nullopt;
  const auto start = Amount::read(asText(ends->at(0)));
  auto end = Amount::read(asText(ends->at(1)));
  if (!start || !end || *end < *start) return std::nullopt;
  // Equal ends would give a step of zero, by which tickOf() and xOf() divide. The end is moved so
  // that the step is 1: from 5 with 11 ticks the line ends at 15.
  if (start->equals(*end)) end = *start + Amount{steps - 1};
  int places = 0;
  for (const Token& token : task.subtasks.front()) {
    for (const auto& text : token.values()) {
      if (Amount::read(text)) places = std::max(places, StringUtil::decimalPlaces(text));
    }
  }
  LineScale scale(*start, *end, steps, styleOf(task), std::min(places, MOST_DECIMALS));
  scale._endsWhole = task.taskTypes.front() == "1" || !writesAsFraction(task.subtasks.front(), *end);
  return scale;
}

bool LineScale::isWholeEnd(int tick) const { return tick == 0 || (tick == lastTick() && _endsWhole); }

std::string LineScale::fraction(const Amount& value) const {
  // The denominator shared by start and step fits every tick: with a start of 1/2 and a step of
  // 1/4 it is 4, and 1/2 becomes 2/4.
  const int parts = std::lcm(_step.denominator, _start.denominator);
  return Amount{value.numerator * (parts / value.denominator), parts, Amount::Form::Fraction}.text();
}

std::string LineScale::labelAt(int tick) const {
  const Amount value = valueAt(tick);
  const bool whole = value.isWhole() && (_style == Style::Mixed || isWholeEnd(tick));
  if (_style == Style::Numbers) return numberText(GeneralUtil::setPrecision(value.value(), MOST_DECIMALS));
  if (_style == Style::Decimals) {
    // Zero is left out here, so it goes on and gets its places as 0.0.
    if (value.isWhole() && value.numerator > 0) return numberText(value.numerator);
    const int parts = static_cast<int>(std::pow(10, _places));
    return Amount{toInt(roundHalfUp(value.value() * parts)), parts}.text();
  }
  if (whole) return numberText(value.wholes());
  const std::string text = fraction(value);
  return _style == Style::Mixed && value.wholes() > 0 ? Amount::read(text)->mixed().text() : text;
}

std::string LineScale::lengthOf(int ticks) const {
  const Amount length = _step * Amount{ticks};
  const bool mixed = _style == Style::Mixed && !(length < Amount{1});
  const bool whole = length.isWhole() && (mixed || isWholeEnd(ticks));
  if (whole || _style == Style::Numbers || _style == Style::Decimals)
    return numberText(GeneralUtil::setPrecision(length.value(), MOST_DECIMALS));
  return mixed ? Amount::read(fraction(length))->mixed().text() : fraction(length);
}

std::optional<int> LineScale::tickOf(const Amount& value) const {
  const Amount place = (value - _start) / _step;
  // A place that is no whole number lies between two ticks: with quarters from 0, 3/8 gives 3/2.
  if (place.denominator != 1 || place.numerator < 0 || place.numerator > lastTick()) return std::nullopt;
  return place.numerator;
}

bool LineScale::holds(const Amount& value) const { return !(value < _start) && !(_end < value); }

// The outer ticks keep one spacing from the tips: with 9 ticks it is 100, and they stand at 100
// and 900 of the line's 1000.
double LineScale::xAt(int tick) const { return LEFT + roundHalfUp((tick + 1) * spacing()); }

double LineScale::xOf(const Amount& value) const {
  // Place -1 comes out at the left tip and place _steps at the right one, one spacing beyond the
  // outer ticks.
  const double place = std::clamp(((value - _start) / _step).value(), -1.0, static_cast<double>(_steps));
  return LEFT + roundHalfUp((place + 1) * spacing());
}

std::vector<double> LineScale::xs() const {
  std::vector<double> places;
  places.reserve(static_cast<std::size_t>(_steps));
  for (int tick = 0; tick < _steps; ++tick) places.push_back(xAt(tick));
  return places;
}

}  // namespace om
