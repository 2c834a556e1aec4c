/*
 * Sets the two worked-out sides against each other in one of two ways that start() chooses. With
 * tens or hundreds on the left, the bars of both sides slide onto the middle of the equals sign;
 * with ones alone, a line comes down to the highest bar. Both ways lead to soundVerdict(), which
 * tells them apart by whether _line is set, and then to _done.
 */
#include "controller/task/types/numberBars/checking/SideComparison.hpp"

#include <algorithm>
#include <limits>

#include "controller/AudioController.hpp"
#include "platform/Numbers.hpp"
#include "platform/Stage.hpp"

namespace om {

namespace {

constexpr double MOVE = CheckTimes::MOVE;
constexpr double PAUSE = CheckTimes::PAUSE;
constexpr double LINE_MOVES = 2;

// A shade that darkens all above the dashed line at its foot.
Ref<Sprite> makeLine() {
  constexpr double WIDTH = 1.5 * Stage::WIDTH;
  constexpr double DASH = 20;
  constexpr double STEP = 24;
  constexpr double THICKNESS = 4;
  constexpr int DASHES = static_cast<int>(WIDTH / DASH) - 4;
  const auto line = make<Sprite>();
  line->setTakesPointer(false);
  // Drawn downwards from y = 0, so the foot is at Stage::HEIGHT, and a y of top - Stage::HEIGHT
  // brings it to top.
  line->graphics().rect({-WIDTH / 2, 0, WIDTH, Stage::HEIGHT}, fill(0, 0.3));
  const double left = -((DASHES - 1) * STEP + DASH) / 2;
  for (int i = 0; i < DASHES; ++i) {
    line->graphics().rect({left + i * STEP, Stage::HEIGHT - THICKNESS, DASH, THICKNESS}, fill(0xFFFFFF, 0.7));
  }
  return line;
}

}  // namespace

std::vector<Ref<BarController>> showingBars(const BarSide& side) {
  std::vector<Ref<BarController>> showing;
  for (const om::Place place : {om::Place::Hundreds, om::Place::Tens, om::Place::Ones}) {
    const BarColumn& column = side.at(place);
    if (column.base && column.base->value > 0) showing.push_back(column.base->bar);
    for (const auto& [bar, value] : column.stackers) {
      if (value > 0) showing.push_back(bar);
    }
  }
  return showing;
}

SideComparison::SideComparison(CheckingRow& row, bool isCorrect, std::function<void(bool)> done)
    : _row(row), _isCorrect(isCorrect), _done(std::move(done)) {}

void SideComparison::start() {
  const BarColumn& tens = _row.left.at(om::Place::Tens);
  if (tens.base || !tens.stackers.empty() || _row.left.at(om::Place::Hundreds).base) {
    meet();
  } else {
    measure();
  }
}

void SideComparison::meet() {
  const double centre = cut(_row.equals->x() + _row.equals->width() / 2);
  tween(*_row.equals, 1).alpha(0);
  for (const BarSide* const side : {&_row.left, &_row.right}) {
    const auto bars = showingBars(*side);
    // A zero beside other bars is nothing to compare; alone it stays to be seen.
    const auto& ones = side->at(om::Place::Ones).base;
    if (!bars.empty() && ones && ones->value == 0) tween(*ones->bar, MOVE).alpha(0);
    moveToMeeting(bars, centre);
  }
  after(0.1 + MOVE + PAUSE, [this] { soundVerdict(); });
}

void SideComparison::moveToMeeting(const std::vector<Ref<BarController>>& bars, double centre) {
  if (bars.empty()) return;
  // front() and back() are taken for the outer edges, so the bars have to come from left to right.
  const double first = bars.front()->x();
  const double width = bars.back()->x() - first + bars.back()->width();
  for (const auto& bar : bars) {
    _places.push_back({bar, bar->x()});
    tween(*bar, MOVE).alpha(0.5);
    // Bars that reach from x = 100 to 160 meet at a centre of 200 like this: the first goes to
    // 170, one at 130 goes to 200.
    tween(*bar, MOVE).x(centre - width / 2 + bar->x() - first).delay(MOVE);
  }
}

void SideComparison::soundVerdict() {
  AudioController::play({{.file = _isCorrect ? "barsMatch" : "barsThump"}});
  after(0.5, [this] {
    if (_line) {
      removeLine();
    } else {
      part();
    }
  });
}

void SideComparison::part() {
  // Right answers stay together; wrong ones go back to the x kept in _places.
  if (_isCorrect) return _done(true);
  for (const auto& [bar, x] : _places) tween(*bar, MOVE).x(x).alpha(1).delay(MOVE);
  after(2 * PAUSE, [this] { _done(true); });
}

double SideComparison::highestTop() const {
  // y grows downwards, so the highest bar has the least y. With no bar to show, this maximum stays
  // and BASE_LINE is returned instead.
  double top = std::numeric_limits<double>::max();
  for (const BarSide* const side : {&_row.left, &_row.right}) {
    for (const auto& bar : showingBars(*side)) top = std::min(top, bar->y());
  }
  return top == std::numeric_limits<double>::max() ? BarController::BASE_LINE : top;
}

void SideComparison::measure() {
  _line = _row.container->add(makeLine());
  _line->setY(-Stage::HEIGHT);
  tween(*_line, LINE_MOVES).y(highestTop() - Stage::HEIGHT);
  after(LINE_MOVES + 0.2, [this] { soundVerdict(); });
}

void SideComparison::removeLine() {
  if (_isCorrect) {
    _line->leave();
    // The only end that doesn't call the display of the task back.
    return _done(false);
  }
  tween(*_line, LINE_MOVES).y(-Stage::HEIGHT).thenRemove();
  // The task comes back after 1.25 seconds, while the line is still rising.
  after(1.25, [this] { _done(true); });
}

}  // namespace om
