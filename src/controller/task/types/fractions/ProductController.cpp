/*
 * Shows a whole number times a fraction as equal bars, an equals sign and a bar for the product,
 * then checks it by counting the parts of both sides against each other. places() finds the three
 * numbers in the sentence, numbers() reads them from the task or from what the pupil holds, and
 * buildRow() turns them into bars. Hint, speech and check rely on the order this leaves in _bars:
 * the groups first and the product last, whichever way round the sentence is written.
 */
#include "controller/task/types/fractions/ProductController.hpp"

#include <algorithm>
#include <numeric>

#include "controller/AudioController.hpp"
#include "controller/task/types/fractions/PartsSpeech.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/GeneralUtil.hpp"

namespace om {

using fractions::BarPlan;

namespace {

constexpr double SIZE = 100;
constexpr double GAP = 20;
constexpr std::size_t IN_ROW = 4;
constexpr double ROW = 720;      // wider groups stand in more rows
constexpr int MOST_GROUPS = 20;  // that are drawn for the pupil's number
constexpr double SEE = 1;

}  // namespace

// Without groups there are no bars.
std::string ProductController::flaw() const {
  // The base class goes first, because the lookup below takes the term before the "x" without
  // asking whether there is one.
  if (std::string flaw = FractionsController::flaw(); !flaw.empty()) return flaw;
  const auto terms = fractions::readTerms(_taskArray);
  return terms[fractions::find(terms, "x") - 1].answers().front().numerator > 0 ? "" : "multiplies by 0";
}

std::vector<std::string> ProductController::forms() const {
  return {"WxF=F", "WxF=WF", "WxF=W", "WxWF=F", "WxWF=WF", "WxWF=W",
          "F=WxF", "WF=WxF", "W=WxF", "F=WxWF", "WF=WxWF", "W=WxWF"};
}

PartsTask::Look ProductController::look() const {
  return {.top = asksNumbers() ? 135.0 : 160.0,
          .rowGap = asksNumbers() ? 50.0 : 80.0,
          .barWidth = SIZE,
          .barHeight = SIZE,
          .tileGap = 15,
          .pause = 0.2};
}

// The indices point at the last term of a number. 3 x 2/5 = 6/5 gives groups 0, amount 2 and
// product 4; 6/5 = 3 x 2/5 gives 2, 4 and 0. In 2 x 1 1/5 = 2 2/5 the amount is term 3, the 1/5,
// with its whole one before it.
ProductController::Places ProductController::places() const {
  const std::size_t equals = fractions::find(_terms, "=");
  const std::size_t times = fractions::find(_terms, "x");
  const bool productFirst = equals < times;
  const std::size_t product = productFirst ? equals - 1 : _terms.size() - 1;
  return {times - 1, productFirst ? _terms.size() - 1 : equals - 1, product};
}

// As the task has them, or as the pupil's numbers say.
ProductController::Numbers ProductController::numbers(bool held) const {
  const auto [groups, amount, product] = places();
  const auto read = [&](std::size_t term) { return held ? heldIn(term) : _terms[term].answers().front(); };
  const auto withWhole = [&](std::size_t term) {
    Parts parts = read(term);
    // The whole goes into the numerator: 1 1/5 becomes (1 + 1 * 5)/5 = 6/5.
    if (followsWhole(_terms, term)) parts.numerator += read(term - 1).numerator * parts.denominator;
    return parts;
  };
  return {read(groups).numerator, withWhole(amount), withWhole(product)};
}

BarPlan ProductController::plan(std::size_t term, const Parts& answer, const std::vector<int>& fills) const {
  // An amount takes three tokens, the third being its denominator. A blank there asks for cutting
  // and painting, a blank at the numerator alone for painting.
  const bool cuts = _terms[term].isAmount() && GeneralUtil::contains(fills, _terms[term].position + 2);
  return {.term = term,
          .answers = {answer},
          .paints = cuts || GeneralUtil::contains(fills, _terms[term].position),
          .cuts = cuts,
          .grows = term == places().product || answer.numerator > answer.denominator,
          .cutFirst = false,
          .mixed = followsWhole(_terms, term)};
}

// The check names a group in parts alone: 1 2/12 is 14/12.
void ProductController::onValuesChanged() {
  FractionsController::onValuesChanged();
  // The pupil's amount can differ from the task's, so its sounds are fetched after a change,
  // before amountName() needs them.
  if (!_tiles.empty()) AudioController::loadInBackground(fractions::speech::soundsOf(numbers(true).amount));
}

void ProductController::buildBars(const std::vector<int>& fills) { buildRow(numbers(false), fills); }

void ProductController::buildRow(const Numbers& numbers, const std::vector<int>& fills) {
  const auto at = places();
  _groups = make<Sprite>();
  // The pupil's number may be large, so bars stop at MOST_GROUPS. Zero groups leave the product as
  // the one entry in _bars.
  for (int i = 0; i < std::min(numbers.groups, MOST_GROUPS); ++i) {
    _groups->add(addBar(plan(at.amount, numbers.amount, fills)).view);
  }
  const auto equals = make<TypeItemController>("numbers", std::vector<std::string>{"="});
  const auto product = addBar(plan(at.product, numbers.product, fills)).view;
  const bool productFirst = at.product < at.amount;
  // The row follows the sentence, although the bars were made groups first.
  productFirst ? addToBarRow(at.product, product) : addToBarRow(at.amount, _groups);
  addToBarRow(fractions::find(_terms, "="), equals);
  productFirst ? addToBarRow(at.amount, _groups) : addToBarRow(at.product, product);
}

// Anew after each change: a group above one whole takes the place of two.
void ProductController::placeGroups() {
  double x = 0;
  double top = 0;
  double bottom = 0;
  std::size_t inRow = 0;
  for (const auto& bar : _groups->children()) {
    const Rect size = bar->ownBounds();
    // Bars 220 wide stand at 0, 240 and 480; a fourth would end at 940, past ROW, and opens a new
    // row. The first bar of a row stays there however wide it is, or it would leave an empty row
    // above it.
    if (inRow == IN_ROW || (inRow > 0 && x + size.width > ROW)) {
      x = 0;
      top = bottom + GAP / 2;
      inRow = 0;
    }
    // The bounds need not begin at the bar's origin, so their offset is taken off to put the
    // visible edge at x and top.
    bar->setPosition(x - size.x, top - size.y);
    x += size.width + GAP;
    bottom = std::max(bottom, top + size.height);
    ++inRow;
  }
}

void ProductController::placeBarRow() {
  placeGroups();
  FractionsController::placeBarRow();
}

double ProductController::middleOf(const Sprite& item) const {
  // For the groups it is halfway between the middles of the first and the last bar: with rows
  // centred at 50 and 160 it is 105.
  if (&item != _groups.get()) return FractionsController::middleOf(item);
  if (item.children().empty()) return 0;
  const auto middle = [this](const Sprite& bar) { return bar.y() + FractionsController::middleOf(bar); };
  return (middle(*item.children().front()) + middle(*item.children().back())) / 2;
}

void ProductController::showNumbers() {
  if (buildsBars()) return;
  clearBarRow();
  // No blanks are passed, so these bars ask for no cutting or painting; they just picture the
  // numbers held now.
  buildRow(numbers(true), {});
  arrange(0);
}

// --- Speaking. ---

std::vector<Ref<Sprite>> ProductController::shownFor(std::size_t term) const {
  const auto at = places();
  if (term != at.groups && term != at.amount) return FractionsController::shownFor(term);
  // The number of groups points at all of them, the amount at the first one. With fewer than two
  // bars there is no group, and front() would be the product.
  std::vector<Ref<Sprite>> shown = {term == at.groups || _bars.size() < 2 ? _groups : _bars.front().view};
  if (term < _tiles.size()) shown.emplace_back(_tiles[term]);
  return shown;
}

std::string ProductController::wordFor(const std::string& sign) const {
  if (asksNumbers()) return FractionsController::wordFor(sign);
  return sign == "x" ? "groupsOf" : sign == "=" ? "equal" : FractionsController::wordFor(sign);
}

// As the bars show it, unless the pupil has yet to make them.
Spoken ProductController::amountName() const {
  // The second bar proves that front() is a group and not the product.
  const bool isShown = _bars.size() > 1 && !isWrong(_bars.front());
  const Parts amount = isShown ? _bars.front().now() : numbers(_barsFollow && !_tiles.empty()).amount;
  return Spoken::number(fractions::speech::textOf(amount), shownFor(places().amount));
}

// "There are 3 groups of 2 fifths."
double ProductController::giveOwnHint() {
  const SoundCue pause{.pause = look().pause};
  const auto groups = static_cast<int>(_bars.size()) - 1;
  return speak(*this, {{"thereAre"},
                       pause,
                       Spoken::number(numberText(groups), {_groups}),
                       pause,
                       {"groupsOf"},
                       pause,
                       amountName()}) +
         0.5;
}

// --- Checking. ---

void ProductController::showWholes(const std::string& how) {
  for (const Bar& bar : _bars) {
    // The cast is unchecked: whatever is put into _bars must have a FractionsBarController as its
    // view.
    std::static_pointer_cast<FractionsBarController>(bar.view)->convertToImproperOrMixed(how);
  }
}

// The steps build on each other: name the number and size of the groups, cut the bars alike,
// count, mark what differs, and then put the pupil's bars back before the sentence is spoken.
Sequence ProductController::checkSentence() {
  showWholes("improper");
  const auto groups = static_cast<int>(_bars.size()) - 1;
  const SoundCue pause{.pause = look().pause};
  const std::vector<Spoken> number = {
      {"theNumberOfGroupsIs"}, pause, Spoken::number(numberText(groups), {_groups}, true)};
  co_await speak(*this, number);
  co_await SEE;

  if (groups > 0) {
    const int inGroup = _bars.front().now().numerator;
    _bars.front().view->showNumeratorCheckingCircles(inGroup);
    _bars.front().view->showCheckingNumbers(inGroup);
  }
  const std::vector<Spoken> size = {{"theSizeOfGroupIs"}, pause, amountName()};
  co_await speak(*this, size);
  co_await SEE;

  // Both are taken before cutAlike() changes the bars; showAgain() needs the old state.
  const bool right = isCorrect();
  const auto made = barsNow();
  const int parts = fractions::commonParts(made);
  // Zero means that the bars have no common size of part, so there is nothing to count in pairs.
  if (parts > 0) {
    co_await cutAlike(parts, true);
    showWholes("improper");
    for (const Bar& bar : _bars) bar.view->showNumeratorCheckingCircles(bar.now().numerator);
    // Counting stops where the shorter side ends: 3 groups of 2 parts against a product of 5 count
    // to 5.
    co_await countProduct(std::min(partsInGroups(), _bars.back().now().numerator));
    co_await 0.5;
  }
  // This must come before showAgain(), as the difference is counted in the parts the bars are cut
  // into now.
  co_await (right ? 0 : markDifference(partsInGroups()));
  showAgain(made);
  showWholes("mixed");
  if (right) {
    co_await speakSentence(look().pause);
    co_await 0.5;
  }
  finishCheck();
}

int ProductController::partsInGroups() const {
  // The last bar, the product, is left out, so _bars must not be empty.
  return std::accumulate(_bars.begin(), _bars.end() - 1, 0,
                         [](int parts, const Bar& group) { return parts + group.now().numerator; });
}

// Each part of a group together with one of the product.
double ProductController::countProduct(int parts) {
  return count(*this, parts, COUNT_PARTS, [this](int part, double seconds) {
    int inGroup = part;
    auto group = _bars.begin();
    // Finds the group that holds the part, counted from 0: with 2 parts in a group, part 3 is
    // number 1 of the second group. parts must not exceed partsInGroups(), or the search would run
    // on into the product.
    for (; inGroup >= group->now().numerator; ++group) inGroup -= group->now().numerator;
    group->view->highlightNumeratorCheckingCircle(inGroup, seconds);
    _bars.back().view->highlightNumeratorCheckingCircle(part, seconds);
  });
}

// The parts for which there is none on the other side. Where there are as many, or of another size, a wrong product is
// marked as a whole.
double ProductController::markDifference(int expected) {
  constexpr double SECONDS = 2.5;
  const auto [made, parts] = _bars.back().now();
  if (made == expected || fractions::commonParts(barsNow()) == 0) {
    const Parts answer = numbers(false).product;
    // Compared by value, so 12/10 passes for 6/5.
    if (!Amount{made, parts}.equals({answer.numerator, answer.denominator})) _bars.back().view->turnNumbersRed();
    return SECONDS;
  }
  if (made >= expected) {
    _bars.back().view->turnNumbersRed(expected, made);
    return SECONDS;
  }
  // Skips as many parts of the groups as the product has. With 3 made and three groups of 2, first
  // goes 3, 1, -1: the second group turns red from 1, the third from 0, which makes the 3 parts
  // that are left over.
  int first = made;
  for (std::size_t i = 0; i + 1 < _bars.size(); ++i) {
    const int inGroup = _bars[i].now().numerator;
    if (first < inGroup) _bars[i].view->turnNumbersRed(std::max(first, 0), inGroup);
    first -= inGroup;
  }
  return SECONDS;
}

}  // namespace om
