#include <algorithm>

#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"

// The check of columns: the dots go from one to the next, or the written method is shown.
namespace om {

namespace {

constexpr double FLIGHT = 1.5;
constexpr double FADE = 0.5;
constexpr double ABOVE_SCALE = 0.5;
constexpr double ABOVE_GAP = 10;

}  // namespace

const SentenceColumn* DotCardsController::columnOf(const std::string& kind) const {
  const auto found = std::find_if(_columns.begin(), _columns.end(),
                                  [&](const SentenceColumn& column) { return column.kind() == kind; });
  return found == _columns.end() ? nullptr : &*found;
}

void DotCardsController::checkInColumns() {
  using Check = CardTask::Check;
  if (_exchanges && task().check == Check::Dots) _exchanges->show(false);
  switch (task().check) {
    case Check::Dots:
      prove();
      return;
    case Check::DotsOfTheRest:
      return checkByDots();
    case Check::Method:
      if (!helpRowFollows() && !rowsAgree()) return completeCheck(say("matchCards"));
      if (task().revealsRow)
        after(animateHelpRow(), [this] { showMethod(); });
      else
        showMethod();
      return;
    default:
      return completeCheck();
  }
}

// Ten that are counted go up as one; one that is needed comes down and opens.
double DotCardsController::pass(const columnProof::Passed& passed) {
  const SentenceColumn& column = *columnOf("cards");
  const auto dots = dotsOf(passed.dots);
  const auto card = make<DotView>(columnMethod::amountOf(passed.count, passed.card));
  const bool down = passed.comesDown();
  const double counted = count(*this, static_cast<int>(dots.size()), COUNT_DOTS,
                               [dots](int number, double) { dots[static_cast<std::size_t>(number)]->light(); });
  after(counted, [this, dots, card, down, passed, row = column.row(), middle = column.middleOf(passed.column)] {
    const Rect from = dots.back()->boundsIn(*row);
    for (const auto& dot : dots) {
      if (down)
        dot->crossOut();
      else
        tween(*dot, FADE).alpha(0);
    }
    row->add(card);
    card->setPosition(from.centre().x - card->width() / 2, from.centre().y - card->height() / 2);
    const double width = card->width() * ABOVE_SCALE;
    const double height = card->height() * ABOVE_SCALE;
    const auto beside = std::count_if(_above.begin(), _above.end(), [&](const auto& other) {
      return other->cards().front()->place() == passed.card;
    });
    _above.push_back(card);
    tween(*card, FLIGHT)
        .scale(ABOVE_SCALE)
        .position(middle - width / 2 - static_cast<double>(beside) * width, -height - ABOVE_GAP)
        .then([card, down] {
          if (down) card->cards().front()->open(0);
        });
  });
  return counted + FLIGHT + (down ? Dot::SECONDS : 0);
}

void DotCardsController::showMethod() {
  if (!isCorrect()) return completeCheck();
  _exchanges->show(false);
  _method = make<WrittenMethod>(*columnOf("cards"), *columnOf("numbers"), task().takesAway());
  _method->play([this] { onMethodEnd(); });
}

// The pupil can do nothing meanwhile; should a value be gone all the same, the dots tell where.
void DotCardsController::onMethodEnd() {
  if (isCorrect()) return completeCheck();
  refuse(_method->surplus(), "sumNotCorrectTryAgain");
}

}  // namespace om
