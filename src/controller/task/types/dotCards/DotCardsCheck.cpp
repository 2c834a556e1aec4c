#include <algorithm>
#include <cmath>

#include "controller/AudioController.hpp"
#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"

// The dots show why the answer is right, or where it goes wrong.
namespace om {

namespace {

constexpr double PAUSE = 0.5;
constexpr double MOVE = 0.5;
constexpr double NUMBER_GAP = 5;  // while the cards of a side stand together
constexpr double BEFORE_EQUALS = 15;
constexpr double AFTER_EQUALS = 15;

// A number, its power of ten and the result, by their positions.
struct Scaling {
  std::size_t factor;
  std::size_t number;
  std::size_t result;
};

Scaling scalingOf(const Sentence& sentence, bool division) {
  const auto at = [&](const std::string& sign) {
    return static_cast<std::size_t>(std::find(sentence.begin(), sentence.end(), Token(sign)) - sentence.begin());
  };
  const std::size_t sign = at(division ? "÷" : "x");
  const std::size_t equals = at("=");
  return {.factor = division ? sign + 1 : sign - 1,
          .number = division ? sign - 1 : sign + 1,
          .result = sign < equals ? equals + 1 : equals - 1};
}

bool haveSameShape(const std::string& one, const std::string& other) {
  return one.size() == other.size() && one.find('.') == other.find('.');
}

}  // namespace

void DotCardsController::taskCheckingSequence() {
  if (inColumns()) return checkInColumns();
  const bool correct = isCorrect();
  switch (_taskType) {
    case 1:
      return completeCheck(narrateDisplay());
    case 2:
      animateHelpRow();
      return completeCheck(correct ? narrateDisplay() : say("matchCards"));
    case 3:
      animateHelpRow();
      return completeCheck(narrateDisplay());
    case 4: {
      const double shown = showWords();
      return completeCheck(correct ? narrateWords() : shown);
    }
    case 5: {
      animateHelpRow();
      const double shown = showWords();
      return completeCheck(correct ? narrateDisplay() : shown);
    }
    case 6:
    case 8:
    case 10:
      prove();
      return;
    case 7:
    case 9:
      return checkByDots();
    case 24:
    case 26:
      animateHelpRow();
      checkPlaces();
      return;
    case 25:
    case 30:
      animateHelpRow();
      if ((_bothRows || (_taskType == 25 && !_helpItems.empty() && !helpRowFollows())) && !rowsAgree())
        return completeCheck(say("matchCards"));
      if (_taskType == 25) {
        checkPlaces();
      } else {
        readDecimal();
      }
      return;
    default:
      return completeCheck();
  }
}

double DotCardsController::say(const std::string& comment) { return speak(*this, {languageCue(comment)}); }

// Columns are only judged: the written method is not shown yet.
void DotCardsController::checkInColumns() { completeCheck(); }

// Cards that the pupil did not lay himself show a right answer only.
void DotCardsController::checkByDots() {
  if (_bothRows ? !rowsAgree() : !isCorrect()) return completeCheck();
  after(animateHelpRow(), [this] { prove(); });
}

Ref<DotView> DotCardsController::cardsOf(std::size_t item) const {
  const auto& shown = cardItems().at(item);
  return std::dynamic_pointer_cast<DotView>(shown->fill() ? shown->fill()->item() : shown->item());
}

Ref<Dot> DotCardsController::dotOf(const DotProof::Unit& unit) const {
  auto dot = cardsOf(unit.item)->dots(unit.card).at(unit.dot);
  for (const std::size_t inner : unit.inside) dot = dot->small().at(inner);
  return dot;
}

Sequence DotCardsController::prove() {
  const auto steps = DotProof::prove(shownValues());
  const double together = takesAway() ? 0 : pushTogether();
  co_await together;
  for (const DotProof::Step& step : steps) {
    for (const auto& unit : step.opened) {
      dotOf(unit)->open(true);
      co_await Dot::SECONDS;
    }
    if (step.takesAway) {
      for (const auto& pair : step.pairs) dotOf(pair.first)->turnRed();
      for (const auto& unit : step.alone) dotOf(unit)->turnRed();
      co_await Dot::SECONDS;
    }
    const double counted = show(step);
    co_await (counted + PAUSE);
  }
  if (!DotProof::holds(steps)) {
    refuse(steps.back().alone);
  } else {
    completeCheck(isCorrect() ? narrateFinished() : restoreCards());
  }
}

// Counts the pairs, which takes the time that is the answer. With each of them the factor glows.
double DotCardsController::show(const DotProof::Step& step, std::optional<std::size_t> factor) {
  return count(*this, static_cast<int>(step.pairs.size()), COUNT_DOTS,
               [this, step, factor](int number, double seconds) {
                 if (factor) glowFor(*this, cardItems().at(*factor), seconds);
                 const auto& pair = step.pairs[static_cast<std::size_t>(number)];
                 for (const auto& dot : {dotOf(pair.first), dotOf(pair.second)}) {
                   if (step.takesAway) {
                     dot->crossOut();
                   } else {
                     dot->light();
                   }
                 }
               });
}

Sequence DotCardsController::refuse(std::vector<DotProof::Unit> alone) {
  for (const auto& unit : alone) dotOf(unit)->turnRed();
  co_await 1;
  const double reason = isCorrect() ? 0 : say("thePartsMustBeEqualToWhole");
  co_await (reason + 1);
  co_await restoreCards();
  completeCheck();
}

// The cards of each side stand together, without signs between them.
double DotCardsController::pushTogether() {
  double x = 0;
  for (const auto& item : cardItems()) {
    const std::string value = shownValue(*item);
    if (value == "=") x += BEFORE_EQUALS - NUMBER_GAP;
    if (value != "=" && !isNumber(value)) {
      tween(*item, MOVE).alpha(0);
      continue;
    }
    tween(*item, MOVE).x(x);
    x += item->width() + (value == "=" ? AFTER_EQUALS : NUMBER_GAP);
  }
  Sprite& row = *cardItems().front()->parent();
  tween(row, MOVE).x(roundHalfUp((Stage::WIDTH - (x - NUMBER_GAP) * row.scaleX()) / 2));
  return 2 * MOVE;
}

double DotCardsController::restoreCards() {
  for (std::size_t i = 0; i < cardItems().size(); ++i) {
    if (const auto cards = cardsOf(i)) cards->resetDots();
    if (!shownValue(*cardItems()[i]).empty()) tween(*cardItems()[i], MOVE).alpha(1);
  }
  arrange(MOVE);
  return MOVE;
}

double DotCardsController::narrateFinished() {
  if (_taskType != 7 && _taskType != 9 && !movesPlaces()) return PAUSE;
  return narrate(CardSpeech::sentence(currentDisplay()));
}

// --- Powers of ten: the same digits at other places. ---

double DotCardsController::tellPowerOfTen(bool glowing) {
  _ruleTold = true;
  const Scaling scaling = scalingOf(_taskArray, _division);
  const auto blanksOfNumbers = !_fillItems.empty() && _fillItems.front()->itemType() == "numbers";
  const double multiplier = toNumber(CardSpeech::quotientOf(_taskArray[scaling.factor].first()));
  std::vector<Spoken> words;
  for (const auto& file : CardSpeech::powerOfTen(multiplier, _division, blanksOfNumbers)) {
    words.emplace_back(languageCue(file));
  }
  if (glowing) {
    words[0].glowing = {cardItems().at(scaling.number)};
    words[1].glowing = {cardItems().at(scaling.factor)};
  }
  return speak(*this, words);
}

Sequence DotCardsController::checkPlaces() {
  const bool correct = isCorrect();
  const bool tells = !correct && std::exchange(_firstMistake, false);
  const double told = tells ? tellPowerOfTen(true) + PAUSE : 0;
  co_await told;
  _ruleTold = true;

  const Scaling scaling = scalingOf(_taskArray, _division);
  const auto values = shownValues();
  const std::string expected = CardSpeech::quotientOf(_taskArray[scaling.result].first());
  if (!haveSameShape(expected, values[scaling.result])) {
    co_await 2;
    completeCheck();
    co_return;
  }
  const double moved = std::log10(toNumber(values[scaling.factor]));
  const int places = std::isfinite(moved) ? toInt(roundHalfUp(_division ? -moved : moved)) : 0;
  const auto steps = DotProof::proveMoved(values, scaling.number, scaling.result, places);
  for (const DotProof::Step& step : steps) {
    const double counted = show(step, _firstMistake ? std::nullopt : std::optional(scaling.factor));
    co_await (counted + PAUSE);
  }
  if (!DotProof::holds(steps)) {
    refuse(steps.back().alone);
    co_return;
  }
  co_await (correct ? narrateFinished() : PAUSE);
  co_await restoreCards();
  completeCheck();
}

// --- A decimal. ---

double DotCardsController::speakPlaces(const std::vector<CardSpeech::Named>& words) {
  const auto cards = cardsOf(0)->cards();
  std::vector<Spoken> spoken;
  for (const auto& word : words) {
    std::vector<Ref<Sprite>> named;
    for (const auto& card : cards) {
      if (std::find(word.places.begin(), word.places.end(), card->place()) != word.places.end()) named.push_back(card);
    }
    spoken.emplace_back(languageCue(word.file), named);
  }
  return speak(*this, spoken);
}

Sequence DotCardsController::readDecimal() {
  const std::string asked = _taskArray.front().first();
  const double read = speakPlaces(CardSpeech::places(asked, shownValues().front()));
  co_await (read + 1);
  completeCheck(isCorrect() ? speakPlaces(CardSpeech::decimal(asked)) + PAUSE : 0);
}

}  // namespace om
