/*
 * Checks the pupil's calculation against the area model, speaks the outcome and gives hints.
 * check() first brings in a hidden grid, then judge() compares the two number by number before it
 * looks at correctness. Hints go the same way: show the grid, then fill in the first group with
 * wrong items, and at last show where the partial products come from.
 */
#include <algorithm>
#include <numeric>

#include "controller/task/types/grids/AreaController.hpp"
#include "platform/Numbers.hpp"

// How a written calculation is checked against its area model, and what helps the pupil.
namespace om {

namespace {

using Items = std::vector<Ref<TypeItemController>>;

double sumOf(const Items& items) {
  return std::accumulate(items.begin(), items.end(), 0.0,
                         [](double sum, const auto& item) { return sum + toNumber(item->currentValue()); });
}

GridController::Said sign(const std::string& text, const Ref<Sprite>& shown) {
  return {text, shown ? std::vector{shown} : std::vector<Ref<Sprite>>{}};
}

}  // namespace

Sequence AreaController::check() {
  co_await showGrid();
  co_await judge();
  completeCheck(AFTER_CHECK);
}

double AreaController::judge() {
  // A division whose grid has no blanks is not compared; there the written numbers are judged by
  // isCorrect() alone.
  const bool compared = _written && (_gridAsks || !divides());
  if (compared && !gridMatchesNumbers()) return say({{"numbersAndGridDoNotMatch"}});
  if (!isCorrect()) return _written ? say({{"sumNotCorrectTryAgain"}}) : 0;
  if (_written) _written->showOrigins();
  return say(calculation());
}

double AreaController::showGrid() {
  // The flag is cleared on the first call, so later ones return 0, which giveTaskTypeHint() takes
  // as a sign to go on to the next help.
  if (!std::exchange(_gridHidden, false)) return 0;
  _gridRow->setVisible(true);
  _gridRow->setAlpha(0);
  tween(*_gridRow, MOVE).alpha(1);
  return 0.5;
}

// The product itself is not compared: a wrong sum of right parts is another mistake.
bool AreaController::gridMatchesNumbers() const {
  std::vector<double> written = {toNumber(_written->first()->currentValue()),
                                 toNumber(_written->second()->currentValue())};
  std::vector<double> shown = {sumOf(_grid->heights()), sumOf(_grid->widths())};
  // Pairs by index: partial products and blocks must both run row by row, as planWritten() and
  // orderBlanks() have them.
  for (std::size_t i = 0; i < _written->partials().size(); ++i) {
    written.push_back(toNumber(_written->partials()[i]->currentValue()));
    shown.push_back(toNumber(_grid->totals()[i]->currentValue()));
  }
  // The dividend is the blocks plus the rest: for 98 ÷ 4 = 24 r 2 that is 80 + 16 + 2. Where no
  // remainder is named, 0 stands in for it, so the written rest must be 0 too.
  if (divides()) {
    const double rest = toNumber(_written->rest()->currentValue());
    const auto& named = _written->namedRest();
    written.insert(written.end(),
                   {toNumber(_written->result()->currentValue()), named ? toNumber(named->currentValue()) : 0});
    shown.insert(shown.end(), {sumOf(_grid->totals()) + rest, rest});
  }
  return grids::agree(written, shown);
}

// "23 times 14 equals 200 plus 80 plus 30 plus 12 equals 322", "98 divided by 4 equals 24, remainder 2".
std::vector<GridController::Said> AreaController::calculation() const {
  const auto* const written = _written.get();
  const auto& totals = _grid->totals();
  // With a written item its current value is spoken, and it glows along with the grid; without one
  // the token's first answer is used.
  const auto number = [](const Token& token, const Items& onGrid, const Ref<TypeItemController>& item) {
    Said said{item ? item->currentValue() : token.first(), {onGrid.begin(), onGrid.end()}};
    if (item) said.glowing.push_back(item);
    return said;
  };
  const Said first = number(_sentence.at(divides() ? 2 : 0), _grid->heights(), written ? written->first() : nullptr);
  const Said second = number(_sentence.at(divides() ? 4 : 2), _grid->widths(), written ? written->second() : nullptr);
  const Said result = number(_sentence.at(divides() ? 0 : 4), totals, written ? written->result() : nullptr);
  if (divides()) {
    Said rest = number(Token(_remainder.empty() ? "0" : _remainder), {}, written ? written->rest() : nullptr);
    if (written && written->namedRest()) rest.glowing.push_back(written->namedRest());
    if (_remainderGrid) rest.glowing.push_back(_remainderGrid);
    return {result, {"÷"}, first, {"="}, second, {"r"}, rest};
  }

  std::vector<Said> all;
  if (!written) {
    all = {{"theAreaIs"}, result};
    all.back().closes = true;
  }
  all.insert(all.end(), {first, sign("x", written ? written->times() : nullptr), second, {"="}});
  // A single block is left out, since its total would just repeat the result.
  for (std::size_t i = 0; totals.size() > 1 && i < totals.size(); ++i) {
    if (i > 0) all.push_back(sign("+", written ? written->plus() : nullptr));
    all.push_back(number(Token(totals[i]->currentValue()), {totals[i]}, written ? written->partials()[i] : nullptr));
    if (i + 1 == totals.size()) all.push_back({"="});
  }
  all.push_back(result);
  return all;
}

// Groups are tried in the order of orderBlanks(), and the first with a mistake is returned whole,
// so one hint stays with one step.
AreaController::Items AreaController::wrongOnes() const {
  for (const auto& group : _helped) {
    Items wrong;
    std::copy_if(group.begin(), group.end(), std::back_inserter(wrong),
                 [](const auto& item) { return !item->isCorrect(); });
    if (!wrong.empty()) return wrong;
  }
  return {};
}

bool AreaController::hintAvailable() {
  // Must match the steps of giveTaskTypeHint(): its last one uses _written without a test, which
  // holds if this was true.
  return _gridHidden || !wrongOnes().empty() ||
         (_written && !_written->partials().empty() && !_written->originsShown());
}

double AreaController::giveTaskTypeHint() {
  if (const double seconds = showGrid(); seconds > 0) return seconds;
  const Items wrong = wrongOnes();
  if (wrong.empty()) {
    _written->showOrigins();
    return 0;
  }
  for (const auto& item : wrong) fillIn(0, item);
  return hearFillIn(1);
}

}  // namespace om
