/*
 * Runs a task in which a number line and a sentence stand together, one of them to be worked on by
 * the pupil and the other as a help that may be hidden. init() loads the sounds first, then
 * buildRows() puts up the line, the sentence and what belongs on the line. After that _drawn
 * decides the way: where it exists, checking, errors and hints compare or show its landings; where
 * it does not, they are left to the fill-ins of AbstractType. landings() holds the right ticks for
 * all of this.
 */
#include "controller/task/types/numberLines/NumberLinesController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/NumberSpeech.hpp"
#include "controller/task/TaskFlaws.hpp"
#include "controller/task/types/Blanks.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/GeneralUtil.hpp"
#include "view/task/TaskView.hpp"

// The line with its sentence, what the pupil does with them, and the hints.
namespace om {

namespace {

constexpr double HALF_TILE = 32;
// The fractions of a sentence lie between those of the line and the tray.
constexpr double FRACTION_SCALE = 0.7;
constexpr double HALF_FRACTION = 49;
constexpr double UNDER_FRACTIONS = 180;
constexpr double WIDE_GAP = 30;  // between fractions or decimals

}  // namespace

void NumberLinesController::init() {
  AbstractType::init();
  loadSounds(sounds(), [this] {
    buildRows();
    taskReady();
  });
}

std::string NumberLinesController::flaw() const {
  if (std::string flaw = valueFlaw(); !flaw.empty()) return flaw;
  if (std::string flaw = sentenceFlaw(); !flaw.empty()) return flaw;
  std::string missing = missingEntry(_definition.data, {"endPoints", "steps"});
  if (!missing.empty()) return missing;
  // The checks further down use _scale without asking, so a missing one must be reported here.
  // sentenceFlaw() has run before this and cannot count on a scale.
  if (!_scale) return "has endPoints or steps of which no line can be drawn";
  const auto isLine = [](const DisplayRow& row) { return row.kind == "numberLine"; };
  // Must come before anything that calls lineRow(), which takes for granted that there is such a
  // row.
  if (std::none_of(_displayArray.begin(), _displayArray.end(), isLine)) return "has no numberLine in its displayArray";
  const auto isBroken = [](const Token& token) { return Amount::isMark(token.first()); };  // 1/0
  if (std::any_of(_taskArray.begin(), _taskArray.end(), isBroken)) return "has a broken fraction";
  // The pupil fills one of the rows; the other one helps.
  const auto asking = std::count_if(_displayArray.begin(), _displayArray.end(),
                                    [this](const DisplayRow& row) { return hasBlanks({row}, _taskArray.size()); });
  const bool marks = _taskType == lineType::MARK && asking == 0;  // a mark knows itself what it asks for
  if (asking != 1 && !marks) return "must have blanks in one of its rows";
  if (_taskType <= lineType::MARK && !isLineFilled()) return "must have its blanks on the line";
  if (_taskType != lineType::LABELS && _taskArray.size() < 3) return "has a taskArray that is too short";
  constexpr auto NO_TICK = "asks for something that has no tick of its own on the line";
  const auto blanks = tickLabels().blanks;
  // Blanks are kept by tick. A value without a tick adds none, and two positions on the same tick
  // share one, so in both cases there are fewer blanks than fills.
  if (_taskType == lineType::LABELS && blanks.size() != lineRow().fills.size()) return NO_TICK;
  const auto cover = [this](const auto& one, const auto& next) {
    constexpr double LEAST = HALF_TILE / 4;
    // Neighbours need 8 between them. With 125 ticks the spacing is about 7.9, so blanks on
    // adjoining ticks are refused, while those two ticks apart pass.
    return (next.first - one.first) * _scale->spacing() < LEAST;
  };
  if (std::adjacent_find(blanks.begin(), blanks.end(), cover) != blanks.end())
    return "has blanks on its line that cover each other";
  if (!isDrawn() && asText(member(_definition.data, "sliderType")) == "none") return "has blanks, but sliderType none";
  if (!isDrawn()) return isLineFilled() && !asksOnLine() ? "must have a blank on a tick or a jump" : "";
  const auto ticks = landings(0);
  // A landing of -1 stands for a value that is not on the line, which the pupil could never reach.
  if (ticks.empty() || std::find(ticks.begin(), ticks.end(), -1) != ticks.end()) return NO_TICK;
  const bool stays = _taskType == lineType::MARK && ticks.front() == tickAt(startPosition());
  return stays ? "asks for the number from which it starts" : "";
}

std::string NumberLinesController::valueFlaw() const {
  if (asText(member(_definition.data, "representation")) != "numberLine") return "";  // fractions have equal ones
  std::vector<std::string> kinds = {"numbers", "cards"};
  // Holds for types 1, 4, 7 and so on, where the line itself may take values from the tray.
  if (_taskType % 3 == 1) kinds.emplace_back("numberLine");  // the others take points and jumps
  return trayFlaw(_displayArray, kinds, _taskArray);
}

// In a comparison it depends on the row with the blanks: on the line the pupil puts the points,
// otherwise the sentence is filled and the line only shows the numbers. Needs a line row.
bool NumberLinesController::isDrawn() const {
  return _taskType == lineType::MARK || (_taskType == lineType::COMPARISON && isLineFilled());
}

std::vector<SoundCue> NumberLinesController::sounds() {
  auto cues = displaySentenceAll();
  const auto add = [&](const std::string& number) {
    const auto spoken = NumberSpeech::toLoad(number, IN_PARTS);
    cues.insert(cues.end(), spoken.begin(), spoken.end());
  };
  for (const Token& token : _taskArray) {
    for (const auto& value : token.values()) {
      // Words and signs of the sentence are no amounts and get no number sound here.
      if (Amount::read(value)) add(value);
    }
  }
  if (_taskType != lineType::MARK) return cues;
  cues.push_back(languageCue(directionSound()));
  // The marked tick is named as its label has it: 0.50 beside 0.25.
  for (int solution = 0; solution < _maxSolutions; ++solution) add(_scale->labelAt(landings(solution).front()));
  return cues;
}

// --- Rows. ---

const DisplayRow& NumberLinesController::lineRow() const {
  // The result of the search is used unchecked: flaw() has to have refused a task without a line
  // row.
  return *std::find_if(_displayArray.begin(), _displayArray.end(),
                       [](const DisplayRow& row) { return row.kind == "numberLine"; });
}

bool NumberLinesController::isAskedOnLine(int position) const {
  return GeneralUtil::contains(lineRow().fills, position);
}

void NumberLinesController::buildRows() {
  if (writesFractions()) _rowDistance = UNDER_FRACTIONS;
  const auto& row = isLineFilled() ? _fillRow : _helpRow;
  _line = row->add(make<NumberLine>(*_scale, tickLabels()));
  placeRow(lineRow(), false);
  // Set only now, after the line has been placed, so that it is there for the sentence rows alone.
  if (writesFractions()) _rowScale = FRACTION_SCALE;
  for (const auto& display : _displayArray) {
    if (display.kind == "numberLine") continue;
    SentenceRowOptions options;
    if (scale().style() != LineScale::Style::Numbers) options.gap = WIDE_GAP;
    if (_taskType == lineType::COMPARISON) options.words = ComparisonWords::of(_taskArray, "equal", "greater", "less");
    // Bars and grids belong to no line: their sentence is written.
    addSentenceRow({display.kind == "cards" ? "cards" : "numbers", display.fills}, _taskArray, options);
    if (!lineRow().isHelp()) placeRow(display, true);
  }
  if (_displayArray.size() > 1) keepCheckButtonBelow();
  addToLine();
  onValuesChanged();
}

// A word problem moves the rows down, perhaps behind it.
void NumberLinesController::keepCheckButtonBelow() {
  constexpr double GAP = 16;
  const double end = _holder->toStage({0, rowY(true) + (writesFractions() ? HALF_FRACTION : HALF_TILE)}).y + GAP;
  // The button only ever goes down. If the row ends at 630 and the button begins at 600 it moves
  // by 30; if the row ends at 580 the difference is negative and becomes 0.
  _taskView.moveCheckButtonDown(std::max(end - _taskView.checkBtn()->boundsOnStage().y, 0.0));
}

TickLabels NumberLinesController::tickLabels() const {
  TickLabels labels{.displayPoints = asText(member(_definition.data, "displayPoints"))};
  labels.allMarks = _taskType <= lineType::COMPARISON || isDrawn();
  if (_taskType != lineType::LABELS) return labels;
  for (int position = 0; position < std::ssize(_taskArray); ++position) {
    const auto tick = tickAt(position);
    // Positions without a tick are passed over silently; flaw() finds them by counting the blanks.
    if (tick && isAskedOnLine(position)) labels.blanks[*tick] = _taskArray[static_cast<std::size_t>(position)].values();
  }
  return labels;
}

void NumberLinesController::addToLine() {
  if (_taskType == lineType::LABELS) _fillItems = _line->named();  // the others are not read out
  if (_taskType == lineType::MARK) addStart();
  if (_taskType != lineType::COMPARISON) return;
  if (isDrawn()) {
    letDraw(markRules(landings(0).size()));
  } else {
    addComparedNumbers();
  }
}

// Blanks on the line lie in another order than in the sentence.
std::vector<Ref<TypeItemController>> NumberLinesController::itemsAt(int position) const {
  if (!isLineFilled()) return AbstractType::itemsAt(position);
  if (!isAskedOnLine(position)) return {};
  // The item is looked up by its answers and not by its index: if the sentence asks for 7 and then
  // 3, the line has 3 first. Of items with equal answers the first one is taken.
  const auto answers = _taskArray.at(static_cast<std::size_t>(position)).values();
  const auto found =
      std::find_if(_fillItems.begin(), _fillItems.end(), [&](const auto& item) { return item->values() == answers; });
  if (found == _fillItems.end()) return {};
  return {*found};
}

const std::vector<Ref<TypeItemController>>& NumberLinesController::sentenceItems() const {
  return isLineFilled() ? _helpItems : _fillItems;
}

std::string NumberLinesController::answerAt(int position, int solution) const {
  if (position < 0 || position >= std::ssize(_taskArray)) return "";
  const auto& answers = _taskArray[static_cast<std::size_t>(position)].values();
  if (answers.empty()) return "";
  // A solution beyond the last answer gets the last one, so a number with a single answer serves
  // all solutions.
  return answers[std::min(static_cast<std::size_t>(solution), answers.size() - 1)];
}

std::optional<int> NumberLinesController::tickAt(int position, int solution) const {
  const auto value = Amount::read(answerAt(position, solution));
  return value ? _scale->tickOf(*value) : std::nullopt;
}

// Nothing while a wrong one is taken away.
std::optional<Amount> NumberLinesController::valueAt(int position) const {
  const auto& items = sentenceItems();
  const auto index = static_cast<std::size_t>(position);
  // A blank gives what is written in it now, a given number its answer. The index is checked
  // because a position may have no item.
  return Amount::read(index < items.size() && items[index]->isFill() ? items[index]->written() : answerAt(position));
}

// The line comes in above the sentence; a sentence comes in under the line.
double NumberLinesController::animateHelpRow() {
  if (!isHelpRowHidden()) return 0;
  if (lineRow().isHelp()) return AbstractType::animateHelpRow();
  _helpRow->setY(rowY(true));
  tween(*_helpRow, 0.3).alpha(1);
  // Longer than the fade of 0.3, so the row is fully there when this time is over.
  return 0.5;
}

// --- What the pupil does. ---

void NumberLinesController::narrationDone() {
  AbstractType::narrationDone();
  // Drawing is let in only when the narration has ended.
  if (_drawn) _drawn->take(true);
}

void NumberLinesController::letDraw(std::unique_ptr<JumpRules> rules, std::optional<int> taken) {
  // Takes a copy of the scale, so the function can be kept by the jumps without reaching back into
  // this controller.
  const auto lengthOf = [scale = *_scale](int ticks) { return scale.lengthOf(ticks); };
  constexpr double REACH = 128;  // below the line
  // The area is given from the line's own row: with a row at 200 it goes from -200 to 128, so it
  // is 328 high.
  const double above = rowY(false);
  _drawn = _line->add(
      make<DrawnJumps>(DrawnJumps::Line{_scale->xs(), lengthOf, {0, -above, Stage::WIDTH, above + REACH}, taken},
                       std::move(rules), _dragsLayer));
  // allFills() does more than answer here: it also turns the glow of the line on or off.
  _drawn->changed = [this] { showCheck(allFills()); };
  _line->askForPoints(true);
}

void NumberLinesController::fillIn(int solutionNo, const Ref<TypeItemController>& blank) {
  // Only the first missing part flies in, so a fraction needs one call for each of its numbers.
  // Nothing happens when the blank is complete.
  const auto missing = blank->missing(solutionNo);
  if (!missing.empty()) flyInto(missing.front().part, missing.front().value);
}

std::optional<int> NumberLinesController::drawnSolution() const {
  for (int solution = 0; solution < _maxSolutions; ++solution) {
    // The whole list has to match one solution; right points along with one too many fit none.
    if (_drawn->landings() == landings(solution)) return solution;
  }
  return std::nullopt;
}

bool NumberLinesController::allFills() {
  if (!_drawn) return AbstractType::allFills();
  // More landings than needed may be checked too. If the pupil takes some away again, the line
  // glows once more.
  const bool enough = _drawn->landings().size() >= leastLandings();
  _line->askForPoints(!enough);
  return enough;
}

bool NumberLinesController::isCorrect() { return _drawn ? drawnSolution().has_value() : AbstractType::isCorrect(); }

// --- Help. ---

double NumberLinesController::resetFillinsWithErrors() {
  return _drawn ? _drawn->rejectAll() : AbstractType::resetFillinsWithErrors();
}

// Where jumps are added or subtracted, a hidden sentence comes only along with other hints.
bool NumberLinesController::hintAvailable() {
  // The three sources must stay the same as in giveTaskTypeHint(), or a hint is offered that does
  // nothing.
  const bool row = helpRowIsHint() && isHelpRowHidden() && _taskType != lineType::ADDED_JUMPS &&
                   _taskType != lineType::SUBTRACTED_JUMPS;
  return row || _line->hidesLabels() || isTrayShuffled();
}

double NumberLinesController::giveTaskTypeHint() {
  // One hint at a time: the hidden row, then the hidden labels, then the order of the tray.
  if (helpRowIsHint() && isHelpRowHidden()) return animateHelpRow();
  return _line->showLabels() ? 1 : unshuffleSlider();
}

// The wrong points have been taken away: each time one more is shown from the start.
double NumberLinesController::populateNextEmptyFillin() {
  if (!_drawn) return AbstractType::populateNextEmptyFillin();
  constexpr double PAUSE = 0.5;
  ++_hintedLandings;
  after(PAUSE, [this] {
    auto right = landings(0);
    // The first call shows one landing, the second two. The minimum keeps resize() from
    // lengthening the list with zeros, which would be points on tick 0.
    right.resize(std::min(right.size(), _hintedLandings));
    _drawn->show(right);
  });
  return PAUSE;
}

}  // namespace om
