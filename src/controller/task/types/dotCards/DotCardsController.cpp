#include "controller/task/types/dotCards/DotCardsController.hpp"

#include <algorithm>
#include <set>

#include "controller/task/TrueSentence.hpp"
#include "controller/task/types/FractionItemController.hpp"
#include "controller/task/types/dotCards/CardBlanks.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/TaskView.hpp"

// The display: cards and numbers side by side.
namespace om {

namespace {

constexpr double GAP = 15;
constexpr double WIDE_GAP = 20;   // between numbers that stand by themselves
constexpr double SIDE_ROOM = 20;  // beside a full row
constexpr double ROW_Y = 212;     // a full row passes under the buttons in the corners
constexpr double PLACES_ROW_Y = 240;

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
std::string DotCardsController::flaw() const {
  const auto isInside = [this](const char* sign) {
    const auto at = std::find(_taskArray.begin(), _taskArray.end(), Token(sign)) - _taskArray.begin();
    return at > 0 && at + 1 < std::ssize(_taskArray);
  };
  if (std::string flaw = cardBlanks::valueFlaw(_definition); !flaw.empty()) return flaw;
  if (std::string flaw = rowsFlaw(); !flaw.empty()) return flaw;
  if (std::string flaw = layoutFlaw(); !flaw.empty()) return flaw;
  const bool needsCards = task().operation != CardTask::Operation::None;
  if (needsCards && !hasRow("cards")) return "has no cards in its displayArray";
  if (needsCards && !haveDots(_taskArray)) return "has a number of which there are no cards";
  if (task().isSum() && !isTrue(_taskArray)) return "has a sentence that is not true";
  const bool moves = isInside("=") && isInside(task().division ? "÷" : "x");
  return moves || !task().movesPlaces() ? "" : "has a sentence of another taskType";
}

// The sentence stands there once in each kind. Something is asked for, and the tray has values of its kind.
std::string DotCardsController::rowsFlaw() const {
  std::set<std::string> kinds;
  for (const DisplayRow& row : _displayArray) {
    if (row.kind != "cards" && row.kind != "numbers")
      return "has " + row.kind + " in its displayArray, which is neither cards nor numbers";
    if (!kinds.insert(row.kind).second) return "has two rows of a kind in its displayArray";
    const auto isBeyond = [this](int blank) { return blank < 0 || blank >= std::ssize(_taskArray); };
    if (!row.isHelp() && std::any_of(row.fills.begin(), row.fills.end(), isBeyond))
      return "has a blank beyond its sentence";
  }
  return cardBlanks::kindFlaw(_definition);
}

bool DotCardsController::hasRow(const std::string& kind) const {
  return std::any_of(_displayArray.begin(), _displayArray.end(), [&](const auto& row) { return row.kind == kind; });
}

void DotCardsController::init() {
  auto sounds = displaySentenceAll();
  readPowerOfTen();
  const auto more = checkSounds();
  sounds.insert(sounds.end(), more.begin(), more.end());
  AbstractType::init();
  if (!_wp) _firstRowY = ROW_Y;
  if (task().movesPlaces()) _firstRowY = PLACES_ROW_Y;
  if (task().movesPlaces() && task().spacious) _taskView.moveCheckButtonDown();
  loadSounds(sounds, [this] {
    build();
    taskReady();
  });
}

std::vector<SoundCue> DotCardsController::checkSounds() { return CardSpeech::soundsOf(_taskArray, task()); }

// A fraction is written as three tokens: 1, f, 10.
void DotCardsController::readPowerOfTen() {
  if (!task().movesPlaces()) return;
  const JoinedSentence joined = joinAmounts(_taskArray);
  _taskArray = joined.tokens;
  for (DisplayRow& row : _displayArray) row.fills = joined.placesOf(row.fills);
  _audReqArray = joined.placesOf(_audReqArray);
}

void DotCardsController::build() {
  const auto hasBlanks = [](const DisplayRow& row) { return !row.fills.empty() && !row.isHelp(); };
  _bothRows = std::count_if(_displayArray.begin(), _displayArray.end(), hasBlanks) > 1;
  const auto filled = std::find_if(_displayArray.begin(), _displayArray.end(), hasBlanks);
  if (filled != _displayArray.end()) _blanks = filled->fills;
  _hiddenRow = std::any_of(_displayArray.begin(), _displayArray.end(), [](const auto& row) { return row.isHelp(); });
  for (const DisplayRow& display : _displayArray) addRow(display);
  for (const auto& blank : blanks()) blank->setDropLock(GREATEST_VALUE);
  onRowsBuilt();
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

}  // namespace om
