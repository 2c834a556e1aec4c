/*
 * Plays a calculation with bars as a chain of timed steps, first on the left side, then on the
 * right. work() stacks a place or lays what is taken over it, combine() turns the outcome into new
 * bars, settle() goes on to the next place, and finishSide() changes sides or calls _done. The
 * steps share the columns of the row, _onLeft and _borrowed, and go on through after(), so the
 * seconds have to suit the moves before them. A side that comes to less than zero stops the chain
 * in _failed instead.
 */
#include "controller/task/types/numberBars/checking/Regrouping.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr double MOVE = CheckTimes::MOVE;
constexpr double PAUSE = CheckTimes::PAUSE;
constexpr double GAP = Constants::BAR_SPACER;
constexpr double PLACE_GAP = 2 * Constants::BAR_SPACER;
constexpr double ONES_OVERLAP = Constants::BAR_STACKING_ONES_Y_SPACER;
constexpr double TENS_RIGHT = Constants::BAR_STACKING_TENS_X_SPACER;
constexpr double TENS_DOWN = Constants::BAR_STACKING_TENS_Y_SPACER;
constexpr double HUNDREDS_RIGHT = Constants::BAR_STACKING_HUNDREDS_X_SPACER;
constexpr double HUNDREDS_DOWN = 2;
constexpr double RED = 1;  // seconds for which it is looked at

double rightOf(const BarController& bar) { return bar.x() + bar.width(); }
double tensOf(const BarController& bar) { return cut(bar.intValue() / 10.0); }
// Hundreds have no next place and get themselves back, so callers turn off at hundreds before they
// ask.
Place next(Place place) { return place == Place::Ones ? Place::Tens : Place::Hundreds; }

}  // namespace

Regrouping::Regrouping(CheckingRow& row, std::function<void()> done, std::function<void()> failed)
    : _row(row), _done(std::move(done)), _failed(std::move(failed)) {}

void Regrouping::start() {
  _onLeft = true;
  work(Place::Ones);
}

double Regrouping::layOut(const BarSide& side, double x) {
  for (const Place place : {Place::Hundreds, Place::Tens, Place::Ones}) {
    const auto bars = side.at(place).bars();
    for (const auto& bar : bars) {
      tween(*bar, MOVE).x(x);
      x += bar->width() + GAP;
    }
    // With the GAP after the last bar this makes PLACE_GAP between places. Two bars of width 10
    // laid from 0 stand at 0 and 10 + GAP, and 20 + 3 * GAP is returned.
    if (!bars.empty()) x += GAP;
  }
  return x;
}

void Regrouping::work(Place place) {
  // Taking away times itself, as it may have to open a hundred and begin again; adding returns the
  // seconds to wait.
  if (side().subtracts) return subtract(place);
  const double seconds = place == Place::Ones ? stackOnes() : place == Place::Tens ? stackTens() : stackHundreds();
  after(seconds, [this, place] { combine(place); });
}

// Every bar stands on the one below it.
double Regrouping::stackOnes() {
  const BarColumn& ones = side().at(Place::Ones);
  if (!ones.base || ones.stackers.empty()) return 0;
  const auto& foot = ones.base->bar;
  double y = foot->y();
  for (const auto& [bar, value] : ones.stackers) {
    // y is the top of the bar below. Less the height of this bar it is the new top, and
    // ONES_OVERLAP lets the two overlap a little.
    y -= bar->height() - ONES_OVERLAP;
    tween(*bar, MOVE).position(foot->x(), y);
  }
  if (foot->value() != "0") return 2 * MOVE;
  // The stacking has ended after MOVE, so no tween still sets the y that dropZero() changes at
  // once.
  after(2 * MOVE, [this] { dropZero(); });
  return 3 * MOVE;
}

// A zero at the foot has nothing to show; the others come down to the line.
void Regrouping::dropZero() {
  const BarColumn& ones = side().at(Place::Ones);
  ones.base->bar->setVisible(false);
  for (const auto& [bar, value] : ones.stackers) {
    bar->setY(bar->y() + ones.base->bar->height() - ONES_OVERLAP + 2);
  }
}

// Tens lie in front of one another, a little to the right and down.
double Regrouping::stackTens() {
  const BarColumn& tens = side().at(Place::Tens);
  if (!tens.base || tens.stackers.empty()) return PAUSE;
  const auto& foot = tens.base->bar;
  // Behind a foot of 30 the first bar begins three TENS_RIGHT further right, one for each of its
  // tens.
  double x = foot->x() + TENS_RIGHT * tensOf(*foot);
  double y = foot->y() + foot->getYAdjust() + 2 * TENS_DOWN;
  for (const auto& [bar, value] : tens.stackers) {
    tween(*bar, MOVE).position(x, y).delay(MOVE);
    x += TENS_RIGHT * tensOf(*bar);
    y += 2 * TENS_DOWN + bar->getYAdjust();
  }
  return MOVE + PAUSE;
}

double Regrouping::stackHundreds() {
  const BarColumn& hundreds = side().at(Place::Hundreds);
  if (!hundreds.base || hundreds.stackers.empty()) return 0;
  double x = hundreds.base->bar->x();
  double y = hundreds.base->bar->y();
  for (const auto& [bar, value] : hundreds.stackers) {
    x += HUNDREDS_RIGHT;
    y += HUNDREDS_DOWN;
    tween(*bar, MOVE).position(x, y).delay(MOVE);
  }
  return 2 * MOVE;
}

void Regrouping::subtract(Place place) {
  // A bar lent to the place before must not count here: the cover methods and replaceStack() take
  // a set _borrowed for part of this column.
  _borrowed = nullptr;
  BarColumn& column = side().at(place);
  // This comes first because mustBorrow() reads the base.
  if (!column.base) {
    after(PAUSE, [this, place] { combine(place); });
    return;
  }
  if (mustBorrow(place)) {
    const BarColumn& above = side().at(next(place));
    const bool hasTen = above.base && above.base->value > 0;
    if (place == Place::Ones && !hasTen && side().at(Place::Hundreds).base) {
      // In 105 - 7 there is no ten: the 100 becomes tens, and the second subtract() finds them and
      // lends one, which leaves 90 and 15 ones.
      openHundred();
      after(MOVE + PAUSE, [this, place] { subtract(place); });
      return;
    }
    if (!hasTen) return markRed(place, PAUSE);  // it can't be done; the sum will show it
    borrow(place);
  }
  const double seconds = place == Place::Ones ? coverOnes() : place == Place::Tens ? coverTens() : coverHundreds();
  markRed(place, seconds);
}

// Hundreds have nothing above them to borrow from. Equal values don't borrow either: 7 from 7
// leaves 0, but 7 from 3 needs a ten.
bool Regrouping::mustBorrow(Place place) {
  const BarColumn& column = side().at(place);
  return place != Place::Hundreds && column.base->value < column.stackedValue();
}

// There is no ten to open: a hundred becomes ten of them first.
void Regrouping::openHundred() {
  BarColumn& hundreds = side().at(Place::Hundreds);
  BarColumn& tens = side().at(Place::Tens);
  const auto hundred = hundreds.base->bar;
  const int left = hundreds.base->value - 100;
  // A tens base found here has the value 0; its bar would stay in the row beside the new one.
  if (tens.base) tens.base->bar->leave();
  hundred->leave();
  Point at = hundred->position();
  hundreds.base.reset();
  if (left > 0) {
    hundreds.base = BarEntry{_row.addBar(left, at), left};
    at.x = rightOf(*hundreds.base->bar) + PLACE_GAP;
  }
  tens.base = BarEntry{_row.addBar(100, at), 100};
  const double end = layOut(side(), hundreds.base ? hundreds.base->bar->x() : at.x);
  if (_onLeft) layOutRight(end);
}

// One of the next place comes over and makes ten of this one.
void Regrouping::borrow(Place place) {
  const int worth = place == Place::Ones ? 10 : 100;
  BarColumn& column = side().at(place);
  BarColumn& above = side().at(next(place));
  const auto opened = above.base->bar;
  const int left = above.base->value - worth;
  opened->leave();
  Point from = opened->position();
  if (left > 0) {
    above.base = BarEntry{_row.addBar(left, opened->position()), left};
    above.base->bar->setY(above.base->bar->yOnLine());
    if (place == Place::Ones) from.x = rightOf(*above.base->bar);
  } else if (above.stackers.empty()) {
    above.base.reset();
  } else {
    // In 112 - 15 the ones take the only ten. The tens keep a base of 0, so that subtract() can
    // borrow the hundred for them: 100 - 10 = 90, and 12 - 5 = 7 for the ones.
    above.base = BarEntry{_row.addBar(0, opened->position(), 0), 0};  // something is still to be taken from it
  }
  _borrowed = _row.addBar(worth, from);
  const auto& foot = column.base->bar;
  if (place == Place::Ones) {
    _borrowed->setY(_borrowed->yOnLine());
    tween(*_borrowed, MOVE).position(foot->x(), foot->y() - _borrowed->height() + ONES_OVERLAP).delay(PAUSE);
  } else {
    const Point beside{foot->x() + TENS_RIGHT * tensOf(*foot), foot->y() + foot->getYAdjust() + TENS_DOWN};
    tween(*_borrowed, MOVE).position(beside.x, beside.y).delay(PAUSE);
  }
  // Only the value grows; the foot still shows its old number and _borrowed the rest. So
  // tensOf(*foot) counts the tens drawn in the foot, without the lent ones.
  column.base->value += worth;
}

// What is taken away covers the column from its foot upwards.
double Regrouping::coverOnes() {
  const BarColumn& ones = side().at(Place::Ones);
  const auto& foot = ones.base->bar;
  // A lent bar arrives after PAUSE + MOVE; what is to cover it sets out only then.
  const double wait = _borrowed ? PAUSE + MOVE : PAUSE;
  // Starts at the bottom edge: for a foot at y = 100 of height 50 that is 150, and a bar of height
  // 20 comes to 130 + ONES_OVERLAP.
  double y = foot->y() + foot->height();
  for (const auto& [bar, value] : ones.stackers) {
    bar->toFront();
    y -= bar->height() - ONES_OVERLAP;
    tween(*bar, MOVE).position(foot->x(), y).delay(wait);
  }
  return PAUSE + MOVE;
}

double Regrouping::coverTens() {
  const BarColumn& tens = side().at(Place::Tens);
  const auto& foot = tens.base->bar;
  if (!_borrowed) {
    for (const auto& [bar, value] : tens.stackers) tween(*bar, MOVE).x(foot->x()).delay(PAUSE);
    return PAUSE + MOVE;
  }
  double x = foot->x() + TENS_RIGHT * tensOf(*foot);
  double y = tens.stackers.front().bar->y();
  for (const auto& [bar, value] : tens.stackers) {
    bar->toFront();
    tween(*bar, MOVE).position(x, y).delay(PAUSE + MOVE);
    x += TENS_RIGHT * tensOf(*bar);
    y += TENS_DOWN + bar->getYAdjust();
  }
  return PAUSE + MOVE;
}

double Regrouping::coverHundreds() {
  const BarColumn& hundreds = side().at(Place::Hundreds);
  if (hundreds.stackers.empty()) return PAUSE;
  double x = hundreds.base->bar->x();
  for (const auto& [bar, value] : hundreds.stackers) {
    tween(*bar, MOVE).position(x, hundreds.base->bar->y()).delay(MOVE);
    x += bar->width();
  }
  return MOVE + PAUSE;
}

void Regrouping::markRed(Place place, double seconds) {
  after(seconds, [this, place] {
    for (const auto& [bar, value] : side().at(place).stackers) bar->turnRed();
    after(RED, [this, place] { combine(place); });
  });
}

void Regrouping::combine(Place place) {
  const int sum = side().combined(place);
  // A bar alone is its own result, and an empty place has none; neither needs new bars or a wait.
  if (side().at(place).stackers.empty()) return settle(place, 0);
  if (side().subtracts && sum < 0) return _failed();
  if (place == Place::Hundreds) return finishSide(combineHundreds(sum));

  const int most = place == Place::Ones ? 10 : 100;
  const auto& base = side().at(place).base;
  double x = rightOf(*base->bar);
  // Adding keeps a stack of up to 10 in the ones or 100 in the tens as it is: 7 + 3 stays, 7 + 5
  // is replaced.
  if (sum > most || side().subtracts) {
    x = replaceStack(place, sum);
  }
  if (_onLeft) followFrom(place, x + PLACE_GAP);
  settle(place, PAUSE);
}

// New bars that show what the stack comes to take its place; returns the x behind them.
double Regrouping::replaceStack(Place place, int sum) {
  BarColumn& column = side().at(place);
  const auto foot = column.base->bar;
  const auto parts = resultParts(sum, place);
  double x = foot->x();
  double column_y = BarController::BASE_LINE;
  Ref<BarController> bar;
  for (const int part : parts) {
    bar = _row.addBar(part, {foot->x(), 0}, 0);
    double target = bar->yOnLine();
    if (!side().subtracts) {
      // Sums begin piled up from the line, where the stack stands, and then slide apart to their
      // places.
      column_y -= roundHalfUp(bar->height());
      bar->setY(column_y);
    } else {
      // The difference shows at the top of what it was taken from.
      if (place == Place::Ones) {
        target = roundHalfUp(BarController::BASE_LINE - foot->height()) - (_borrowed ? _borrowed->height() : 0);
      }
      bar->setY(target);
    }
    tween(*bar, MOVE).position(x, target).alpha(1);
    x += bar->width() + PLACE_GAP;
    // All but the last part go to the next place: if 14 ones come as 10 and 4, the 10 is carried
    // and the 4 becomes the base.
    if (part != parts.back()) carry(place, bar, part);
  }
  // Before the column is cleared, as fadeOut() takes the bars from it.
  fadeOut(column);
  column.stackers.clear();
  column.base = BarEntry{bar, parts.back()};
  const int limit = place == Place::Ones ? 10 : 100;
  if (!side().subtracts && parts.back() > limit) {  // 20 ones are two tens, and no ones
    column.base.reset();
    carry(place, bar, parts.back());
  }
  return x - PLACE_GAP;
}

void Regrouping::carry(Place place, const Ref<BarController>& bar, int value) {
  BarColumn& above = side().at(next(place));
  // Without a base the carried bar becomes one and stays where replaceStack() sent it. Otherwise
  // it waits behind the last bar until work() stacks it.
  if (!above.base) {
    above.base = BarEntry{bar, value};
    return;
  }
  const auto& last = above.stackers.empty() ? above.base->bar : above.stackers.back().bar;
  tween(*bar, MOVE).x(rightOf(*last) + (place == Place::Ones ? PLACE_GAP : GAP));
  above.stackers.push_back({bar, value});
}

double Regrouping::combineHundreds(int sum) {
  BarColumn& hundreds = side().at(Place::Hundreds);
  const auto foot = hundreds.base->bar;
  const auto result = _row.addBar(sum, foot->position(), 0);
  fadeOut(hundreds);
  hundreds.stackers.clear();
  hundreds.base.reset();
  // 100 - 100 leaves no base; the result is not faded in and only gives the x from which the rest
  // follows.
  if (sum > 0) {
    tween(*result, MOVE).alpha(1);
    hundreds.base = BarEntry{result, sum};
  }
  followFrom(Place::Hundreds, rightOf(*result) + PLACE_GAP);
  return MOVE;
}

void Regrouping::fadeOut(const BarColumn& column) {
  auto bars = column.bars();
  // A lent bar belongs to no column and would stay visible.
  if (_borrowed) bars.push_back(_borrowed);
  for (const auto& bar : bars) tween(*bar, MOVE).alpha(0);
}

// The lower places of the side close up to x, and on the left the other side follows.
void Regrouping::followFrom(Place place, double x) {
  for (const Place lower : {Place::Tens, Place::Ones}) {
    const BarColumn& column = side().at(lower);
    // This needs Place to rise from ones to hundreds: for Tens only the ones move, for Ones
    // nothing does.
    if (lower >= place || !column.base) continue;
    const double way = x - column.base->bar->x();
    for (const auto& bar : column.bars()) tween(*bar, MOVE).x(bar->x() + way);
    x += column.base->bar->width() + PLACE_GAP;
  }
  if (_onLeft) layOutRight(x);
}

void Regrouping::layOutRight(double x) {
  tween(*_row.equals, 1).x(x);
  x = layOut(_row.right, x + _row.equals->width() + PLACE_GAP);
  // Half the length to the left brings the middle of a row that starts at 0 to x = 0.
  tween(*_row.container, 1).x(-(x - GAP) / 2);
}

// A difference comes down to the line; then the next place follows.
void Regrouping::settle(Place place, double pause) {
  if (place == Place::Hundreds) return finishSide(pause);
  const auto& base = side().at(place).base;
  if (side().subtracts && base) tween(*base->bar, pause).y(base->bar->yOnLine()).delay(pause);
  // A difference waits for one pause and sinks during another, hence twice the time.
  after(side().subtracts ? 2 * pause : pause, [this, place] { work(next(place)); });
}

void Regrouping::finishSide(double pause) {
  if (!_onLeft) {
    after(pause, _done);
    return;
  }
  // The side changes only after the pause, as side() goes by _onLeft.
  after(pause, [this] {
    _onLeft = false;
    work(Place::Ones);
  });
}

}  // namespace om
