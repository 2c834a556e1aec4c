/*
 * Turns a calculation into jumps over a number line and keeps the pupil's values, the sentence and
 * the line in step. _positions tells where the numbers stand in the task array, and form() decides
 * who fills in what; the later steps branch on it. The jumps() of the operation feed the
 * validation, the picture and the landings that count as right. addToLine() has to run before
 * values change, since it makes _jumps, and in the labelled form it also fills _blanks, through
 * which matchBlanks() keeps places for the same number alike.
 */
#include "controller/task/types/numberLines/NumberLinesOperationController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "model/TaskModel.hpp"
#include "platform/display/Stage.hpp"

// The jumps, and the values that the pupil puts on them.
namespace om {

void NumberLinesOperationController::init() {
  _firstRowY = 280;  // room for the jumps
  if (_wp) fitUnderProblem();
  NumberLinesController::init();
}

// A little smaller, so that the highest jump ends below the problem, and the sentence above the tray.
void NumberLinesOperationController::fitUnderProblem() {
  constexpr double SCALE = 0.86;
  constexpr double Y = 58;
  _holder->setScale(SCALE);
  // Centred across the stage: the scale frees 14% of the width, so 7% goes to the left.
  _holder->setPosition(Stage::WIDTH * (1 - SCALE) / 2, Y);
}

// --- The calculation. ---

NumberLinesOperationController::Form NumberLinesOperationController::form() const {
  // The types of an operation come in threes: 10 and 13 are labelled, 12 and 15 hidden. For 11 and
  // 14 it depends on whether the pupil fills in the line or the sentence.
  if (_taskType % 3 == 1) return Form::Labelled;
  if (_taskType % 3 == 0) return Form::Hidden;
  return isLineFilled() ? Form::Drawn : Form::Watched;
}

std::string NumberLinesOperationController::sentenceFlaw() const {
  const auto isANumber = [this](int position) { return Amount::read(answerAt(position)).has_value(); };
  // all_of is true for an empty list, so that is ruled out first; other methods call back() on
  // _positions.
  const bool isCalculation = !_positions.empty() && std::all_of(_positions.begin(), _positions.end(), isANumber);
  return isCalculation ? "" : "has a taskArray that is no calculation";
}

std::string NumberLinesOperationController::flaw() const {
  if (std::string flaw = NumberLinesController::flaw(); !flaw.empty()) return flaw;
  if (form() == Form::Hidden && isLineFilled()) return "must have its blanks in the sentence";
  JumpRules::Landings drawn;
  for (const int tick : isDrawn() ? landings(0) : JumpRules::Landings()) {
    // The expected landings are replayed one by one through the rules that the pupil draws by, so
    // a solution that these rules would refuse is found here.
    const auto next = rules()->put(drawn, tick);
    if (!next) return "asks for jumps that can't be drawn";
    drawn = *next;
  }
  const auto all = jumps(answers());
  const auto isOnLine = [this](const LineJump& jump) { return scale().holds(jump.from) && scale().holds(jump.to); };
  if (!std::all_of(all.begin(), all.end(), isOnLine)) return "has jumps that leave its line";
  return form() == Form::Labelled && !isLineFilled() ? "must have its blanks on the line" : "";
}

bool NumberLinesOperationController::asksOnLine() const {
  return !askedOnJumps().empty() || NumberLinesController::asksOnLine();
}

LineNumbers NumberLinesOperationController::answers(int solution) const {
  LineNumbers numbers;
  // The order of _positions is kept, so an index means the same number here, in the jumps, in the
  // stories and in the blanks.
  for (const int position : _positions) numbers.push_back(Amount::read(answerAt(position, solution)));
  return numbers;
}

LineNumbers NumberLinesOperationController::numbersInSentence() const {
  LineNumbers numbers;
  for (const int position : _positions) numbers.push_back(valueAt(position));
  // A mixed result is its whole until its fraction is there.
  const auto parts = sentenceItems().at(static_cast<std::size_t>(_positions.back()))->parts();
  // With the 2 of 2 1/4 in place and the fraction still open, the result counts as 2 for now.
  if (!numbers.back() && parts.size() == 3) numbers.back() = Amount::read(parts.front()->written());
  return numbers;
}

JumpRules::Landings NumberLinesOperationController::landings(int solution) const {
  JumpRules::Landings ticks;
  for (const auto& jump : jumps(answers(solution))) {
    // A jump without a point, such as the total over equal jumps, is no landing. A target between
    // two ticks becomes -1, which is no tick.
    if (jump.point != LineJump::Point::None) ticks.push_back(scale().tickOf(jump.to).value_or(-1));
  }
  return ticks;
}

// --- The line. ---

TickLabels NumberLinesOperationController::tickLabels() const {
  TickLabels labels = NumberLinesController::tickLabels();
  if (form() == Form::Watched || form() == Form::Drawn) return labels;
  const auto named = namedValues();
  if (named) {
    labels.only.emplace();
    for (const Amount& value : *named) labels.only->insert(scale().tickOf(value).value_or(-1));
  }
  // The dereference needs a number at each position, which sentenceFlaw() checks.
  const auto tick = scale().tickOf(*answers().at(numberOnTick()));
  if (form() == Form::Labelled && tick) {
    const auto position = static_cast<std::size_t>(_positions.at(numberOnTick()));
    if (isAsked(numberOnTick())) labels.blanks[*tick] = _taskArray[position].values();
    if (!named) labels.always.insert(*tick);
  }
  return labels;
}

void NumberLinesOperationController::addToLine() {
  // This returns before _jumps is made, so code that all forms share has to ask drawn() before it
  // touches _jumps.
  if (form() == Form::Drawn) return letDraw(rules());
  _jumps = line()->add(make<ShownJumps>(scale()));
  // A hidden line starts without jumps; onValuesChanged() shows them as the sentence is filled in.
  if (form() == Form::Hidden) return;
  _jumps->show(jumps(answers()), askedOnJumps());
  // Comes after show(), because the blanks are collected from the curves that it makes.
  if (form() == Form::Labelled) addBlanks();
  constexpr double DELAY = 1;
  showWithDirections(_jumps->play(DELAY));
}

double NumberLinesOperationController::giveTaskTypeHint() {
  // Asked before the base runs, since the hint itself may bring the line in.
  const bool showsLine = form() == Form::Hidden && isHelpRowHidden();
  const double seconds = NumberLinesController::giveTaskTypeHint();
  if (showsLine) _jumps->play(seconds);
  return seconds;
}

void NumberLinesOperationController::onValuesChanged() {
  NumberLinesController::onValuesChanged();
  // Takes what stands in the sentence and not the solution, so a wrong value gives wrong jumps.
  if (form() == Form::Hidden) _jumps->show(jumps(numbersInSentence()));
}

// --- Blanks on the line. ---

bool NumberLinesOperationController::isAsked(std::size_t number) const { return isAskedOnLine(_positions.at(number)); }

// How many equal jumps there are has no label: who is asked for it says how long they are.
std::vector<std::size_t> NumberLinesOperationController::askedOnJumps() const {
  std::vector<std::size_t> asked;
  if (form() != Form::Labelled) return asked;
  for (const auto& jump : jumps(answers())) {
    // If the 3 of 3 x 4 is asked, the three jumps of 4 become the blanks. A number is listed once
    // per jump, so it can occur several times.
    if (isAsked(jump.number) || (jump.countedBy && isAsked(*jump.countedBy))) asked.push_back(jump.number);
  }
  return asked;
}

// Groups the places on the line by the number that they ask for, then splits each group into
// parts. Three jumps of 1/4 give two blanks with three places each, one for the numerators and one
// for the denominators. _fillItems gets the whole places, _blanks their parts.
void NumberLinesOperationController::addBlanks() {
  std::vector<Blank> blanks(_positions.size());
  const auto& ticks = line()->labels();
  const auto onTick = std::find_if(ticks.begin(), ticks.end(), [](const auto& label) { return label->isFill(); });
  if (onTick != ticks.end()) blanks.at(numberOnTick()).places.push_back(*onTick);
  for (std::size_t i = 0; i < _jumps->jumps().size(); ++i) {
    const auto& jump = _jumps->jumps()[i];
    if (!_jumps->curve(i)->isFill()) continue;
    blanks.at(jump.number).places.push_back(_jumps->curve(i)->item());
    blanks.at(jump.number).ofEqualJumps = jump.countedBy.has_value();
  }
  for (const auto& [places, ofEqualJumps] : blanks) {
    _fillItems.insert(_fillItems.end(), places.begin(), places.end());
    if (places.empty()) continue;
    // The numerators of a fraction hold the same, and so do its denominators.
    std::vector<Blank> parts(places.front()->parts().size(), Blank{{}, ofEqualJumps});
    for (const auto& place : places) {
      // The first place sets how many parts there are; at() throws if another place of the same
      // number has fewer.
      for (std::size_t i = 0; i < parts.size(); ++i) parts[i].places.push_back(place->parts().at(i));
    }
    _blanks.insert(_blanks.end(), parts.begin(), parts.end());
  }
}

// A value that is taken out of one place leaves the others too, once it is let go elsewhere.
void NumberLinesOperationController::matchBlanks(const TypeItemController* filled) {
  // A blank that contains the filled place copies its value to its other places: a 4 dropped on
  // the second of three equal jumps also appears on the first and third. Otherwise one empty place
  // empties the whole blank, and a full blank stays as it is. Without a filled place, equal jumps
  // are emptied even when they are full.
  for (const auto& [places, ofEqualJumps] : _blanks) {
    const auto isFilled = [&](const auto& place) { return place.get() == filled; };
    const auto isEmpty = [](const auto& place) { return !place->fill(); };
    const bool takes = std::any_of(places.begin(), places.end(), isFilled);
    const bool leaves = std::any_of(places.begin(), places.end(), isEmpty) || (!filled && ofEqualJumps);
    for (const auto& place : places) {
      if (takes && place.get() != filled) {
        // Each place gets a tray value of its own, made for its own value type.
        place->replaceFill(makeTrayValue(filled->fill()->value(), place->valueType()));
      } else if (!takes && leaves && place->fill()) {
        place->setFill(nullptr);
      }
    }
  }
}

void NumberLinesOperationController::onHitTest(const HitTest& drop) {
  // The base has to place the value first, because matchBlanks() reads it from the item that took
  // it.
  NumberLinesController::onHitTest(drop);
  if (_blanks.empty()) return;
  matchBlanks(dynamic_cast<TypeItemController*>(drop.item->parent()));
  // Comes after the matching, so that values just copied or taken away are counted.
  showCheck(allFills());
}

// Equal jumps are one blank, and all of it comes at once.
void NumberLinesOperationController::fillIn(int solutionNo, const Ref<TypeItemController>& blank) {
  const bool ofEqualJumps =
      std::any_of(_blanks.begin(), _blanks.end(), [part = blank->parts().front()](const Blank& each) {
        // Looking for the first part is enough, as addBlanks() gives all parts of a number the
        // same flag.
        return each.ofEqualJumps && std::find(each.places.begin(), each.places.end(), part) != each.places.end();
      });
  if (!ofEqualJumps) return NumberLinesController::fillIn(solutionNo, blank);
  // Values fly into this one place only; onFillInComplete() then has them copied to the other
  // equal jumps.
  for (const auto& [part, value] : blank->missing(solutionNo)) flyInto(part, value);
}

void NumberLinesOperationController::onFillInComplete(const Ref<TypeItemController>& fillItem,
                                                      const Ref<SliderItemController>& value) {
  NumberLinesController::onFillInComplete(fillItem, value);
  if (!_blanks.empty()) matchBlanks(fillItem.get());
}

}  // namespace om
