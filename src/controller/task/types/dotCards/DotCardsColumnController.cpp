/*
 * Lays a sentence out as one or two columns and leads the pupil through the blanks. layoutFlaw
 * sets the conditions on the task, addRow builds a column for each display row, and onRowsBuilt
 * places them. With digitByDigit, only the digits of one place are on offer, from the lowest open
 * place up; each change of a value runs through offerDigits, which moves _offeredPlace and swaps
 * the tray. blankFor reads the same place to decide where a digit may go.
 */
#include "controller/task/types/dotCards/DotCardsColumnController.hpp"

#include <algorithm>
#include <array>
#include <utility>

#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "view/task/TaskView.hpp"

// The display, and what the pupil does with it.
namespace om {

namespace {

constexpr double COLUMN_TOP = 130;
constexpr double COLUMN_END = 520;  // above the raised tray
constexpr double COLUMN_GAP = 40;   // from the middle of the stage
constexpr double ROW_SECONDS = 0.3;

// For each of its solutions.
std::vector<std::string> methodSounds(const Sentence& sentence, bool takesAway) {
  // The token with the most values sets the number of solutions; a token with fewer repeats its
  // last one. With 2 answers and fixed numbers, the numbers are the same in both rounds.
  std::size_t solutions = 1;
  for (const Token& token : sentence) solutions = std::max(solutions, token.values().size());
  std::vector<std::string> files;
  for (std::size_t solution = 0; solution < solutions; ++solution) {
    std::vector<std::string> numbers;
    // Every other token is a number, and the last of these is the answer.
    for (std::size_t i = 0; i < sentence.size(); i += 2) {
      const auto& values = sentence[i].values();
      numbers.push_back(values[std::min(solution, values.size() - 1)]);
    }
    const std::string answer = numbers.back();
    numbers.pop_back();
    const auto more = columnSpeech::filesOf(numbers, answer, takesAway);
    files.insert(files.end(), more.begin(), more.end());
  }
  return files;
}

// The tray with the digits of one place.
std::vector<std::string> trayFor(int place) {
  static const std::array<std::vector<std::string>, 7> TRAYS = {{{".001s", "x.01"},
                                                                 {".01s", "x.1"},
                                                                 {".1s", "x1"},
                                                                 {"1s", "x10"},
                                                                 {"0", "10s", "x100"},
                                                                 {"0", "100s", "x1000"},
                                                                 {"0", "1000s", "x10000"}}};
  // The lowest place has index 0, so the ones are at 3. A place outside the seven throws.
  return TRAYS.at(static_cast<std::size_t>(place - static_cast<int>(Place::Thousandths)));
}

// There is a blank for each place of the first answer.
bool haveSamePlaces(const Token& answers) {
  const auto placesOf = [](const std::string& value) { return std::pair(value.size(), value.find('.')); };
  return std::all_of(answers.values().begin(), answers.values().end(),
                     [&](const std::string& value) { return placesOf(value) == placesOf(answers.first()); });
}

}  // namespace

// Numbers with the operation's sign between them stand over "=", and the answer under it.
std::string DotCardsColumnController::layoutFlaw() const {
  // The text returned names what is wrong with the task; an empty one means that it fits.
  constexpr auto NO_COLUMN = "has a sentence that can't stand in a column";
  const std::size_t size = _taskArray.size();
  // The shortest sentence has a number, the equals sign and the answer. An even size would put a
  // sign at one end.
  if (size < 3 || size % 2 == 0 || _taskArray[size - 2] != Token("=")) return NO_COLUMN;
  const std::string sign = task().takesAway() ? "-" : "+";
  for (std::size_t i = 0; i < size; ++i) {
    const bool isNumberPlace = i % 2 == 0;
    // Numbers belong at even positions and signs at odd ones, so the two conditions being equal
    // means that the token is of the wrong kind.
    if (isNumberPlace == _taskArray[i].isSign()) return NO_COLUMN;
    // i + 2 < size leaves out the equals sign: of five tokens only the one at 1 is compared with
    // the operation.
    if (!isNumberPlace && i + 2 < size && task().isSum() && _taskArray[i] != Token(sign))
      return "has a sentence of another taskType";
  }
  // Blanks are positions in the sentence, so an odd one would be a sign. Negative ones are let
  // through.
  const auto isNumber = [](int blank) { return blank % 2 == 0 || blank < 0; };
  const auto asksForNumbers = [&](const DisplayRow& row) {
    return std::all_of(row.fills.begin(), row.fills.end(), isNumber);
  };
  if (!std::all_of(_displayArray.begin(), _displayArray.end(), asksForNumbers)) return "asks for a sign in a column";
  if (task().digitByDigit && !std::all_of(_taskArray.begin(), _taskArray.end(), haveSamePlaces))
    return "has answers of several lengths for one blank";
  const bool hasBoth = hasRow("cards") && hasRow("numbers");
  return hasBoth || task().check != CardTask::Check::Method ? "" : "must have cards and numbers in its displayArray";
}

void DotCardsColumnController::init() {
  _taskView.moveCheckButtonDown();
  DotCardsController::init();
}

void DotCardsColumnController::onRemovedFromStage() {
  // Both are let go before the base class cleans up.
  _exchanges = nullptr;
  _method = nullptr;
  DotCardsController::onRemovedFromStage();
}

std::vector<SoundCue> DotCardsColumnController::checkSounds() {
  auto sounds = DotCardsController::checkSounds();
  if (task().check != CardTask::Check::Method) return sounds;
  // Covers every solution, because it isn't known beforehand which one the pupil will lay.
  const auto method = languageCues(methodSounds(_taskArray, task().takesAway()));
  sounds.insert(sounds.end(), method.begin(), method.end());
  return sounds;
}

void DotCardsColumnController::addRow(const DisplayRow& display) {
  const bool help = isHelpRow(display);
  // Rows have to be added in the order of _displayArray, since placeColumns uses one index for
  // both lists. The items are copied into the help or fill list, and columnWith later finds the
  // column by comparing them.
  _columns.emplace_back(help ? _helpRow : _fillRow, display, _taskArray,
                        SentenceColumn::Options{.digitByDigit = task().digitByDigit,
                                                .minuendExchanges = task().digitByDigit && task().takesAway()});
  (help ? _helpItems : _fillItems) = _columns.back().items();
}

void DotCardsColumnController::onRowsBuilt() {
  placeColumns();
  if (!task().digitByDigit) return;
  _exchanges = make<Exchanges>(_columns, task().takesAway());
  // One above the highest place differs from any that can be offered, so the first call of
  // offerDigits always brings a tray if a digit is open.
  _offeredPlace = static_cast<int>(Place::Thousands) + 1;  // none yet
}

// Their equals bars stand on one line. Two columns share the stage; a hidden one waits beside it.
void DotCardsColumnController::placeColumns() {
  _firstRowY = COLUMN_TOP;
  const double top = firstRowY();
  double line = 0;
  for (std::size_t i = 0; i < _columns.size(); ++i) {
    Sprite& row = isHelpRow(_displayArray[i]) ? *_helpRow : *_fillRow;
    const Rect size = row.ownBounds();
    // Two columns get half the stage each, less 80 for the gaps.
    const double room = _columns.size() > 1 ? Stage::WIDTH / 2 - 2 * COLUMN_GAP : Stage::WIDTH;
    // A column is only ever made smaller, by whichever of width and height needs it more.
    row.setScale(std::min({1.0, room / size.width, (COLUMN_END - top) / size.bottom()}));
    line = std::max(line, top + _columns[i].equalsY());
  }
  // A second loop is needed, as the common line is known only when all columns have their scale.
  // While the help row is hidden, the other column stands in the middle as if alone.
  const bool alone = _columns.size() == 1 || _hiddenRow;
  for (std::size_t i = 0; i < _columns.size(); ++i) {
    Sprite& row = isHelpRow(_displayArray[i]) ? *_helpRow : *_fillRow;
    const double middle = Stage::WIDTH / 2;
    const double width = row.width();
    row.setY(line - _columns[i].equalsY());
    row.setAlpha(0);
    if (_displayArray[i].isHelp()) {
      // Fully beyond the left edge, from where animateHelpRow brings it in.
      row.setX(-width - 10);
      continue;
    }
    row.setX(alone ? middle - width / 2 : i == 0 ? middle - COLUMN_GAP - width : middle + COLUMN_GAP);
    tween(row, ROW_SECONDS).alpha(1).ease(Ease::SineIn);
  }
}

void DotCardsColumnController::arrange(double /*seconds*/) {
  for (auto& column : _columns) column.arrange();
}

double DotCardsColumnController::animateHelpRow() {
  // Returns 0 if the row is already there, so callers may wait for the result in either case.
  if (!isHelpRowHidden()) return 0;
  const double middle = Stage::WIDTH / 2;
  tween(*_helpRow, ROW_SECONDS).alpha(1).x(middle - COLUMN_GAP - _helpRow->width()).ease(Ease::SineIn);
  // The column in the middle moves right to make room for the one that comes in from the left.
  tween(*_fillRow, ROW_SECONDS).x(middle + COLUMN_GAP).ease(Ease::SineIn);
  // A little longer than the 0.3 seconds that the rows move.
  return 0.5;
}

// Null when the display has no such column, which callers must rule out before they use it.
const SentenceColumn* DotCardsColumnController::columnOf(const std::string& kind) const {
  const auto found = std::find_if(_columns.begin(), _columns.end(),
                                  [&](const SentenceColumn& column) { return column.kind() == kind; });
  return found == _columns.end() ? nullptr : &*found;
}

const SentenceColumn* DotCardsColumnController::columnWith(const Items& items) const {
  const auto found = std::find_if(_columns.begin(), _columns.end(),
                                  [&](const SentenceColumn& column) { return column.items() == items; });
  return found == _columns.end() ? nullptr : &*found;
}

// --- Values. ---

std::vector<std::string> DotCardsColumnController::valuesOf(const Items& items) const {
  const auto* const column = columnWith(items);
  return column == nullptr ? std::vector<std::string>() : column->values();
}

// A number that is filled digit by digit has several items at one position. Without a matching
// column or outside the sentence there are none.
DotCardsColumnController::Items DotCardsColumnController::itemsAt(int position) const {
  const auto* const column = columnWith(_fillItems);
  if (column == nullptr || position < 0 || position >= std::ssize(_taskArray)) return {};
  return column->itemsAt(static_cast<std::size_t>(position));
}

void DotCardsColumnController::follow(TypeItemController& item, const std::string& value) const {
  item.setValuesWithZeroes({value});
}

// Of a number that is filled digit by digit only the digit whose turn it is, which may be one that was just lifted.
Ref<TypeItemController> DotCardsColumnController::blankFor(const SliderItemController& value) {
  auto open = blanks();
  // With the tens on offer and a ones digit lifted, the lowest open place is the ones and wins. If
  // no place is open, the offered one still counts.
  const int next = std::min(_offeredPlace, lowestOpenPlace());
  std::erase_if(open, [next](const auto& blank) { return blank->placeValue() != next; });
  return mostCovered(open, value);
}

void DotCardsColumnController::onValuesChanged() {
  // Has to come first: it may empty higher digits, and the base class should see the values after
  // that.
  offerDigits();
  DotCardsController::onValuesChanged();
}

int DotCardsColumnController::lowestOpenPlace() const {
  // Stays one above the thousands when every blank is filled, which offerDigits and blankFor take
  // as none open.
  int lowest = static_cast<int>(Place::Thousands) + 1;
  for (const auto& digit : blanks()) {
    if (!digit->completeFill()) lowest = std::min(lowest, digit->placeValue());
  }
  return lowest;
}

// The digits of the lowest open place come next. Above a digit that was lost, all are to be found anew.
void DotCardsColumnController::offerDigits() {
  if (!task().digitByDigit) return;
  const int next = lowestOpenPlace();
  // The tray stays as it is while the place is the same, and also when all digits are filled.
  if (next == _offeredPlace || next > static_cast<int>(Place::Thousands)) return;
  for (const auto& digit : blanks()) {
    // If the ones are lost while the hundreds are on offer, the tens are emptied too: a carry or
    // loan from the ones could change them.
    if (digit->placeValue() > next) digit->emptyFill();
  }
  offerPlace(next);
}

void DotCardsColumnController::offerPlace(int place) {
  // The place is stored before the columns and the tray change, so that blankFor already fits the
  // new digits.
  _offeredPlace = place;
  for (auto& column : _columns) column.showDigitsUpTo(place);
  _dispatcher.dispatchEvent(TaskEvent::RESET_SLIDER_CONTENTS, trayFor(place));
}

}  // namespace om
