/*
 * Puts a whole number in front of the fraction that the base class builds. The values are split
 * before the base constructor runs, so the base builds only the rest, and the whole number becomes
 * an item of its own beside it. Checking, clearing and listing the parts then go to the base first
 * or last and add the whole item where there is one.
 */
#include "controller/task/types/MixedFractionItemController.hpp"

#include "controller/task/types/FillRules.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr double REDUCED_SCALE = 0.42;

FillRules::MixedNumber mixed(const FractionValues& values) {
  if (values.numerator.empty() || values.denominator.empty()) return {};
  return FillRules::mixedNumber(toInt(values.numerator.front()), toInt(values.denominator.front()));
}

// For 5/4 the numerator becomes the single answer 1 and the denominator stays 4. Without a whole
// part the values pass through unchanged.
FractionValues fractionOf(FractionValues values) {
  const auto number = mixed(values);
  if (number.whole > 0) values.numerator = {numberText(number.numerator)};
  return values;
}

// For 8/4 nothing is left over, so numerator and denominator are built as givens: they will be
// hidden, and a hidden blank must not wait for a value.
FractionOptions optionsFor(const FractionValues& values, FractionOptions options) {
  const auto number = mixed(values);
  options.addComma = false;  // it comes behind the whole number and the fraction
  if (number.whole > 0 && number.numerator == 0) options.numeratorIsFill = options.denominatorIsFill = false;
  return options;
}

}  // namespace

MixedFractionItemController::MixedFractionItemController(std::string type, const FractionValues& values,
                                                         const FractionOptions& options)
    : FractionItemController(std::move(type), fractionOf(values), optionsFor(values, options)) {
  // The base was built with the reduced numerator; from here on the member holds the full
  // fraction, 5/4 and not 1/4.
  _fractionValues = values;
  const auto number = mixed(values);
  if (number.whole > 0) {
    _wholeItem = add(makePart({numberText(number.whole)}, _fraction.wholeIsFill));
    _wholeItem->showTick(false);
    _fractionPart = number.numerator != 0;
  }
  if (_fraction.reduce) {
    for (const auto& part : {_numeratorItem, _denominatorItem, _wholeItem}) {
      if (part) part->resetScale(REDUCED_SCALE);
    }
  }
  // The order matters: placeWhole shifts what layOut has placed and changes _width and _height,
  // and the comma is set from the final size.
  layOut();
  if (_wholeItem) placeWhole();
  if (options.addComma) addCommaBehind(_width, _height);
}

void MixedFractionItemController::placeWhole() {
  constexpr double GAP = 2;
  const auto whole = _wholeItem->card();
  const double width = whole->width();
  // For 8/4 the fraction's sprites stay in place but transparent, and the size is that of the
  // whole number alone.
  if (!_fractionPart) {
    for (const Ref<Sprite>& hidden : {_numeratorItem->shownTile(), _vinculum, _denominatorItem->shownTile()}) {
      hidden->setAlpha(0);
    }
    _width = width;
    _height = whole->height();
    return;
  }
  _wholeItem->setY((_height - whole->height()) / 2);
  // With a whole number 20 wide, the numerator, line and denominator each move 22 to the right,
  // and the width grows by the same 22.
  for (const Ref<Sprite>& part : {Ref<Sprite>(_numeratorItem), _vinculum, Ref<Sprite>(_denominatorItem)}) {
    part->setX(part->x() + width + GAP);
  }
  _numeratorItem->moveTickX(-(_numeratorItem->card()->width() / 2 + 1));
  _width += width + GAP;
}

std::vector<FractionItemController::Part> MixedFractionItemController::parts() const {
  std::vector<Part> parts;
  if (_wholeItem) parts.push_back({"whole", _wholeItem});
  // Hidden numerators and denominators are left out, so that callers don't offer them values.
  if (!_fractionPart) return parts;
  for (auto& part : FractionItemController::parts()) parts.push_back(std::move(part));
  return parts;
}

bool MixedFractionItemController::isCorrect(bool ignoreEmpty, int solutionNo) const {
  return FractionItemController::isCorrect(ignoreEmpty, solutionNo) && (!_wholeItem || _wholeItem->isCorrect());
}

void MixedFractionItemController::removeFill(int repeat) {
  FractionItemController::removeFill(repeat);
  // A correct whole number stays where it is when the fraction beside it is cleared.
  if (_wholeItem && !_wholeItem->isCorrect()) _wholeItem->removeFill();
}

}  // namespace om
