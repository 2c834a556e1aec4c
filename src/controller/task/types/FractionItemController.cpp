#include "controller/task/types/FractionItemController.hpp"

#include <algorithm>

#include "controller/task/types/FillRules.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr double BAR_GAP = 4;

int heldValue(const TypeItemController& part) { return part.fill() ? toInt(part.fill()->value()) : 0; }

int firstOf(const std::vector<std::string>& answers) { return answers.empty() ? 0 : toInt(answers.front()); }

}  // namespace

FractionItemController::FractionItemController(std::string type, FractionValues values, FractionOptions options)
    : TypeItemController(std::move(type),
                         {.isFill = options.isFill, .word = options.word, .animateFill = options.animateFill}),
      _fractionValues(std::move(values)),
      _fraction(std::move(options)),
      _numeratorItem(add(makePart(_fractionValues.numerator, _fraction.numeratorIsFill))),
      _vinculum(add(make<Picture>("assets.types.fractions.Vinculum"))),
      _denominatorItem(add(makePart(_fractionValues.denominator, _fraction.denominatorIsFill))) {
  _denominatorItem->showTick(false);
  layOut();
  if (_fraction.addComma) addCommaBehind(_width, _height);
}

Ref<TypeItemController> FractionItemController::makePart(const std::vector<std::string>& answers, bool isFill) const {
  return make<TypeItemController>(
      _type, answers,
      ItemOptions{.isFill = _fraction.isFill && isFill, .word = _fraction.word, .animateFill = _fraction.animateFill});
}

// The parts lie where their tiles are, which may have been made smaller.
void FractionItemController::layOut() {
  const auto numerator = _numeratorItem->card();
  const auto denominator = _denominatorItem->card();
  _width = numerator->width();
  _vinculum->setWidth(_width);
  _numeratorItem->setPosition(0, 0);
  _vinculum->setPosition(0, numerator->height() + BAR_GAP);
  _denominatorItem->setPosition((_width - denominator->width()) / 2,
                                _vinculum->y() + _vinculum->height() + BAR_GAP - _denominatorItem->getFillY());
  _height = _denominatorItem->y() + denominator->height();
}

std::vector<FractionItemController::Part> FractionItemController::parts() const {
  return {{"numerator", _numeratorItem}, {"denominator", _denominatorItem}};
}

std::vector<std::string> FractionItemController::values() const {
  const double denominator = firstOf(_fractionValues.denominator);
  return {numberText(denominator == 0 ? 0 : firstOf(_fractionValues.numerator) / denominator)};
}

FractionItemController::Part FractionItemController::partUnder(const SliderItemController& dropped) const {
  const auto halves = parts();
  std::vector<Ref<TypeItemController>> items;
  for (const Part& part : halves) items.push_back(part.item);
  const auto hit = mostCovered(items, dropped);
  return hit ? *std::find_if(halves.begin(), halves.end(), [&](const Part& part) { return part.item == hit; }) : Part();
}

bool FractionItemController::hitTest(const SliderItemController& dropped) {
  const Part part = partUnder(dropped);
  if (part.item) _fillType = part.name;
  return part.item != nullptr;
}

void FractionItemController::setFill(const Ref<SliderItemController>& value) {
  if (!value) return;
  const Part part = partUnder(*value);
  if (!part.item) return;
  _fillType = part.name;
  part.item->setFill(value);
}

void FractionItemController::fillFraction(const Ref<SliderItemController>& value, const std::string& which) {
  const auto all = parts();
  const auto named = std::find_if(all.begin(), all.end(), [&](const Part& part) { return part.name == which; });
  const auto& item = (named == all.end() ? all.back() : *named).item;
  item->emptyFill();
  item->setFill(value);
}

std::string FractionItemController::getRemovedFillType(const SliderItemController& value) const {
  for (const auto& part : parts()) {
    if (part.item->fill().get() == &value) return part.name;
  }
  return "";
}

bool FractionItemController::completeFill() const {
  const auto all = parts();
  return std::all_of(all.begin(), all.end(),
                     [](const Part& part) { return !part.item->isFill() || part.item->completeFill(); });
}

// The solution to which the denominator belongs, if possible one that the numerator fits too; -1 for a wrong
// denominator.
int FractionItemController::solution() const {
  if (!_denominatorItem->isCorrect()) return -1;
  if (!_denominatorItem->isFill()) return 0;
  for (std::size_t i = 0; i < _fractionValues.denominator.size(); ++i) {
    const int candidate = static_cast<int>(i);
    if (_denominatorItem->isCorrect(false, candidate) && _numeratorItem->isCorrect(false, candidate)) return candidate;
  }
  return _denominatorItem->getSolutionNo();
}

bool FractionItemController::isCorrect(bool /*ignoreEmpty*/, int /*solutionNo*/) const {
  if (!isFill()) return true;
  const int belongsTo = solution();
  if (belongsTo >= 0) return _numeratorItem->isCorrect(false, belongsTo);
  return _numeratorItem->fill() && _denominatorItem->fill() &&
         FillRules::sameFraction(firstOf(_numeratorItem->values()), firstOf(_denominatorItem->values()),
                                 numeratorValue(), denominatorValue());
}

bool FractionItemController::numeratorCorrect(bool ignoreEmpty, int solutionNo) const {
  if (!isFill()) return true;
  const int belongsTo = solution();
  return _numeratorItem->isCorrect(ignoreEmpty, belongsTo >= 0 ? belongsTo : solutionNo);
}

bool FractionItemController::denominatorCorrect(bool ignoreEmpty, int solutionNo) const {
  return !isFill() || _denominatorItem->isCorrect(ignoreEmpty, solutionNo);
}

int FractionItemController::getDenominatorIndex() const { return std::max(0, solution()); }
int FractionItemController::numeratorValue() const { return heldValue(*_numeratorItem); }
int FractionItemController::denominatorValue() const { return heldValue(*_denominatorItem); }

void FractionItemController::removeFill(int /*repeat*/) {
  const int belongsTo = solution();
  if (belongsTo < 0) _denominatorItem->removeFill();
  if (!_numeratorItem->isCorrect(false, belongsTo)) _numeratorItem->removeFill();
}

void FractionItemController::removeFullFractionFill() {
  _denominatorItem->removeFill();
  _numeratorItem->removeFill();
}

void FractionItemController::emptyFill() {
  for (const auto& part : parts()) part.item->emptyFill();
}

void FractionItemController::showFraction(bool show) {
  _isVisible = show;
  std::vector<Ref<Sprite>> sprites;
  for (const auto& part : parts()) sprites.push_back(part.item->shownTile());
  if (sprites.size() > 1) sprites.push_back(_vinculum);
  for (const auto& sprite : sprites) fade(*sprite, show);
}

void FractionItemController::hideFillPermanently(bool showTick) {
  for (const auto& part : parts()) part.item->hideFillPermanently(showTick);
  _vinculum->setVisible(false);
  if (!showTick) this->showTick(false);
}

void FractionItemController::showTick(bool show) { _numeratorItem->showTick(show); }

}  // namespace om
