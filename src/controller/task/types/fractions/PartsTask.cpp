/*
 * Runs a task that shows one sentence as a row of number tiles, a row of bars, or both. flaw
 * checks the definition; readTask turns the sentence into terms, buildRows makes the rows from
 * them and arrange fits these on the stage. There is one tile for each term in the same order, so
 * a term's index also finds its tile. Changes to bars arrive in onHitTest, changes to numbers in
 * onValuesChanged, which may redraw the bars from the tiles. isCorrect adds its verdict on the
 * pupil's bars to that of the base class.
 */
#include "controller/task/types/fractions/PartsTask.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/TrueSentence.hpp"
#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/fractions/NamedParts.hpp"
#include "controller/task/types/fractions/PartsSpeech.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/Amount.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/TextField.hpp"
#include "view/task/TaskView.hpp"

// The two rows, and what the pupil does with them.
namespace om {

namespace type = fractions::type;

using fractions::BarPlan;

namespace {

constexpr double BAR_GAP = 20;
constexpr double MARGIN = 10;            // of a row to the sides of the stage
constexpr double UNDER_PROBLEM = 40;     // how much lower the rows stand
constexpr double BETWEEN_BUTTONS = 840;  // what is wider would lie under help and hint
constexpr double UNDER_BUTTONS = 150;
constexpr double LOWEST = 554;      // a little above the tray and the check button
constexpr double LEAST_GAP = 10;    // between rows
constexpr double CHECK_LOWER = 90;  // under the bars
constexpr double ROW_SECONDS = 0.3;
constexpr double REGROUP_SECONDS = 0.2;
constexpr int HIGHEST_WHOLE = 5;  // that a tile takes beside fractions above one
constexpr int MOST_PARTS = 100;   // that a bar draws for the pupil's numbers
constexpr int MOST_WHOLES = 10;

}  // namespace

// --- The task. ---

std::string PartsTask::flaw() const {
  const auto& rows = _definition.rows;
  // Every row that isn't of the kind "numbers" counts as a row of bars. At most one of each kind
  // is accepted, because buildRows has just one sprite for each.
  const auto tiles = std::count_if(rows.begin(), rows.end(), [](const auto& row) { return row.kind == "numbers"; });
  const bool noBars = tiles == std::ssize(rows);
  if (tiles > 1 || std::ssize(rows) - tiles > 1) return "has two rows of a kind in its displayArray";
  if (noBars && needsBars()) return "has no bars in its displayArray";
  if (tiles == 0 && _taskType == type::NAME) return "has no numbers in its displayArray";
  // What the pupil cuts or paints has to be there.
  const auto isHidden = [](const auto& row) { return row.kind != "numbers" && row.isHelp(); };
  if (_taskType <= type::BUILD && std::any_of(rows.begin(), rows.end(), isHidden))
    return "hides the bars that are to be cut or painted";
  const auto terms = fractions::readTerms(_taskArray);
  if (!fitsBars(terms, _taskArray, wholesHaveBars())) return "has a taskArray that bars can't show";
  if (!isTrue(_taskArray)) return "has a sentence that is not true";
  // A row asks for something only if its fills name a term that this kind of row can ask for; a
  // fill that names any other term is no blank.
  const auto asks = [&](const DisplayRow& row) {
    return std::any_of(terms.begin(), terms.end(),
                       [&](const Term& term) { return term.isNamed(row.fills) && canAsk(term, row); });
  };
  if (_taskType > type::BUILD && std::none_of(rows.begin(), rows.end(), asks))
    return "has no blank in its displayArray";
  const auto needsTray = [&](const DisplayRow& row) { return row.kind == "numbers" && asks(row); };
  if (TaskModel::sliderType == "none" && std::any_of(rows.begin(), rows.end(), needsTray))
    return "has blanks for numbers, but sliderType none";
  const std::string form = formOf(terms);
  // One whole is cut: each part is a press of a button, and all together have a name.
  constexpr int MOST_CUTS = 10;
  // A first term that is no amount gets 0 parts, which the lower limit of 2 then refuses for CUT.
  // 11/10 has a fitting denominator but is refused as improper, since only one whole is cut.
  const int parts = terms.front().isAmount() ? terms.front().answers().front().denominator : 0;
  if (_taskType == type::CUT && (parts < 2 || parts > MOST_CUTS || terms.front().isImproper()))
    return "wants a bar in too many parts or too few";
  const auto known = forms();
  // Where forms() lists nothing, one fraction or decimal anywhere is enough: "W+F=WF" passes,
  // "W+W=W" does not.
  const bool isKnown = known.empty() ? form.find_first_of("FD") != std::string::npos
                                     : std::find(known.begin(), known.end(), form) != known.end();
  return isKnown ? "" : "has a sentence of another taskType";
}

// Tiles can ask for any term. Bars can ask for amounts, and for signs where they are compared, but
// never for a whole number, and for nothing at all in NAME.
bool PartsTask::canAsk(const Term& term, const DisplayRow& row) const {
  if (row.kind == "numbers") return true;
  return _taskType != type::NAME && (term.isAmount() || (comparesBars() && term.kind == Term::Kind::Sign));
}

// The first types are about one amount.
std::vector<std::string> PartsTask::forms() const {
  if (_taskType == type::CUT) return {"F", "D"};
  if (_taskType == type::BUILD) return {"F", "D", "WF"};
  return {};
}

void PartsTask::init() {
  AbstractType::init();
  readTask();
  // The rows are built only in the callback. The narration of the sentence is then requested in
  // the background, so taskReady doesn't wait for it.
  loadSounds({}, [this] {
    buildRows();
    AudioController::loadInBackground(fractions::speech::soundsOf(_terms));
    taskReady();
  });
}

void PartsTask::readTask() {
  _terms = fractions::readTerms(_taskArray);
  _longBars = asInt(member(_definition.data, "barType")) == 0;
  // Whole numbers and decimals without any sign or fraction form a list, whose tiles makeTile
  // parts with commas.
  _isList = std::none_of(_terms.begin(), _terms.end(), [](const Term& term) {
    return term.kind == Term::Kind::Fraction || term.kind == Term::Kind::Sign;
  });
  // From here on positions are those of terms.
  std::vector<int> named;
  // In "1", "f", "4", "+", "2", "f", "4" the positions 0 and 2 both become term 0, 3 becomes 1,
  // and 4 and 6 become 2. Each term is listed once, however many of its tokens are named. This may
  // run only once, or indexes of terms would be read as positions of tokens.
  for (std::size_t i = 0; i < _terms.size(); ++i) {
    if (_terms[i].isNamed(_audReqArray)) named.push_back(static_cast<int>(i));
  }
  _audReqArray = named;
}

void PartsTask::buildRows() {
  for (const DisplayRow& display : _displayArray) {
    const bool tiles = display.kind == "numbers";
    const auto& row = tiles ? _fillRow : _helpRow;
    if (tiles) {
      buildTiles(display.fills);
    } else {
      _barsHidden = display.isHelp();
      // Decided once, here: showBars clears _barsHidden later, yet the bars go on following the
      // tiles.
      _barsFollow = _barsHidden && _taskType > type::FIND_SIGN;
      buildBars(display.fills);
    }
    row->toFront();
    row->setAlpha(0);
    row->setVisible(!display.isHelp());
    if (!display.isHelp()) _shownRows.push_back(row);
  }
  if (_taskType == type::CUT) addPartsWord();
  if (_taskType != type::CUT && !_barsHidden) _taskView.moveCheckButtonDown(CHECK_LOWER);
  // Must come after buildBars, whose otherCuts still reads the array.
  if (_tiles.empty()) _audReqArray.clear();
  followNumbers();
  arrange(ROW_SECONDS);
}

void PartsTask::buildTiles(const std::vector<int>& fills) {
  // Signs get a tile too. Leaving one out would shift the tiles after it, and heldIn,
  // loadNumbersHeld and showNumbers would read the wrong ones.
  for (const Term& term : _terms) {
    const auto tile = _tiles.emplace_back(_fillRow->add(makeTile(term, fills)));
    // Centres each tile on the row's zero line: one that is 75 high moves up by 38.
    tile->setY(-roundHalfUp(tile->height() / 2));
  }
  spreadItems(_tiles, look().tileGap);
  // The row of bars may have been built first and have added signs. Inserting at the front puts
  // the tiles before them in either order.
  _fillItems.insert(_fillItems.begin(), _tiles.begin(), _tiles.end());
}

Ref<TypeItemController> PartsTask::makeTile(const Term& term, const std::vector<int>& fills) const {
  const bool isFill = term.isNamed(fills);
  // Compared by address, so the term must be a reference into _terms; a copy would never count as
  // the last one and would get a comma.
  const bool comma = _isList && &term != &_terms.back();
  auto tile = makeItem("numbers", term.texts(), ItemOptions{.isFill = isFill, .addComma = comma});
  if (term.kind == Term::Kind::Whole && (isImproper() || hasMixedNumber(_terms)) && _taskType < type::OTHERS) {
    tile->setDropLock(HIGHEST_WHOLE);
  }
  return tile;
}

// --- The row of bars. ---

void PartsTask::buildBars(const std::vector<int>& fills) {
  const auto plans = fractions::planBars(_terms, _taskType, fills);
  for (std::size_t i = 0; i < _terms.size(); ++i) {
    if (_terms[i].kind == Term::Kind::Sign && !look().inLines) {
      const bool isFill = _taskType == type::FIND_SIGN && _terms[i].isNamed(fills);
      const auto tile = make<TypeItemController>("numbers", _terms[i].values, ItemOptions{.isFill = isFill});
      if (isFill) _fillItems.push_back(tile);
      // The sentence below asks for it: between the bars it appears when it is found.
      if (comparesBars() && !isFill) tile->setAlpha(0);
      addToBarRow(i, tile);
    }
    // Bars are added in the order of terms, so those of one term are neighbours. showNumbers
    // relies on this when it looks only at the next bar to find the last of a term.
    for (const BarPlan& plan : plans) {
      if (plan.term == i) addToBarRow(i, addBar(plan).view);
    }
  }
}

// The first types ask for one fraction, as it is written. Everywhere else it is the amount that counts.
fractions::OtherCuts PartsTask::otherCuts(const BarPlan& plan) const {
  const Term& term = _terms[plan.term];
  const bool named = GeneralUtil::contains(_audReqArray, static_cast<int>(plan.term)) ||
                     namesParts(_definition, term.answers().front());
  if (_taskType <= type::NAME || !plan.cuts || !plan.paints || named) return fractions::OtherCuts::None;
  return term.kind == Term::Kind::Decimal ? fractions::OtherCuts::OfTen : fractions::OtherCuts::All;
}

PartsTask::Bar& PartsTask::addBar(const BarPlan& plan) {
  const Parts shown = plan.answers.front();
  const auto [width, height] = std::pair(look().barWidth, look().barHeight);
  const int painted = plan.cuts ? 1 : shown.numerator;
  // For the answer 3/4 a bar that is only cut starts as a painted whole, 1/1, one that is only
  // painted as 0/4, one that is both as 0/1, and one that just shows as 3/4. It can be cut into at
  // least 10 parts, or more if the answer needs them: 12 for 5/12. fillPos is the bar's index,
  // read before the bar is appended.
  const auto bar = makeBar(plan, {.numerator = plan.paints ? 0 : painted,
                                  .denominator = plan.cuts ? 1 : shown.denominator,
                                  .width = width,
                                  .height = height,
                                  .isFill = plan.isMade(),
                                  .numeratorActive = plan.paints,
                                  .denominatorActive = plan.cuts,
                                  .showPlusMinus = plan.cuts,
                                  .maxSegments = std::max(10, shown.denominator),
                                  .fillPos = static_cast<int>(_bars.size())});
  Bar& added = _bars.emplace_back(Bar{plan, bar});
  added.plan.otherCuts = otherCuts(plan);
  return added;
}

void PartsTask::addToBarRow(std::size_t term, const Ref<Sprite>& item) {
  _barRow.push_back({term, _helpRow->add(item)});
}

// All three hold the same sprites, so they are emptied together; otherwise placeBarRow would go on
// placing bars that are no longer in the row.
void PartsTask::clearBarRow() {
  _helpRow->removeAll();
  _barRow.clear();
  _bars.clear();
}

// Half the height would miss the line of a bar, whose labels and buttons reach beyond it unevenly,
// so a bar is asked for its own middle.
double PartsTask::middleOf(const Sprite& item) const {
  const auto* const bar = dynamic_cast<const PartsBar*>(&item);
  return bar ? bar->middle() : item.height() / 2;
}

int PartsTask::lineOf(std::size_t term) const {
  if (!look().inLines) return 0;
  return static_cast<int>(std::count_if(_terms.begin(), _terms.begin() + static_cast<std::ptrdiff_t>(term),
                                        [](const Term& each) { return each.kind == Term::Kind::Sign; }));
}

// Long bars stand one below the other, from the same left edge: so they can be compared.
void PartsTask::placeBarsInColumn() {
  double y = 0;
  for (const BarRowItem& each : _barRow) {
    Sprite& item = *each.item;
    const bool bar = dynamic_cast<const PartsBar*>(&item) != nullptr;
    // Subtracting the top of the item's own bounds puts its visible upper edge on y, even where
    // something reaches above its origin. What is no bar is centred on the width of the bars.
    item.setPosition(bar ? 0 : (look().barWidth - item.width()) / 2, y - item.ownBounds().y);
    y = item.bounds().bottom() + BAR_GAP / 2;
  }
}

void PartsTask::placeBarRow() {
  const bool inOneLine = _barRow.size() == 1 || look().barWidth < Stage::WIDTH / 2;
  if (!inOneLine && !look().inLines) return placeBarsInColumn();
  double lineHeight = cut(1.75 * look().barHeight) + BAR_GAP;
  // The tallest item sets one height for all lines, so they stay evenly spaced and none runs into
  // the next.
  for (const BarRowItem& each : _barRow) lineHeight = std::max(lineHeight, each.item->height() + BAR_GAP / 2);
  double x = 0;
  int line = 0;
  for (const BarRowItem& each : _barRow) {
    if (lineOf(each.term) != line) x = 0;
    line = lineOf(each.term);
    Sprite& item = *each.item;
    // Puts the item's middle on the line, not its top edge, so that bars and signs of different
    // heights are level.
    item.setY(line * lineHeight - middleOf(item));
    // Lines of bars begin at one edge, whatever their labels need.
    item.setX(look().inLines && x == 0 ? 0 : item.x() + x - item.bounds().left());
    // Read after the item has moved. The bounds include labels and buttons, so the next item
    // starts clear of them.
    x = item.bounds().right() + BAR_GAP;
  }
}

// Rows that would reach the tray move closer together, and become smaller if that is not enough.
void PartsTask::arrange(double seconds) {
  // The bars are placed first because the sizes of the rows, measured below, depend on it.
  placeBarRow();
  double y = _wp ? std::max(look().top + UNDER_PROBLEM, WordProblemController::BOTTOM) : look().top;
  if (!_shownRows.empty() && _shownRows.front()->ownBounds().width > BETWEEN_BUTTONS) y = std::max(y, UNDER_BUTTONS);
  const auto gaps = static_cast<double>(_shownRows.size()) - 1;
  double height = 0;
  for (const auto& row : _shownRows) height += row->ownBounds().height;
  // Two rows with 500 of height together, starting at 150, have 554 - 150 - 10 = 394 left, so the
  // scale is 394 / 500 = 0.788 and the gap is the remaining 10. With 300 of height they keep their
  // size, and the gap is rowGap, but at most 104.
  const double most = std::min(1.0, (LOWEST - y - gaps * LEAST_GAP) / height);
  const double gap = gaps > 0 ? std::min(look().rowGap, (LOWEST - y - height * most) / gaps) : 0;
  for (const auto& row : _shownRows) {
    const Rect box = row->ownBounds();
    // The limit of height is common to all rows, that of width is the row's own: a row that is too
    // wide shrinks alone.
    const double scale = std::min(most, (Stage::WIDTH - 2 * MARGIN) / box.width);
    // A row that is still transparent takes its height at once and fades in there. One that can be
    // seen glides from where it stands.
    if (row->alpha() == 0) row->setY(y - box.y * scale);
    // The box is measured in the row's own unscaled coordinates, so its offsets are multiplied by
    // the new scale to bring its centre to the middle of the stage.
    tween(*row, seconds)
        .x(roundHalfUp(Stage::WIDTH / 2 - box.centre().x * scale))
        .y(y - box.y * scale)
        .scale(scale)
        .alpha(1)
        .ease(Ease::SineIn);
    y += box.height * scale + gap;
  }
}

// The row of numbers makes room.
double PartsTask::showBars() {
  // Reading the flag also clears it, so a second call returns 0 and doesn't list the row twice.
  // The first returns 0.5 seconds, longer than the 0.3 that the rows take to move.
  if (!std::exchange(_barsHidden, false)) return 0;
  _helpRow->setVisible(true);
  // Inserted at the front, because arrange stacks the rows in this order from the top and the bars
  // belong above the numbers.
  _shownRows.insert(_shownRows.begin(), _helpRow);
  _taskView.moveCheckButtonDown(CHECK_LOWER);
  arrange(ROW_SECONDS);
  return 0.5;
}

void PartsTask::addPartsWord() {
  std::string word = NumberSpeech::partsWord(_terms[amount()].answers().front().denominator);
  // Not every denominator need have a word, and taking the first letter of an empty one would be
  // undefined.
  if (word.empty()) return;
  // British pupils hear it so.
  if (word == "fourths" && NumberSpeech::isSpokenIn("british")) word = "quarters";
  word.front() = static_cast<char>(word.front() - 'a' + 'A');
  _partsWord = _holder->add(make<TextField>(word, TextFieldStyle{.colour = 0xFFFF99, .size = 64}));
  _partsWord->setFilter("shadow", shadow(1, 90, 0, 1, 2));
  // Transparent like a new row, so the arrange at the end of buildRows sets its height and fades
  // it in. As it is appended last, it stands below the other rows.
  _partsWord->setAlpha(0);
  _shownRows.push_back(_partsWord);
}

// --- The pupil's hand. ---

void PartsTask::onHitTest(const HitTest& drop) {
  if (!drop.item && drop.numerator && drop.denominator) {
    // Set before allFills is asked, since that accepts no untouched bar in CUT.
    _touched = true;
    loadBarsMade();
    // A change can alter the size of a bar and its row, so the rows are fitted again.
    arrange(REGROUP_SECONDS);
    showCheck(allFills());
    return;
  }
  AbstractType::onHitTest(drop);
}

void PartsTask::onValuesChanged() {
  loadNumbersHeld();
  followNumbers();
}

// The check may speak of them, or of several together. Of a mixed number the wholes are spoken before the rest.
void PartsTask::loadBarsMade() const {
  for (const Bar& bar : _bars) {
    if (!bar.plan.isMade()) continue;
    const Parts made = bar.now();
    AudioController::loadInBackground(fractions::speech::soundsOf(made));
    // For a bar showing 7/4 this loads 3/4 as well.
    if (made.wholes() > 0)
      AudioController::loadInBackground(fractions::speech::soundsOf({made.rest(), made.denominator}));
    if (const auto all = madeOf(bar.plan.term)) AudioController::loadInBackground(fractions::speech::soundsOf(*all));
  }
}

void PartsTask::loadNumbersHeld() const {
  for (std::size_t i = 0; i < _tiles.size(); ++i) {
    // Signs are skipped because their answers() is empty, and heldIn takes the first answer.
    if (!_tiles[i]->isFill() || !_tiles[i]->completeFill() || _terms[i].kind == Term::Kind::Sign) continue;
    const auto sounds = fractions::speech::soundsOf(heldIn(i));
    AudioController::loadInBackground(sounds);
  }
}

bool PartsTask::isSum() const {
  return _taskType == type::ADD || _taskType == type::COMPLETE_SUM || _taskType == type::SUBTRACT ||
         _taskType == type::COMPLETE_DIFFERENCE;
}

bool PartsTask::buildsBars() const {
  return std::any_of(_bars.begin(), _bars.end(), [](const Bar& bar) { return bar.plan.isMade(); });
}

// A bar to be cut may have the right parts from the start; there is still something to do.
bool PartsTask::allFills() {
  return (_taskType != type::CUT || _touched) && AbstractType::allFills() &&
         std::all_of(_bars.begin(), _bars.end(), [](const Bar& bar) { return bar.plan.isComplete(bar.now()); });
}

bool PartsTask::isCorrect() {
  return (_taskType != type::CUT || _touched) && AbstractType::isCorrect() &&
         std::none_of(_bars.begin(), _bars.end(), [this](const Bar& bar) { return isWrong(bar); });
}

// How a fraction is spread over several bars is up to the pupil.
bool PartsTask::isWrong(const Bar& bar) const {
  if (!bar.plan.isMade() || bar.plan.isRight(bar.now())) return false;
  if (!bar.plan.isShare) return true;
  // A bar that isn't right by itself can still be right together with the others of its term: 2/4
  // and 3/4 make 5/4.
  Amount made;
  for (const Bar& share : _bars) {
    if (share.plan.term != bar.plan.term) continue;
    const auto [painted, parts] = share.now();
    // One share cut into parts that its plan doesn't allow makes the answer wrong, even if the sum
    // would fit.
    if (!share.plan.allowsCut(parts)) return true;
    made = made + Amount{painted, parts};
  }
  const Parts answer = _terms[bar.plan.term].answers().front();
  return !made.equals({answer.numerator, answer.denominator});
}

fractions::Parts PartsTask::heldIn(std::size_t term) const {
  const auto& tile = _tiles.at(term);
  const Parts answer = _terms[term].answers().front();
  if (!tile->isFill()) return answer;
  const auto parts = tile->parts();
  if (parts.size() > 1) {
    // Without a denominator nobody knows yet how long its parts are.
    const int denominator = toInt(parts.back()->written());
    return denominator < 1 ? Parts{0, 1} : Parts{toInt(parts.front()->written()), denominator};
  }
  const std::string number = tile->written();
  // A single number is changed into parts of the answer's size: 0.3 where the answer has tenths is
  // 0.3 * 10 = 3, so 3/10. Rounding absorbs the inexactness of floating point, and 0.25 becomes
  // 3/10 too. An empty tile counts as 0.
  return {toInt(roundHalfUp((number.empty() ? 0 : toNumber(number)) * answer.denominator)), answer.denominator};
}

void PartsTask::followNumbers() {
  // showNumbers finds tiles by the index of the term, so it can't run without them.
  if (_barsFollow && !_tiles.empty()) showNumbers();
}

// A fraction above one whole has several bars: the last one shows what the others can't.
void PartsTask::showNumbers() {
  for (std::size_t i = 0; i < _bars.size(); ++i) {
    const std::size_t term = _bars[i].plan.term;
    // Bars that the pupil makes are left alone, or a number on a tile would overwrite the work.
    if (!_tiles[term]->isFill() || _bars[i].plan.isMade()) continue;
    Parts held = heldIn(term);
    if (held.denominator > MOST_PARTS) {
      // Too many parts are drawn as the nearest hundredths: 150/200 becomes 75/100. The factor 1.0
      // makes this floating point, so nothing is cut off before rounding and the product can't
      // overflow an int.
      held = {toInt(roundHalfUp(1.0 * held.numerator * MOST_PARTS / held.denominator)), MOST_PARTS};
    }
    // At most ten wholes are drawn: 50/4 is held to 40/4.
    held.numerator = std::min(held.numerator, MOST_WHOLES * held.denominator);
    for (std::size_t k = 0; k < i; ++k) {
      if (_bars[k].plan.term == term) held.numerator -= held.denominator;
    }
    // 11/4 on two bars shows 4/4 on the first; the second has one whole taken off by the loop
    // above and shows the remaining 7/4.
    const bool last = i + 1 == _bars.size() || _bars[i + 1].plan.term != term;
    if (!last) held.numerator = std::min(held.numerator, held.denominator);
    _bars[i].view->setParts(held);
  }
  arrange(REGROUP_SECONDS);
}

}  // namespace om
