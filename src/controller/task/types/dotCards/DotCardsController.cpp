#include "controller/task/types/dotCards/DotCardsController.hpp"

#include <algorithm>
#include <cmath>
#include <set>

#include "controller/task/types/FractionItemController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/TaskView.hpp"

// The display: cards and numbers, side by side or in columns.
namespace om {

namespace {

constexpr double GAP = 15;
constexpr double WIDE_GAP = 20;   // between numbers that stand by themselves
constexpr double SIDE_ROOM = 20;  // beside a full row
constexpr double ROW_Y = 212;     // a full row passes under the buttons in the corners
constexpr double PLACES_ROW_Y = 240;
constexpr double LOW_CHECK_BUTTON = 110;

constexpr double COLUMN_TOP = 130;
constexpr double UNDER_PROBLEM = 80;
constexpr double COLUMN_END = 520;  // above the raised tray
constexpr double COLUMN_GAP = 40;   // from the middle of the stage
constexpr double FADE = 0.3;

constexpr int GREATEST_VALUE = 10000;  // that a tray has

// A value may be wider than the blank in which it lies.
double shownWidth(const TypeItemController& item) {
  const auto value = item.fill();
  return std::max(item.width(), value && item.itemType() != "cards" ? value->width() : 0.0);
}

// Dots have places from thousands to thousandths.
bool haveDots(const Sentence& sentence) {
  constexpr std::size_t DIGITS = 4;
  constexpr int DECIMALS = 3;
  const auto hasDots = [](const std::string& value) {
    return !isNumber(value) ||
           (value.substr(0, value.find('.')).size() <= DIGITS && StringUtil::decimalPlaces(value) <= DECIMALS);
  };
  return std::all_of(sentence.begin(), sentence.end(), [&](const Token& token) {
    return std::all_of(token.values().begin(), token.values().end(), hasDots);
  });
}

// What dots would show to be wrong can't be asked for.
bool isTrue(const Sentence& sentence) {
  double difference = 0;
  double side = 1;
  double sign = 1;
  for (const Token& token : sentence) {
    if (token.first() == "=") {
      side = -1;
      sign = 1;
    } else if (token.isSign()) {
      sign = token.first() == "-" ? -1 : 1;
    } else {
      difference += side * sign * toNumber(token.first());
    }
  }
  return std::abs(difference) < 1e-9;
}

// For each of its solutions.
std::vector<std::string> methodSounds(const Sentence& sentence, bool takesAway) {
  std::size_t solutions = 1;
  for (const Token& token : sentence) solutions = std::max(solutions, token.values().size());
  std::vector<std::string> files;
  for (std::size_t solution = 0; solution < solutions; ++solution) {
    std::vector<std::string> numbers;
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

// The left edges of the items when they stand side by side, and after them the right end of the last one.
std::vector<double> sideBySide(const std::vector<Ref<TypeItemController>>& items, double gap) {
  std::vector<double> places;
  double x = 0;
  for (const auto& item : items) {
    const double width = shownWidth(*item);
    places.push_back(x + (width - item->width()) / 2);
    x += width + gap;
  }
  places.push_back(x - gap);
  return places;
}

}  // namespace

// Sums and places need cards to count; places move from the operation's sign.
bool DotCardsController::isSound() const {
  const auto isInside = [this](const char* sign) {
    const auto at = std::find(_taskArray.begin(), _taskArray.end(), Token(sign)) - _taskArray.begin();
    return at > 0 && at + 1 < std::ssize(_taskArray);
  };
  const auto isBeyond = [this](int blank) { return blank >= std::ssize(_taskArray); };
  bool hasCards = false;
  for (const DisplayRow& row : _displayArray) {
    if (std::any_of(row.fills.begin(), row.fills.end(), isBeyond)) return false;
    if (row.kind != "cards" && row.kind != "numbers") return false;
    hasCards = hasCards || row.kind == "cards";
  }
  // Something is asked for, and each of two rows that ask has values of its kind in the tray.
  const auto asks = [](const DisplayRow& row) { return !row.fills.empty() && !row.isHelp(); };
  const auto asking = std::count_if(_displayArray.begin(), _displayArray.end(), asks);
  if (asking == 0 || (asking > 1 && TaskModel::sliderType != "cardsnumbers")) return false;
  const CardTask::Operation operation = task().operation;
  if (operation != CardTask::Operation::None && !(hasCards && haveDots(_taskArray))) return false;
  if (task().isSum() && !isTrue(_taskArray)) return false;
  if (task().movesPlaces() && !(isInside("=") && isInside(task().division ? "÷" : "x"))) return false;
  return inColumns() ? isColumnSound() : !task().digitByDigit;
}

// Numbers with the operation's sign between them stand over "=", and the answer under it.
bool DotCardsController::isColumnSound() const {
  const std::size_t size = _taskArray.size();
  if (size < 3 || size % 2 == 0 || _taskArray[size - 2] != Token("=")) return false;
  const std::string sign = task().takesAway() ? "-" : "+";
  for (std::size_t i = 0; i < size; ++i) {
    const bool isNumberPlace = i % 2 == 0;
    if (isNumberPlace == _taskArray[i].isSign()) return false;
    if (!isNumberPlace && i + 2 < size && task().isSum() && _taskArray[i] != Token(sign)) return false;
  }
  std::set<std::string> kinds;
  for (const DisplayRow& row : _displayArray) {
    kinds.insert(row.kind);
    if (std::any_of(row.fills.begin(), row.fills.end(), [](int blank) { return blank % 2 != 0 && blank > 0; }))
      return false;
  }
  return task().check != CardTask::Check::Method || kinds.size() == 2;
}

void DotCardsController::init() {
  auto sounds = displaySentenceAll();
  readPowerOfTen();
  const auto more = CardSpeech::soundsOf(_taskArray, task());
  sounds.insert(sounds.end(), more.begin(), more.end());
  if (inColumns() && task().check == CardTask::Check::Method) {
    const auto method = languageCues(methodSounds(_taskArray, task().takesAway()));
    sounds.insert(sounds.end(), method.begin(), method.end());
  }
  AbstractType::init();
  _columns.clear();
  _above.clear();
  if (!_wp) _firstRowY = ROW_Y;
  if (task().movesPlaces()) _firstRowY = PLACES_ROW_Y;
  if (inColumns() || (task().movesPlaces() && task().spacious)) _taskView.moveCheckButtonDown(LOW_CHECK_BUTTON);
  loadSounds(sounds, [this] {
    build();
    taskReady();
  });
}

void DotCardsController::onRemovedFromStage() {
  _exchanges = nullptr;
  _method = nullptr;
  AbstractType::onRemovedFromStage();
}

// A fraction is written as three tokens: 1, f, 10.
void DotCardsController::readPowerOfTen() {
  if (!task().movesPlaces()) return;
  const JoinedSentence joined = joinAmounts(_taskArray);
  _taskArray = joined.tokens;
  for (DisplayRow& row : _displayArray) row.fills = joined.placesOf(row.fills);
}

void DotCardsController::build() {
  const auto hasBlanks = [](const DisplayRow& row) { return !row.fills.empty() && !row.isHelp(); };
  _bothRows = std::count_if(_displayArray.begin(), _displayArray.end(), hasBlanks) > 1;
  const auto filled = std::find_if(_displayArray.begin(), _displayArray.end(), hasBlanks);
  if (filled != _displayArray.end()) _blanks = filled->fills;
  _hiddenRow = std::any_of(_displayArray.begin(), _displayArray.end(), [](const auto& row) { return row.isHelp(); });
  for (const DisplayRow& display : _displayArray) {
    if (inColumns()) {
      addColumn(display);
    } else {
      addRow(display);
    }
  }
  for (const auto& blank : blanks()) blank->setDropLock(GREATEST_VALUE);
  if (inColumns()) placeColumns();
  if (task().digitByDigit) {
    _exchanges = make<Exchanges>(_columns, task().takesAway());
    _offeredPlace = static_cast<int>(Place::Thousands) + 1;  // none yet
  }
  onValuesChanged();
}

void DotCardsController::addRow(const DisplayRow& display) {
  SentenceRowOptions options;
  const auto& [equal, more, less] = task().words;
  if (equal && !isHelpRow(display)) options.words = ComparisonWords::of(_taskArray, equal, more, less);
  options.make = [kind = display.kind](const Token& token, const ItemOptions& item) {
    return makeItem(kind, token.values(), item);
  };
  addSentenceRow(display, _taskArray, options);
}

// Each row is closed up and centred; numbers that were listed after the cards stand beneath them, one by one.
void DotCardsController::arrange(double seconds) {
  if (inColumns()) {
    for (auto& column : _columns) column.arrange();
    return;
  }
  const Items& cards = cardItems();
  const bool spacious = task().spacious;
  const bool underCards = !spacious && !cards.empty() && _displayArray.front().kind == "cards";
  const auto cardPlaces = sideBySide(cards, GAP);
  for (const auto* const items : {&_fillItems, &_helpItems}) {
    if (items->empty()) continue;
    const bool numbers = items->front()->itemType() == "numbers";
    auto places = sideBySide(*items, numbers && spacious ? WIDE_GAP : GAP);
    double width = places.back();
    if (numbers && underCards) {
      for (std::size_t i = 0; i < items->size(); ++i) {
        places[i] = cardPlaces[i] + (cards[i]->width() - (*items)[i]->width()) / 2;
      }
      width = cardPlaces.back();
    }
    Sprite& row = items == &_fillItems ? *_fillRow : *_helpRow;
    const double scale = std::min(1.0, (Stage::WIDTH - 2 * SIDE_ROOM) / width);
    row.setScale(scale);
    tween(row, seconds).x(roundHalfUp((Stage::WIDTH - width * scale) / 2));
    for (std::size_t i = 0; i < items->size(); ++i) tween(*(*items)[i], seconds).x(places[i]);
  }
}

void DotCardsController::addColumn(const DisplayRow& display) {
  const bool help = isHelpRow(display);
  _columns.emplace_back(help ? _helpRow : _fillRow, display, _taskArray,
                        SentenceColumn::Options{.digitByDigit = task().digitByDigit,
                                                .minuendExchanges = task().digitByDigit && task().takesAway()});
  (help ? _helpItems : _fillItems) = _columns.back().items();
}

// Their equals bars stand on one line. Two columns share the stage; a hidden one waits beside it.
void DotCardsController::placeColumns() {
  const double top = COLUMN_TOP + (_wp ? UNDER_PROBLEM : 0);
  double line = 0;
  for (std::size_t i = 0; i < _columns.size(); ++i) {
    Sprite& row = isHelpRow(_displayArray[i]) ? *_helpRow : *_fillRow;
    const Rect size = row.ownBounds();
    const double room = _columns.size() > 1 ? Stage::WIDTH / 2 - 2 * COLUMN_GAP : Stage::WIDTH;
    row.setScale(std::min({1.0, room / size.width, (COLUMN_END - top) / size.bottom()}));
    line = std::max(line, top + _columns[i].equalsY());
  }
  const bool alone = _columns.size() == 1 || _hiddenRow;
  for (std::size_t i = 0; i < _columns.size(); ++i) {
    Sprite& row = isHelpRow(_displayArray[i]) ? *_helpRow : *_fillRow;
    const double middle = Stage::WIDTH / 2;
    const double width = row.width();
    row.setY(line - _columns[i].equalsY());
    row.setAlpha(0);
    if (_displayArray[i].isHelp()) {
      row.setX(-width - 10);
      continue;
    }
    row.setX(alone ? middle - width / 2 : i == 0 ? middle - COLUMN_GAP - width : middle + COLUMN_GAP);
    tween(row, FADE).alpha(1).ease(Ease::SineIn);
  }
}

}  // namespace om
