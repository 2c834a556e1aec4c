/*
 * Checks a calculation that stands in columns, either with dots or with the written method. For
 * the dots, the steps of columnProof are played: cards first pass between the columns and are
 * collected in _above, then the dots of the place are paired off. Units with the item ABOVE are
 * looked up in that list, so its order has to match the order of the steps. restoreCards empties
 * it again.
 */
#include <algorithm>

#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/DotCardsColumnController.hpp"

// The check of columns: the dots go from one to the next, or the written method is shown.
namespace om {

namespace {

constexpr double FLIGHT = 1.5;
constexpr double FADE = 0.5;
constexpr double PAUSE = 0.5;
constexpr double ABOVE_SCALE = 0.5;
constexpr double ABOVE_GAP = 10;

}  // namespace

void DotCardsColumnController::taskCheckingSequence() {
  using Check = CardTask::Check;
  switch (task().check) {
    case Check::Dots:
      // There are exchanges only when the numbers are filled digit by digit. They make way for the
      // cards that will stand above the columns.
      if (_exchanges) _exchanges->show(false);
      prove();
      return;
    case Check::DotsOfTheRest:
      return checkByDots();
    case Check::Method:
      return checkMethod();
    default:
      return completeCheck();
  }
}

Sequence DotCardsColumnController::prove() {
  const auto values = shownValues();
  const auto steps = task().takesAway() ? columnProof::takeAway(values, task().byColumns) : columnProof::add(values);
  for (const columnProof::Step& step : steps) {
    // The passes are waited for one by one: the dots paired off afterwards, and even those of the
    // next pass, may be on a card that has only just been laid.
    for (const auto& passed : step.passed) {
      co_await pass(passed);
    }
    co_await markTaken(step.dots);
    const double counted = show(step.dots);
    co_await (counted + PAUSE);
  }
  endProof(steps.empty() ? std::vector<DotProof::Unit>() : steps.back().dots.alone);
}

std::vector<Ref<Dot>> DotCardsColumnController::dotsAt(std::size_t position, Place place) const {
  if (position != columnProof::ABOVE) return columnOf("cards")->dotsAt(position, place);
  // Joins the dots of all cards of the place in the order they were laid. A loan lays a card with
  // one dot, so dot 1 of the tens is on the second ten that came down.
  std::vector<Ref<Dot>> dots;
  for (const auto& card : _above) {
    const auto own = card->dots(place);
    dots.insert(dots.end(), own.begin(), own.end());
  }
  return dots;
}

// Ten that are counted go up as one; one that is needed comes down and opens.
double DotCardsColumnController::pass(const columnProof::Passed& passed) {
  const SentenceColumn& column = *columnOf("cards");
  const auto dots = dotsOf(passed.dots);
  const auto card = make<DotView>(columnMethod::amountOf(passed.count, passed.card));
  const bool down = passed.comesDown();
  const double counted = count(*this, static_cast<int>(dots.size()), COUNT_DOTS,
                               [dots](int number, double) { dots[static_cast<std::size_t>(number)]->light(); });
  after(counted, [this, dots, card, down, passed, row = column.row(), middle = column.middleOf(passed.column)] {
    // The new card starts out at the last dot counted, while the row is the common frame for both.
    const Rect from = dots.back()->boundsIn(*row);
    for (const auto& dot : dots) {
      // A dot that came down stays visible but crossed out; those that went up as one vanish.
      if (down)
        dot->crossOut();
      else
        tween(*dot, FADE).alpha(0);
    }
    row->add(card);
    card->setPosition(from.centre().x - card->width() / 2, from.centre().y - card->height() / 2);
    const double width = card->width() * ABOVE_SCALE;
    const double height = card->height() * ABOVE_SCALE;
    // Cards of the same place stand side by side: each one already there moves the new one left by
    // its scaled width.
    const auto beside = std::count_if(_above.begin(), _above.end(), [&](const auto& other) {
      return other->cards().front()->place() == passed.card;
    });
    _above.push_back(card);
    tween(*card, FLIGHT)
        .scale(ABOVE_SCALE)
        .position(middle - width / 2 - static_cast<double>(beside) * width, -height - ABOVE_GAP)
        .then([card, down] {
          // It opens only after landing, and the time returned below allows for that: 1.5 seconds
          // of flight, and Dot::SECONDS more on the way down.
          if (down) card->cards().front()->open(0);
        });
  });
  return counted + FLIGHT + (down ? Dot::SECONDS : 0);
}

void DotCardsColumnController::checkMethod() {
  // A help row that follows the other one can't disagree, so it isn't compared.
  if (!helpRowFollows() && !rowsAgree()) return completeCheck(say("matchCards"));
  const double revealed = task().revealsRow ? animateHelpRow() : 0;
  after(revealed, [this] { showMethod(); });
}

void DotCardsColumnController::showMethod() {
  if (!isCorrect()) return completeCheck();
  _exchanges->show(false);
  // Both columns have to exist; layoutFlaw turns down a task with this check that lacks one.
  _method = make<WrittenMethod>(*columnOf("cards"), *columnOf("numbers"), task().takesAway());
  _method->play([this] { onMethodEnd(); });
}

// The pupil can do nothing meanwhile; should a value be gone all the same, the dots tell where.
void DotCardsColumnController::onMethodEnd() {
  if (isCorrect()) return completeCheck();
  refuse(_method->surplus(), "sumNotCorrectTryAgain");
}

double DotCardsColumnController::restoreCards() {
  const double cleared = _method ? _method->clear() : 0;
  // The list is emptied at once, though the cards still fade, so that the next check counts its
  // cards from 0 again.
  for (const auto& card : std::exchange(_above, {})) tween(*card, FADE).alpha(0).thenRemove();
  if (_exchanges) _exchanges->show(true);
  // The fading and the base class's moves run at the same time, so the longer of them counts.
  return std::max(DotCardsController::restoreCards(), cleared);
}

}  // namespace om
