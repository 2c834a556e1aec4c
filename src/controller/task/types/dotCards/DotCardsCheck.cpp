/*
 * Runs the check of a task with dot cards: the kind of check decides whether the display is read
 * out, compared, or proved by pairing off dots. The proofs are sequences that wait for seconds,
 * and helpers return how long their animation or speech takes, so that the next step starts when
 * it is over. A proof is worked out as a list of steps from the shown values and then played one
 * step at a time. The last step decides the end: dots left over lead to refuse, otherwise the
 * check is completed at once or after the cards are restored.
 */
#include <algorithm>
#include <cmath>

#include "controller/AudioController.hpp"
#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/Amount.hpp"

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

// The factor stands before the "x" but after the "÷", and the result is on the far side of the
// equals sign. In 10 x 2.5 = 25 the factor is at 0, the number at 2 and the result at 4; in 25 =
// 10 x 2.5 they are at 2, 4 and 0. The sentence must have both signs, or the positions point past
// its end.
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

// Whole numbers have no point, and find then gives npos for both, so only their lengths count.
// "2.5" and "0.25" differ.
bool haveSameShape(const std::string& one, const std::string& other) {
  return one.size() == other.size() && one.find('.') == other.find('.');
}

}  // namespace

void DotCardsController::taskCheckingSequence() {
  using Check = CardTask::Check;
  const bool correct = isCorrect();
  // This is not waited for here; the checks below begin while the row still moves.
  if (task().revealsRow) animateHelpRow();
  switch (task().check) {
    case Check::Read:
      return completeCheck(narrateDisplay());
    case Check::Match:
      return completeCheck(correct ? narrateDisplay() : say("matchCards"));
    case Check::Compare:
    case Check::CompareRead: {
      // The words are shown for a wrong answer too, but only a right one is read out.
      const double shown = showWords();
      if (!correct) return completeCheck(shown);
      return completeCheck(task().check == Check::Compare ? narrateWords() : narrateDisplay());
    }
    case Check::Dots:
      prove();
      return;
    case Check::DotsOfTheRest:
      return checkByDots();
    case Check::Places:
    case Check::Decimal:
      if (rowsShouldAgree() && !rowsAgree()) return completeCheck(say("matchCards"));
      if (task().check == Check::Places) {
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

// Both rows are the pupil's, or he fills one beside the other.
bool DotCardsController::rowsShouldAgree() const {
  return _bothRows || (task().movesPlaces() && !_helpItems.empty() && !helpRowFollows());
}

// Cards that the pupil did not lay himself show a right answer only.
void DotCardsController::checkByDots() {
  // With two rows of the pupil's, it counts that they agree, even if both are wrong; else the
  // answer itself decides. Without that the check ends and no dots are shown.
  if (_bothRows ? !rowsAgree() : !isCorrect()) return completeCheck();
  after(animateHelpRow(), [this] { prove(); });
}

// A blank gives the cards that were put into it. The cast gives null for an item that isn't made
// of dots, so item has to be the position of a number.
Ref<DotView> DotCardsController::cardsOf(std::size_t item) const {
  const auto& shown = cardItems().at(item);
  return std::dynamic_pointer_cast<DotView>(shown->fill() ? shown->fill()->item() : shown->item());
}

std::vector<Ref<Dot>> DotCardsController::dotsAt(std::size_t position, Place place) const {
  return cardsOf(position)->dots(place);
}

// Follows the path into opened dots: card Tens, dot 1, inside {3} is the fourth small dot of the
// second ten.
Ref<Dot> DotCardsController::dotOf(const DotProof::Unit& unit) const {
  auto dot = dotsAt(unit.item, unit.card).at(unit.dot);
  for (const std::size_t inner : unit.inside) dot = dot->small().at(inner);
  return dot;
}

std::vector<Ref<Dot>> DotCardsController::dotsOf(const std::vector<DotProof::Unit>& units) const {
  std::vector<Ref<Dot>> dots;
  dots.reserve(units.size());
  for (const auto& unit : units) dots.push_back(dotOf(unit));
  return dots;
}

Sequence DotCardsController::prove() {
  // The steps are worked out before anything moves, from the values as they are shown now.
  const auto steps = DotProof::prove(shownValues());
  // For a difference the cards stay where they are and the signs remain visible.
  const double together = task().takesAway() ? 0 : pushTogether();
  co_await together;
  for (const DotProof::Step& step : steps) {
    // Each unit is opened and waited for before the pairs are counted, since a pair may lie inside
    // it.
    for (const auto& unit : step.opened) {
      open(unit);
      co_await Dot::SECONDS;
    }
    co_await markTaken(step);
    const double counted = show(step);
    co_await (counted + PAUSE);
  }
  // Dots can be left over in the last step only, so that step tells how the proof ended. There may
  // be no steps at all.
  endProof(steps.empty() ? std::vector<DotProof::Unit>() : steps.back().alone);
}

// What is to be taken away is red before it goes.
double DotCardsController::markTaken(const DotProof::Step& step) {
  // The first of a pair belongs to what is taken away, the second to what it is taken from, so
  // only the first turns red. Dots that found no partner are to be taken away as well.
  if (!step.takesAway) return 0;
  for (const auto& pair : step.pairs) dotOf(pair.first)->turnRed();
  for (const auto& unit : step.alone) dotOf(unit)->turnRed();
  return Dot::SECONDS;
}

void DotCardsController::endProof(const std::vector<DotProof::Unit>& alone) {
  if (!alone.empty()) {
    refuse(dotsOf(alone), "thePartsMustBeEqualToWhole");
  } else {
    // All dots can be paired off although the answer is not accepted; then the cards just go back
    // to their places.
    completeCheck(isCorrect() ? narrateFinished() : restoreCards());
  }
}

void DotCardsController::open(const DotProof::Unit& unit) {
  const auto& cards = cardsOf(unit.item)->cards();
  const auto isItsCard = [&unit](const auto& card) { return card->place() == unit.card; };
  (*std::find_if(cards.begin(), cards.end(), isItsCard))->open(unit.dot, unit.inside);
}

// Counts the pairs, which takes the time that is the answer. With each of them the factor glows.
double DotCardsController::show(const DotProof::Step& step, std::optional<std::size_t> factor) {
  CountingSound sound = COUNT_DOTS;
  sound.down = step.takesAway;
  // The callback runs while the counting goes on, after show has returned, so it holds its own
  // copy of the step.
  return count(*this, static_cast<int>(step.pairs.size()), sound, [this, step, factor](int number, double seconds) {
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

// The arguments are taken by value because the sequence goes on after its caller has returned;
// references could be gone after the first wait.
Sequence DotCardsController::refuse(std::vector<Ref<Dot>> alone, std::string reason) {
  for (const auto& dot : alone) dot->turnRed();
  co_await 1;
  // A right answer gets no reproach, even if dots are left over, as when two rows don't match.
  const double said = isCorrect() ? 0 : say(reason);
  co_await (said + 1);
  co_await restoreCards();
  completeCheck();
}

// The cards of each side stand together, without signs between them.
double DotCardsController::pushTogether() {
  double x = 0;
  for (const auto& item : cardItems()) {
    const std::string value = shownValue(*item);
    // The gap after the last number is already in x, so 10 more make the 15 before the equals
    // sign. Other signs fade out and take no room.
    if (value == "=") x += BEFORE_EQUALS - NUMBER_GAP;
    if (value != "=" && !isNumber(value)) {
      tween(*item, MOVE).alpha(0);
      continue;
    }
    tween(*item, MOVE).x(x);
    x += item->width() + (value == "=" ? AFTER_EQUALS : NUMBER_GAP);
  }
  Sprite& row = *cardItems().front()->parent();
  // The gap after the last item doesn't count for the width. x is in the row's own measure, so it
  // is scaled before the row is centred on the stage.
  tween(row, MOVE).x(roundHalfUp((Stage::WIDTH - (x - NUMBER_GAP) * row.scaleX()) / 2));
  return 2 * MOVE;
}

double DotCardsController::restoreCards() {
  for (const auto& item : cardItems()) {
    if (const auto cards = shownDots(*item)) cards->resetDots();
    // An item without a value, such as an empty blank, keeps the alpha it has.
    if (!shownValue(*item).empty()) tween(*item, MOVE).alpha(1);
  }
  arrange(MOVE);
  return MOVE;
}

double DotCardsController::narrateFinished() {
  // Other proofs end with a short pause instead of the sentence.
  if (task().check != CardTask::Check::DotsOfTheRest && !task().movesPlaces()) return PAUSE;
  return narrate(CardSpeech::sentence(currentDisplay()));
}

// --- Powers of ten: the same digits at other places. ---

double DotCardsController::tellPowerOfTen(bool glowing) {
  _ruleTold = true;
  const Scaling scaling = scalingOf(_taskArray, task().division);
  const auto blanksOfNumbers = !_fillItems.empty() && _fillItems.front()->itemType() == "numbers";
  const double multiplier = toNumber(Amount::decimalOf(_taskArray[scaling.factor].first()));
  std::vector<Spoken> words;
  for (const auto& file : CardSpeech::powerOfTen(multiplier, task().division, blanksOfNumbers)) {
    words.emplace_back(languageCue(file));
  }
  if (glowing) {
    // The first word goes with the number and the second with its power of ten, so powerOfTen has
    // to give two words at least.
    words[0].glowing = {cardItems().at(scaling.number)};
    words[1].glowing = {cardItems().at(scaling.factor)};
  }
  return speak(*this, words);
}

Sequence DotCardsController::checkPlaces() {
  const bool correct = isCorrect();
  // The exchange is reached only for a wrong answer, so a right one doesn't use up the first
  // mistake. From the second mistake on, the rule isn't told again here.
  const bool tells = !correct && std::exchange(_firstMistake, false);
  const double told = tells ? tellPowerOfTen(true) + PAUSE : 0;
  co_await told;
  _ruleTold = true;

  const Scaling scaling = scalingOf(_taskArray, task().division);
  const auto values = shownValues();
  const std::string expected = Amount::decimalOf(_taskArray[scaling.result].first());
  // The proof is for digits that can be compared place by place. If the length or the point
  // differs, the check ends after two seconds without one.
  if (!haveSameShape(expected, values[scaling.result])) {
    co_await 2;
    completeCheck();
    co_return;
  }
  const double moved = std::log10(toNumber(values[scaling.factor]));
  // A factor of 100 moves the digits by 2 places, or by -2 in a division. Rounding removes the
  // small errors of the logarithm; a factor of 0 has no finite one and moves nothing.
  const int places = std::isfinite(moved) ? toInt(roundHalfUp(task().division ? -moved : moved)) : 0;
  const auto steps = DotProof::proveMoved(values, scaling.number, scaling.result, places);
  for (const DotProof::Step& step : steps) {
    // The factor glows only once a mistake has been made, be it this one or an earlier one.
    const double counted = show(step, _firstMistake ? std::nullopt : std::optional(scaling.factor));
    co_await (counted + PAUSE);
  }
  if (!DotProof::holds(steps)) {
    // refuse restores the cards and completes the check itself, so this sequence must end here.
    refuse(dotsOf(steps.back().alone), "thePartsMustBeEqualToWhole");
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
      // A word may stand for several places, and then all their cards glow with it; one without
      // places is said with nothing glowing.
      if (std::find(word.places.begin(), word.places.end(), card->place()) != word.places.end()) named.push_back(card);
    }
    spoken.emplace_back(languageCue(word.file), named);
  }
  return speak(*this, spoken);
}

Sequence DotCardsController::readDecimal() {
  const std::string asked = _taskArray.front().first();
  // What is shown is always read first, against the number that was asked for. The number itself
  // is said as a decimal only if the answer is right.
  const double read = speakPlaces(CardSpeech::places(asked, shownValues().front()));
  co_await (read + 1);
  completeCheck(isCorrect() ? speakPlaces(CardSpeech::decimal(asked)) + PAUSE : 0);
}

}  // namespace om
