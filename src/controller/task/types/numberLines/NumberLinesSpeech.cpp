/*
 * Checks marked, labelled and compared numbers, speaks them, and puts the start and the compared
 * points on the line. check() branches on the task type and ends in completeCheck() for each of
 * them. For a marked number, addStart() has to come first: it makes the direction that is later
 * shown and spoken, and lets the pupil draw. landings() gives the ticks that count as right, and
 * onValuesChanged() moves the compared points along with the pupil's values.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/NumberSpeech.hpp"
#include "controller/task/types/numberLines/NumberLinesController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "view/task/types/numberLines/DirectionView.hpp"

// The check, and what is said of marked and compared numbers.
namespace om {

std::vector<Ref<Sprite>> NumberLinesController::picturesOf(int position) const {
  const auto& items = _taskType == lineType::LABELS ? _fillItems : sentenceItems();
  const auto index = static_cast<std::size_t>(position);
  // A negative position becomes a huge index in the cast, so this test catches it too.
  if (index >= items.size()) return {};
  return {items[index]};
}

std::vector<std::string> NumberLinesController::currentDisplay() {
  if (!_drawn) return AbstractType::currentDisplay();
  std::vector<std::string> values;
  values.reserve(_taskArray.size());
  // If the drawing matches no solution, the first one is shown.
  for (int i = 0; i < std::ssize(_taskArray); ++i) values.push_back(answerAt(i, drawnSolution().value_or(0)));
  return values;
}

// Labels are read up to the first wrong one; the rest is told of right answers only.
Sequence NumberLinesController::check() {
  if (_taskType == lineType::MARK) {
    co_await showDirection();
    if (isCorrect()) {
      co_await speakDirection();
    }
  } else {
    if (_taskType == lineType::COMPARISON) {
      // Both animations start together, and the wait lasts as long as the longer one.
      co_await std::max(animateHelpRow(), showWords());
    }
    // Labels in the style Numbers are narrated even when some are wrong; a comparison is narrated
    // only when it is right.
    if (_taskType == lineType::LABELS && scale().style() != LineScale::Style::Numbers) {
      co_await playLabels();
    } else if (_taskType == lineType::LABELS || isCorrect()) {
      co_await narrateDisplay();
    }
  }
  completeCheck();
}

// Fractions and decimals have a tone each, as far as they are right.
double NumberLinesController::playLabels() {
  const auto& labels = line()->named();
  // If the third label is the first wrong one, the distance is 2 and two tones sound; if none is
  // wrong, all labels get theirs.
  const auto wrong = std::find_if(labels.begin(), labels.end(), [](const auto& label) { return !isRight(*label); });
  return count(*this, static_cast<int>(wrong - labels.begin()), COUNT_TICKS, [this](int i, double seconds) {
    glowFor(*this, line()->named()[static_cast<std::size_t>(i)], seconds);
  });
}

// --- A number that is so much higher or lower than the start: "12", "1 HIGHER", "13". ---

std::string NumberLinesController::direction() const {
  std::string words = answerAt(1);
  // Without its quotes the text starts with the distance, which directionSound() reads up to the
  // first space.
  std::erase(words, '\'');
  return words;
}

bool NumberLinesController::goesLower() const { return direction().find("LOWER") != std::string::npos; }

std::string NumberLinesController::directionSound() const {
  // "1 HIGHER" gives isOneHigherThan, "3 LOWER" gives isLowerThan. A distance that can't be read
  // takes the form without "One".
  const auto distance = Amount::read(direction().substr(0, direction().find(' ')));
  return std::string(distance && distance->text() == "1" ? "isOne" : "is") + (goesLower() ? "LowerThan" : "HigherThan");
}

std::vector<int> NumberLinesController::markedPositions() const {
  // Start and marked number stand at 0 and 2, so the one is 2 minus the other.
  return _taskType == lineType::MARK ? std::vector{2 - startPosition()} : lineRow().fills;
}

JumpRules::Landings NumberLinesController::landings(int solution) const {
  JumpRules::Landings ticks;
  for (const int position : markedPositions()) {
    ticks.push_back(tickAt(position, solution).value_or(-1));
  }
  // Sorted, so that the order of the numbers in the task doesn't matter.
  std::sort(ticks.begin(), ticks.end());
  return ticks;
}

void NumberLinesController::addStart() {
  constexpr double DIRECTION_Y = -60;
  const Amount start = Amount::read(answerAt(startPosition())).value_or(Amount());
  line()->addPoint("GreenPoint", start);
  _direction = line()->add(make<DirectionView>(direction()));
  const double right = LineScale::WIDTH - _direction->width();
  // Centred over the start but kept within the line: a text 200 wide over x = 50 would begin at
  // -50 and is moved to 0. It must not be wider than the line, as clamp needs bounds in order.
  _direction->setPosition(std::clamp(scale().xOf(start) - _direction->width() / 2, 0.0, right), DIRECTION_Y);
  // Invisible for now; showDirection() reads this alpha to tell whether the text has been shown
  // yet.
  _direction->setAlpha(0);
  letDraw(markRules(), scale().tickOf(start));
}

double NumberLinesController::showDirection() {
  if (_direction->alpha() > 0) return 0;
  tween(*_direction, 0.5).alpha(1);
  // The fade takes half of this second, and the rest is left for reading.
  return 1;
}

double NumberLinesController::speakDirection() {
  const auto labelOf = [this](int tick) {
    return std::vector<Ref<Sprite>>{line()->labels().at(static_cast<std::size_t>(tick))};
  };
  // front() needs a mark, so this may only run after a right answer, as in check().
  const int marked = drawn()->landings().front();
  // A start between two ticks has no label, and is then spoken without a glow.
  const auto start = tickAt(startPosition());
  return speak(*this, {Spoken::number(scale().labelAt(marked), labelOf(marked), false, IN_PARTS),
                       {directionSound(), {_direction}},
                       Spoken::number(answerAt(startPosition()), start ? labelOf(*start) : std::vector<Ref<Sprite>>(),
                                      true, IN_PARTS)});
}

// --- Two numbers that are compared. ---

void NumberLinesController::addComparedNumbers() {
  for (const int position : {0, 2}) {
    _comparedNumbers.push_back(line()->addPoint("GrayPoint", valueAt(position).value_or(Amount())));
  }
}

void NumberLinesController::onValuesChanged() {
  // An equal number is right too, 2/4 for 1/2 or 0.5 for 0.50, and is then spoken.
  for (const auto& item : _fillItems) {
    const std::string written = item->isFill() ? item->written() : "";
    if (Amount::read(written)) AudioController::loadInBackground(NumberSpeech::toLoad(written, IN_PARTS));
  }
  for (std::size_t i = 0; i < _comparedNumbers.size(); ++i) {
    // The points were added for positions 0 and 2, so point 1 belongs to position 2. A value that
    // is absent or off the line hides its point.
    const auto value = valueAt(static_cast<int>(2 * i));
    const bool shown = value && scale().holds(*value);
    _comparedNumbers[i]->setVisible(shown);
    if (shown) _comparedNumbers[i]->setX(scale().xOf(*value));
  }
}

}  // namespace om
