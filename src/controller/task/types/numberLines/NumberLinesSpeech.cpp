#include <algorithm>

#include "controller/task/types/numberLines/NumberLinesController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "view/task/types/numberLines/DirectionView.hpp"

// The check, and what is said of marked and compared numbers.
namespace om {

void NumberLinesController::say(std::vector<Spoken>& words, const std::string& number, bool closing,
                                const std::vector<Ref<Sprite>>& glowing) {
  for (const auto& file : GeneralUtil::numberSounds(number, closing)) words.emplace_back(file, glowing);
}

std::vector<Ref<Sprite>> NumberLinesController::picturesOf(int position) const {
  const auto& items = _taskType == 1 ? _fillItems : sentenceItems();
  const auto index = static_cast<std::size_t>(position);
  if (index >= items.size()) return {};
  return {items[index]};
}

std::vector<std::string> NumberLinesController::currentDisplay() {
  if (!_drawn) return AbstractType::currentDisplay();
  std::vector<std::string> values;
  values.reserve(_taskArray.size());
  for (int i = 0; i < std::ssize(_taskArray); ++i) values.push_back(answerAt(i, drawnSolution().value_or(0)));
  return values;
}

// Labels are read up to the first wrong one; the rest is told of right answers only.
Sequence NumberLinesController::check() {
  if (_taskType == 2) {
    co_await showDirection();
    if (isCorrect()) {
      co_await speakDirection();
    }
  } else {
    if (_taskType == 3) {
      co_await std::max(animateHelpRow(), showWords());
    }
    if (_taskType == 1 || isCorrect()) {
      co_await narrateDisplay();
    }
  }
  completeCheck();
}

// --- A number that is so much higher or lower than the start: "12", "1 HIGHER", "13". ---

bool NumberLinesController::goesLower() const { return answerAt(1).find("LOWER") != std::string::npos; }

std::string NumberLinesController::directionSound() const {
  return std::string(toInt(answerAt(1)) == 1 ? "isOne" : "is") + (goesLower() ? "LowerThan" : "HigherThan");
}

std::vector<int> NumberLinesController::markedPositions() const {
  return _taskType == 2 ? std::vector{2 - startPosition()} : lineRow().fills;
}

JumpRules::Landings NumberLinesController::landings(int solution) const {
  JumpRules::Landings ticks;
  for (const int position : markedPositions()) {
    ticks.push_back(scale().tickOf(toNumber(answerAt(position, solution))).value_or(-1));
  }
  std::sort(ticks.begin(), ticks.end());
  return ticks;
}

void NumberLinesController::addStart() {
  constexpr double DIRECTION_Y = -60;
  const double start = toNumber(answerAt(startPosition()));
  line()->addPoint("GreenPoint", start);
  _direction = line()->add(make<DirectionView>(answerAt(1)));
  const double right = LineScale::WIDTH - _direction->width();
  _direction->setPosition(std::clamp(scale().xOf(start) - _direction->width() / 2, 0.0, right), DIRECTION_Y);
  _direction->setAlpha(0);
  letDraw(markRules(), scale().tickOf(start));
}

double NumberLinesController::showDirection() {
  if (_direction->alpha() > 0) return 0;
  tween(*_direction, 0.5).alpha(1);
  return 1;
}

double NumberLinesController::speakDirection() {
  const auto labelOf = [this](const std::string& number) {
    const auto tick = scale().tickOf(toNumber(number));
    return tick ? std::vector<Ref<Sprite>>{line()->labels()[static_cast<std::size_t>(*tick)]}
                : std::vector<Ref<Sprite>>();
  };
  const std::string marked = scale().labelAt(drawn()->landings().front());
  const std::string start = answerAt(startPosition());
  std::vector<Spoken> words;
  say(words, marked, false, labelOf(marked));
  words.emplace_back(directionSound(), std::vector<Ref<Sprite>>{_direction});
  say(words, start, true, labelOf(start));
  return speak(*this, words);
}

// --- Two numbers that are compared. ---

void NumberLinesController::addComparedNumbers() {
  for (const int position : {0, 2}) {
    _comparedNumbers.push_back(line()->addPoint("GrayPoint", valueAt(position).value_or(0)));
  }
}

void NumberLinesController::onValuesChanged() {
  for (std::size_t i = 0; i < _comparedNumbers.size(); ++i) {
    const auto value = valueAt(static_cast<int>(2 * i));
    const bool shown = value && scale().holds(*value);
    _comparedNumbers[i]->setVisible(shown);
    if (shown) _comparedNumbers[i]->setX(scale().xOf(*value));
  }
}

}  // namespace om
