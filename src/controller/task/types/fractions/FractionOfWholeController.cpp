/*
 * Runs a task such as 3/4 of 12 with one bar for the whole, the result in a bracket above its
 * painted share. buildBars must come first, as it makes the result and the bar that the other
 * methods use. Numbers on the bar are derived from fraction(), so they follow the pupil's own
 * fraction once it is right. checkSentence then explains the way to the result step by step.
 */
#include "controller/task/types/fractions/FractionOfWholeController.hpp"

#include <algorithm>
#include <utility>

#include "controller/AudioController.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/GeneralUtil.hpp"

namespace om {

namespace {

constexpr double WIDTH = 560;
constexpr double HEIGHT = 40;
constexpr double RESULT_SCALE = 0.5;
constexpr double UNDER_RESULT = 20;
constexpr double BESIDE_RESULT = 2;

std::string rounded(double number) { return numberText(GeneralUtil::setPrecision(number, 2)); }

}  // namespace

PartsTask::Look FractionOfWholeController::look() const {
  return {.top = 120, .rowGap = 80, .barWidth = WIDTH, .barHeight = HEIGHT, .tileGap = 15, .pause = 0.2};
}

PartsTask::Parts FractionOfWholeController::fraction() const {
  // Another right fraction may have other parts than the first answer, so what the pupil wrote
  // counts as soon as it is correct.
  const bool isNamed = !_tiles.empty() && _tiles[FRACTION]->isFill() && _tiles[FRACTION]->isCorrect();
  return isNamed ? heldIn(FRACTION) : _terms[FRACTION].answers().front();
}

// Above the bar only the result is.
bool FractionOfWholeController::canAsk(const Term& term, const DisplayRow& row) const {
  return row.kind == "numbers" || term.position == static_cast<int>(_taskArray.size()) - 1;
}

double FractionOfWholeController::whole() const { return toNumber(_terms[WHOLE].values.front()); }

std::string FractionOfWholeController::ofOnePart() const {
  // For 12 and 6/8 this is 12 / 8 = 1.5. A denominator of 0 is taken as 1.
  return rounded(whole() / std::max(fraction().denominator, 1));
}

void FractionOfWholeController::buildBars(const std::vector<int>& fills) {
  const auto [painted, parts] = _terms[FRACTION].answers().front();
  const auto row = make<Sprite>();
  // The painted share ends here: 3/4 of 560 is 420.
  const double end = WIDTH * painted / std::max(parts, 1);
  _result =
      make<TypeItemController>("numbers", _terms[RESULT].values, ItemOptions{.isFill = _terms[RESULT].isNamed(fills)});
  // Added even when it is not asked for; populateNextEmptyFillin expects it to be the last of the
  // fill items.
  _fillItems.push_back(_result);
  _result->setScale(RESULT_SCALE);
  // Centred over the painted share, and placed before the bracket is drawn, which leaves its gap
  // by the result's position and width.
  _result->setX(end / 2 - _result->width() * RESULT_SCALE / 2);
  addBracket(*row, end);
  row->add(_result);

  const auto bar = row->add(makeWholeBar());
  bar->setY(_result->height() * RESULT_SCALE + UNDER_RESULT);
  _bars.push_back({{.term = FRACTION, .answers = {fraction()}}, bar});
  addToBarRow(FRACTION, row);
  AudioController::loadInBackground(NumberSpeech::toLoad(ofOnePart()));
}

Ref<PartsBar> FractionOfWholeController::makeWholeBar() const {
  const auto [painted, parts] = fraction();
  return make<FractionsBarController>(
      FractionsBarOptions{.bar = {.numerator = painted, .denominator = parts, .width = WIDTH, .height = HEIGHT},
                          .amountNumber = ofOnePart(),
                          .rightLabelNumber = _terms[WHOLE].values.front()});
}

void FractionOfWholeController::onValuesChanged() {
  FractionsController::onValuesChanged();
  // A new fraction can change the size of a part: of 12, 3/4 has parts of 3 but 6/8 has parts of
  // 1.5, which needs another recording.
  AudioController::loadInBackground(NumberSpeech::toLoad(ofOnePart()));
}

// 6/8 of 12 has eight parts of 1.5.
void FractionOfWholeController::showNumbers() {
  auto& bar = _bars.front().view;
  // The new bar is added while the old one is still in place, since the parent is reached through
  // the old one. `bar` refers to the entry in _bars, so later steps find the new view.
  const auto before = std::exchange(bar, bar->parent()->add(makeWholeBar()));
  bar->setY(before->y());
  before->leave();
}

// From the bar's beginning to the end of what is painted, with a gap for the result.
void FractionOfWholeController::addBracket(Sprite& row, double width) const {
  const double middle = _result->height() * RESULT_SCALE / 2;
  const auto addLine = [&](const char* picture, double x) {
    auto line = row.add(make<Picture>(picture));
    line->setPosition(x, middle - line->height() / 2);
    return line;
  };
  for (const double x : {0.0, width}) addLine("dimensionLineVertical", x);
  const double left = _result->x() - BESIDE_RESULT;
  const double right = _result->x() + _result->width() * RESULT_SCALE + BESIDE_RESULT;
  // With a share of 420 and a result 60 wide, the result begins at 180 and this line is 178 long.
  // A result wider than its share would give a length below 0, hence the limit.
  addLine("dimensionLineHorizontal", 0)->setWidth(std::max(left, 0.0));
  addLine("dimensionLineHorizontal", right)->setWidth(std::max(width - right, 0.0));
}

std::vector<Ref<Sprite>> FractionOfWholeController::shownFor(std::size_t term) const {
  std::vector<Ref<Sprite>> shown;
  if (term < _tiles.size()) shown.emplace_back(_tiles[term]);
  const auto& bar = _bars.front().view;
  // There may be nothing painted to highlight, so this is tested before it is used.
  const auto painted = bar->getNumeratorSpriteForhighlighting();
  if (term == FRACTION && painted) shown.push_back(painted);
  if (term == WHOLE) shown.emplace_back(bar);
  if (term == RESULT) shown.emplace_back(_result);
  return shown;
}

// First how the result comes about, then the pupil's sentence, if it is right.
Sequence FractionOfWholeController::checkSentence() {
  const auto bar = std::static_pointer_cast<FractionsBarController>(_bars.front().view);
  const auto [painted, parts] = fraction();
  const auto all = Spoken::number(_terms[WHOLE].values.front(), {bar->getEndLabels().back()});
  const SoundCue pause{.pause = look().pause};
  // For 3/4 of 12 the pupil hears the whole, 12, then the number of groups, 4; their size, 3,
  // follows once the numbers are on the bar.
  const std::vector<Spoken> groups = {{"theWholeIs"},          pause, all,
                                      {"theNumberOfGroupsIs"}, pause, Spoken::number(numberText(parts)),
                                      {"theSizeOfGroupIs"}};
  co_await speak(*this, groups);

  bar->showNumeratorCheckingCircles();
  bar->showCheckingNumbers();
  // Worked out from the whole and not from the rounded part: for 2/3 of 10, doubling a rounded
  // 10/3 would carry its error along.
  const std::string value = rounded(painted * whole() / std::max(parts, 1));
  const std::vector<Spoken> result = {
      Spoken::number(ofOnePart(), {}, true), Spoken::number(fraction().text()), {"of"}, pause, all, {"equals"}, pause,
      Spoken::number(value, {_result}, true)};
  co_await speak(*this, result);
  co_await 1.0;
  if (isCorrect()) {
    co_await speakSentence(look().pause);
  }
  // Reached for a wrong sentence too, which is just not read out.
  finishCheck();
}

// The result above the bar comes first.
double FractionOfWholeController::populateNextEmptyFillin() {
  // Once the result is right, or if it was given, the base goes on with the other blanks.
  if (!_result->isFill() || _result->isCorrect()) return FractionsController::populateNextEmptyFillin();
  AudioController::play({{.file = "hint"}});
  fillIn(0, _fillItems.back());
  return 1;
}

}  // namespace om
