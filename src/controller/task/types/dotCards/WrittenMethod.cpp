/*
 * Plays the written method on two columns at once, one with cards and one with numbers, while it
 * is spoken. The constructor reads the numbers and the answer and gets a plan of columns; show
 * then goes through them, with loans, sentence, total, carrying and the final digits in this
 * order. Each side keeps its totals and what stands above its columns by place, and later steps
 * and the spoken words look their sprites up there. lend and carry return how long their movements
 * take, so that show can wait for them. surplus needs the totals and has to be asked before clear.
 */
#include "controller/task/types/dotCards/WrittenMethod.hpp"

#include <algorithm>
#include <cmath>

#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/DecimalPointView.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {

namespace {

constexpr double PAUSE = 0.5;
constexpr double MOVE = 1;
constexpr double RISE = 6;       // of a total above the place where the answer stood
constexpr double ABOVE_GAP = 5;  // between a column and what stands above it
constexpr double ABOVE_SCALE = 0.5;

Place next(Place place, int higher) { return static_cast<Place>(static_cast<int>(place) + higher); }

double shownWidth(const TypeItemController& item) { return item.width() * item.scaleX(); }

// What has come down is ten of the lower place.
void openCard(const TypeItemController& item) {
  if (const auto dots = shownDots(item)) dots->cards().front()->open(0);
}

}  // namespace

WrittenMethod::WrittenMethod(const SentenceColumn& cards, const SentenceColumn& numbers, bool takesAway)
    : _sides{Side(cards), Side(numbers)}, _takesAway(takesAway) {
  // Everything before the equals sign that is a number takes part; the answer is the last value of
  // the sentence.
  const auto values = numbers.values();
  for (const auto& value : values) {
    if (value == "=") break;
    if (isNumber(value)) _numbers.push_back(value);
  }
  _answer = values.back();
  _plan = columnMethod::written(_numbers, _answer, _takesAway);
}

void WrittenMethod::play(std::function<void()> then) { show(std::move(then)); }

// The steps go on after play has returned, so the callback is taken by value and lives as long as
// the sequence.
Sequence WrittenMethod::show(std::function<void()> then) {
  lowerAnswers();
  co_await MOVE;
  for (const columnMethod::Column& column : _plan) {
    co_await PAUSE;
    // Loans come before the sentence is put together, because its cues look up what is struck out
    // and what stands above.
    for (const columnMethod::Loan& loan : column.loans) {
      co_await lend(loan);
    }
    const double said = speak(*this, spoken(columnSpeech::sentence(column, _numbers, _takesAway), column.place));
    co_await said;
    // The total has to be there before its words are prepared, or they would find nothing to point
    // at.
    showTotal(column);
    const double told = speak(*this, spoken(columnSpeech::total(column), column.place));
    co_await told;
    if (column.carried > 0) {
      co_await carry(column);
    }
    settle(column);
  }
  co_await PAUSE;
  then();
}

// The totals take their place.
void WrittenMethod::lowerAnswers() {
  // The old height is kept for showTotal, which puts the totals there, and for clear, which brings
  // the answer back.
  for (Side& side : _sides) {
    Sprite& answer = *side.column.answer();
    side.answerY = answer.y();
    tween(answer, MOVE).y(side.answerY + side.column.lineHeight() + RISE);
  }
}

WrittenMethod::Item WrittenMethod::addItem(Side& side, const std::string& value) {
  auto item = side.column.row()->add(make<TypeItemController>(side.column.kind(), std::vector{value}));
  item->setScale(side.column.scale());
  return item;
}

// Stays in the middle of where it was.
void WrittenMethod::replace(Side& side, Item& item, const std::string& value) {
  const auto changed = addItem(side, value);
  changed->setScale(item->scaleX());
  changed->setPosition(item->x() + (shownWidth(*item) - shownWidth(*changed)) / 2, item->y());
  item->leave();
  item = changed;
}

void WrittenMethod::showTotal(const columnMethod::Column& column) {
  for (Side& side : _sides) {
    const auto total = addItem(side, columnMethod::amountOf(column.total, column.place));
    total->setPosition(side.column.middleOf(column.place) - shownWidth(*total) / 2, side.answerY - RISE);
    side.totals[column.place] = total;
    // Numbers below 1 have no card for their ones.
    const bool isLeadingZero =
        column.total == 0 && toNumber(_answer) < toNumber(columnMethod::amountOf(1, column.place));
    total->setVisible(side.column.kind() != "cards" || !isLeadingZero);
  }
}

// One unit goes to the place below. It comes from the written digit, or from what an earlier loan
// has put above that place; there a card loses a dot and a number is lowered.
double WrittenMethod::lend(const columnMethod::Loan& loan) {
  const Place place = next(loan.from, -1);
  for (Side& side : _sides) {
    const bool cards = side.column.kind() == "cards";
    const auto from = loan.written ? side.column.digitAt(0, loan.from) : side.above.at(loan.from).back();
    const auto lent = addItem(side, columnMethod::amountOf(1, loan.from));
    if (from) {
      const Rect start = from->boundsIn(*side.column.row());
      lent->setPosition(start.centre().x - shownWidth(*lent) / 2, start.y);
    }
    if (loan.written) {
      // What this digit has lent before counts too: a 5 leaves 4 the first time and 3 the second.
      side.struck.strikeOut(loan.from, StringUtil::digitAt(_numbers.front(), loan.from) - _lent[loan.from] - 1);
    } else if (cards) {
      const auto dots = shownDots(*side.above.at(loan.from).back())->dots();
      const auto last = std::find_if(dots.rbegin(), dots.rend(), [](const auto& dot) { return !dot->isCrossedOut(); });
      if (last != dots.rend()) (*last)->crossOut();
    } else {
      Item& above = side.above.at(loan.from).back();
      // A 100 above the tens is worth 10 of them, so 9 tens remain.
      const double units = toNumber(above->values().front()) / toNumber(columnMethod::amountOf(1, loan.from));
      replace(side, above, columnMethod::amountOf(toInt(roundHalfUp(units)) - 1, loan.from));
    }
    fly(side, lent, place);
  }
  // Raised only after both sides are done, because both need the same count.
  if (loan.written) ++_lent[loan.from];
  return StruckDigits::SECONDS + MOVE + Dot::SECONDS;
}

// It is seen first where it comes from.
void WrittenMethod::fly(Side& side, const Item& item, Place place) {
  // The width it will have above the column: the column's scale is taken out and the smaller one
  // put in.
  const double width = shownWidth(*item) * ABOVE_SCALE / side.column.scale();
  const double height = item->height() * ABOVE_SCALE;
  auto& above = side.above[place];
  // The first one is centred over its column, each further one goes to the left of the last. That
  // one must have arrived, since its present x is used.
  const double beside = above.empty() ? side.column.middleOf(place) - width / 2 : above.back()->x() - width - ABOVE_GAP;
  above.push_back(item);
  // When taking away, the flight waits until the digit is struck out and its remainder is seen.
  // The item fades in during the last half second before it leaves.
  const double delay = _takesAway ? StruckDigits::SECONDS : PAUSE;
  item->setAlpha(0);
  tween(*item, PAUSE).alpha(1).delay(delay - PAUSE);
  tween(*item, MOVE).position(beside, -height - ABOVE_GAP).scale(ABOVE_SCALE).delay(delay).then([this, item] {
    if (_takesAway) openCard(*item);
  });
}

// For 8 + 5 the total 13 splits: a 10 starts where the total stands and flies above the tens, and
// 3 remains.
double WrittenMethod::carry(const columnMethod::Column& column) {
  const Place up = next(column.place, 1);
  for (Side& side : _sides) {
    Item& total = side.totals.at(column.place);
    const auto carried = addItem(side, columnMethod::amountOf(column.carried, up));
    carried->setPosition(total->position());
    replace(side, total, columnMethod::amountOf(column.total - 10 * column.carried, column.place));
    fly(side, carried, up);
  }
  return PAUSE + MOVE;
}

// On paper digits are left: the total's, and the little one above the next column.
void WrittenMethod::settle(const columnMethod::Column& column) {
  // Only the number side changes: a total of 7 tens, shown as 70 until now, becomes the digit 7 in
  // the middle of its column. A carried item must have landed first, as it is replaced where it
  // stands.
  Side& numbers = _sides.back();
  Item& total = numbers.totals.at(column.place);
  replace(numbers, total, std::to_string(column.total - 10 * column.carried));
  total->setX(numbers.column.middleOf(column.place) - shownWidth(*total) / 2);
  if (column.carried > 0)
    replace(numbers, numbers.above.at(next(column.place, 1)).back(), std::to_string(column.carried));
  // The point is set once the ones are settled, provided that a total of tenths stands beside
  // them.
  if (column.place != Place::Ones || !numbers.totals.contains(Place::Tenths)) return;
  const auto point = numbers.column.row()->add(make<DecimalPointView>());
  const Item& tenths = numbers.totals.at(Place::Tenths);
  point->placeBehind(tenths->x() - DecimalPointView::ROOM, tenths->y() + tenths->height() * tenths->scaleY());
  numbers.others.push_back(point);
}

std::vector<Ref<Sprite>> WrittenMethod::meant(const columnSpeech::Word& word, Place place) const {
  using Of = columnSpeech::Word::Of;
  std::vector<Ref<Sprite>> objects;
  for (const Side& side : _sides) {
    if (word.of == Of::Above && side.above.contains(place))
      objects.insert(objects.end(), side.above.at(place).begin(), side.above.at(place).end());
    if (word.of == Of::Total && side.totals.contains(place)) objects.push_back(side.totals.at(place));
    if (word.of == Of::Sign) objects.push_back(side.column.operators().back());
    if (word.of != Of::Number) continue;
    const auto left = word.number == 0 ? side.struck.leftAt(place) : nullptr;
    // Signs stand between the numbers, so number 2 is at position 4 of the sentence. Where the
    // first number has lent, what is left of its digit is meant instead.
    const auto digit = left ? left : side.column.digitAt(2 * word.number, place);
    if (digit) objects.push_back(digit);
  }
  return objects;
}

std::vector<Spoken> WrittenMethod::spoken(const std::vector<columnSpeech::Word>& words, Place place) const {
  std::vector<Spoken> cues;
  for (const auto& word : words) {
    cues.emplace_back(languageCue(word.file), meant(word, place));
    if (word.file == "point") cues.emplace_back(SoundCue{.pause = 0.2});
  }
  return cues;
}

// Compares the dots of the calculated totals with those of the pupil's answer and stops at the
// first place that differs. With 4 dots against 6 it gives the last 2 of the longer row; nothing
// when all agree.
std::vector<Ref<Dot>> WrittenMethod::surplus() const {
  const Side& cards = _sides.front();
  const std::size_t answer = 2 * _numbers.size();
  for (const auto& [place, total] : cards.totals) {
    const auto right = shownDots(*total)->dots(place);
    const auto given = cards.column.dotsAt(answer, place);
    if (right.size() == given.size()) continue;
    const auto& longer = right.size() > given.size() ? right : given;
    return {longer.begin() + static_cast<std::ptrdiff_t>(std::min(right.size(), given.size())), longer.end()};
  }
  return {};
}

// The lists are emptied at once, while the sprites still fade out and then remove themselves. The
// returned time is how long that takes.
double WrittenMethod::clear() {
  for (Side& side : _sides) {
    tween(*side.column.answer(), MOVE).y(side.answerY);
    side.struck.restoreAll();
    for (const auto& [place, item] : side.totals) side.others.push_back(item);
    for (const auto& [place, items] : side.above) side.others.insert(side.others.end(), items.begin(), items.end());
    for (const auto& object : side.others) tween(*object, MOVE).alpha(0).thenRemove();
    side.others.clear();
    side.totals.clear();
    side.above.clear();
  }
  return MOVE;
}

}  // namespace om
