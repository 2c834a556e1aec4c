/*
 * Plans the row of bars and the row of numbers for a task of equal groups, and carries values
 * between them. init reads the equation, makeRows plans the rows, and planBars notes in _asked
 * what the bars ask for: the whole, the amount in a group, or the number of groups. Later steps
 * branch on _asked: put spreads one amount over the groups, allFills and onPlusMinus deal with
 * copies in a single slot, and narrowTray limits the tray. followValues rewrites a row of bars
 * that has no slot of its own.
 */
#include "controller/task/types/numberBars/EqualGroupsController.hpp"

#include <algorithm>
#include <numeric>

#include "controller/AudioController.hpp"
#include "controller/task/types/Blanks.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/TaskView.hpp"

// The rows, and what becomes of the pupil's values.
namespace om {

namespace {

constexpr int MOST_COPIES = 10;
constexpr int MOST_GROUPS = 12;        // that a dropped number can ask for
constexpr double UNDER_TWO_ROWS = 70;  // the check button
constexpr std::size_t BARS = 0;        // the row

}  // namespace

void EqualGroupsController::onAddedToStage() {
  // The buttons of a slot that takes copies raise this; onPlusMinus ignores it unless the number
  // of groups is asked for.
  _dispatcher.addEventListener(TaskEvent::SLIDER_PLUS_MINUS_CLICKED, *this, &EqualGroupsController::onPlusMinus);
  BarTaskController::onAddedToStage();
}

std::string EqualGroupsController::flaw() const {
  if (std::string flaw = BarTaskController::flaw(); !flaw.empty()) return flaw;
  for (const Sentence& sentence : _definition.subtasks) {
    const EqualGroups equation = equationOf(sentence);
    const auto isNumberAt = [&](int position) {
      return position >= 0 && position < std::ssize(sentence) &&
             isNumber(sentence[static_cast<std::size_t>(position)].first());
    };
    // A negative position means that the part is absent. Only the whole may be absent; the sign,
    // the groups and the amount must be there.
    if (equation.sign < 0 || !isNumberAt(equation.groups) || !isNumberAt(equation.amount) ||
        (equation.whole >= 0 && !isNumberAt(equation.whole)))
      return "has a sentence that does not multiply or divide";
    if (asksForGroups(equation) && toInt(sentence[static_cast<std::size_t>(equation.groups)].first()) <= 0)
      return "asks for groups, but has none";
  }
  return "";
}

// In bars, where there is no blank without a group.
bool EqualGroupsController::asksForGroups(const EqualGroups& equation) const {
  return kind() != Kind::Followed &&
         std::any_of(_displayArray.begin(), _displayArray.end(), [&](const DisplayRow& row) {
           return row.kind == "bars" && (GeneralUtil::contains(row.fills, equation.groups) ||
                                         GeneralUtil::contains(row.fills, equation.amount));
         });
}

// Bars that follow the numbers ask for nothing themselves.
bool EqualGroupsController::asksIn(const DisplayRow& row) const {
  if (row.kind != "bars") return hasBlanks({row}, _taskArray.size());
  // Worked out from _taskArray, so the answer does not depend on init having set _equation.
  const EqualGroups equation = equationOf(_taskArray);
  const auto isAsked = [&](int position) { return position >= 0 && GeneralUtil::contains(row.fills, position); };
  return kind() != Kind::Followed && (isAsked(equation.groups) || isAsked(equation.amount) || isAsked(equation.whole));
}

void EqualGroupsController::init() {
  // Set before the base's init, because makeRows and planBars read _equation. planBars only moves
  // _asked away from Whole and never back, so a new sentence has to start from Whole.
  _equation = equationOf(_taskArray);
  _asked = Asked::Whole;
  _copiesShown = 0;
  BarTaskController::init();
}

BarRows EqualGroupsController::makeRows() {
  std::vector<BarRows::Plan> plans;
  for (const DisplayRow& row : _displayArray) {
    if (row.kind == "bars") {
      // In front of the others, because slots are told apart by their row number and BARS is 0.
      plans.insert(plans.begin(), planBars(row));
    } else {
      plans.push_back({.display = row, .sentence = _taskArray, .sign = signUnderEquals()});
    }
  }
  // _rows does not hold the new rows yet. For Groups narrowTray needs only the given amount; for
  // Amount it reads a slot, so that case waits for followValues.
  if (_asked == Asked::Groups) narrowTray();
  if (plans.size() > 1) {
    _taskView.resetCheckButtonY();
    _dispatcher.dispatchEvent(TaskEvent::MOVE_CHECK_BUTTON_DOWN, UNDER_TWO_ROWS);
  }
  return {_holder, plans, _taskType};
}

BarRows::Plan EqualGroupsController::planBars(const DisplayRow& display) {
  auto values = givenValues();
  const bool groupsAsked = kind() == Kind::Plain && GeneralUtil::contains(display.fills, _equation.groups);
  if (groupsAsked) values.at(static_cast<std::size_t>(_equation.groups)) = numberText(1);  // one slot takes all copies
  BarRows::Plan plan{.display = display, .sentence = _equation.bars(values), .groups = true};
  plan.sign = EqualGroups::equalsIn(plan.sentence);
  if (display.isHelp()) return plan;

  const int size = static_cast<int>(plan.sentence.size());
  // The groups lie in [firstGroup, endOfGroups), with the whole and its "=" outside. In a row of 5
  // entries, a whole at the end gives 0 to 3, so groups at 0, 1 and 2; a whole in front gives 2 to
  // 5, so groups at 2, 3 and 4. Without "=" the groups fill the row.
  const int firstGroup = _equation.wholeFirst() ? 2 : 0;
  const int endOfGroups = _equation.wholeFirst() || _equation.equals < 0 ? size : size - 2;
  std::vector<int>& fills = plan.display.fills;
  // The positions so far count in the sentence of numbers; from here on they count in the row of
  // bars. The plan holds a copy, so display.fills can still be asked below.
  fills.clear();
  if (groupsAsked) {
    _asked = Asked::Groups;
    plan.asked = _equation.groups;
    plan.copied = valueAt(_equation.amount);
    fills = {firstGroup};
    // The slot's answer is the number of groups, while plan.copied holds the value of each copy.
    plan.sentence.at(static_cast<std::size_t>(firstGroup)) = Token(valueAt(_equation.groups));
  } else if (kind() == Kind::Plain && GeneralUtil::contains(display.fills, _equation.amount) &&
             firstGroup < endOfGroups) {
    _asked = Asked::Amount;
    plan.asked = _equation.amount;
    fills.resize(static_cast<std::size_t>(endOfGroups - firstGroup));
    std::iota(fills.begin(), fills.end(), firstGroup);
  } else if (kind() != Kind::Followed && GeneralUtil::contains(display.fills, _equation.whole)) {
    plan.asked = _equation.whole;
    fills = {_equation.wholeFirst() ? 0 : size - 1};
    // The full token goes back in, since givenValues took only the first entry of each.
    plan.sentence.at(static_cast<std::size_t>(fills.front())) =
        _taskArray.at(static_cast<std::size_t>(_equation.whole));
  } else if (kind() == Kind::Read && firstGroup < endOfGroups) {  // the last of the groups
    // If both positions are blank, the amount wins, as it comes second and overwrites plan.asked.
    for (const int position : {_equation.groups, _equation.amount}) {
      if (!GeneralUtil::contains(display.fills, position)) continue;
      plan.asked = position;
      fills = {endOfGroups - 1};
    }
  }
  return plan;
}

std::vector<std::string> EqualGroupsController::givenValues() const {
  std::vector<std::string> values;
  for (const Token& token : _taskArray) values.push_back(token.first());
  return values;
}

// Of the row of numbers.
std::vector<std::string> EqualGroupsController::pupilsValues() const {
  auto values = givenValues();
  for (const auto& slot : _rows.slots()) {
    // Slots among the bars are left out, as their positions count in another row and would
    // overwrite the wrong number.
    if (slot.row != BARS) values.at(static_cast<std::size_t>(slot.position)) = slot.held();
  }
  return values;
}

void EqualGroupsController::writeBars(const std::vector<std::string>& values) {
  const auto& slots = _rows.slots();
  const bool ownSlots = std::any_of(slots.begin(), slots.end(), [](const auto& slot) { return slot.row == BARS; });
  // Bars with slots of their own hold the pupil's work, which a rewrite would replace.
  if (ownSlots || _rows.rows().size() < 2) return;
  const Sentence bars = _equation.bars(values);
  _rows.rewrite(BARS, bars, EqualGroups::equalsIn(bars), !raised());
}

void EqualGroupsController::followValues() {
  writeBars(kind() == Kind::Followed ? pupilsValues() : givenValues());
  if (_asked == Asked::Amount) narrowTray();
}

bool EqualGroupsController::asksNumbersToo() const {
  const auto& rows = _displayArray;
  return std::any_of(rows.begin(), rows.end(), [this](const DisplayRow& row) {
    return row.kind != "bars" && hasBlanks({row}, _taskArray.size());
  });
}

// To the one value that fits, where the groups take no other. What is put together needs the whole tray.
void EqualGroupsController::narrowTray() {
  const std::string amount = valueAt(_equation.amount);
  if (StringUtil::separate(amount).size() > 1 || asksNumbersToo()) return;
  // All groups hold the same amount, so the first slot speaks for them. Once it is empty, the
  // whole tray opens again.
  const std::string value = _asked == Asked::Groups ? amount : _rows.slots().front().held();
  if (value.empty()) {
    _dispatcher.dispatchEvent(TaskEvent::ACTIVATE_SLIDER_ITEMS);
  } else {
    _dispatcher.dispatchEvent(TaskEvent::DEACTIVATE_SLIDER_ITEMS, {value});
  }
}

bool EqualGroupsController::allFills() {
  if (_asked != Asked::Groups) return BarTaskController::allFills();
  const auto& slots = _rows.slots();
  const auto& copies = slots.front();
  // One copy is enough to count as filled, even if 3 groups are asked for: the number of copies is
  // left for the check to judge.
  return !copies.placed.empty() && !copies.lacksBars() &&
         std::all_of(slots.begin() + 1, slots.end(), [](const auto& slot) { return slot.isComplete(); });
}

bool EqualGroupsController::takes(std::size_t slot, const BarController& value) {
  const auto& taker = _rows.slots().at(slot);
  if (!taker.copied.empty()) return taker.placed.size() < mostCopies();
  // A number set for the groups decides how many groups following bars show, so it is limited.
  // With 3 groups, 12 is taken and 13 refused; with 15 groups, 15 is still taken.
  const int most = std::max(MOST_GROUPS, toInt(valueAt(_equation.groups)));
  return taker.row == BARS || taker.position != _equation.groups || value.intValue() <= most;
}

void EqualGroupsController::put(const Ref<BarController>& value, std::size_t slot) {
  const auto& slots = _rows.slots();
  if (_asked == Asked::Amount && slots.at(slot).row == BARS) {
    for (std::size_t other = 0; other < slots.size(); ++other) {
      // Each further group gets a new value of the same type and number; the dropped one itself
      // goes only into the slot it was dropped on.
      if (other != slot && slots[other].row == BARS) _rows.put(makeValue(value->type(), value->value()), other);
    }
  }
  _rows.put(value, slot);
}

void EqualGroupsController::dropMissed(const Ref<BarController>& value) {
  BarTaskController::dropMissed(value);
  // The groups share one amount, so taking it out of one empties the others too.
  if (_asked == Asked::Amount) takeAllOut();
}

std::size_t EqualGroupsController::mostCopies() const {
  // At least 10, so that the limit does not give the answer away: 3 groups still allow 10 copies.
  // std::clamp needs EqualGroups::MOST to be no less than MOST_COPIES.
  return static_cast<std::size_t>(std::clamp(toInt(valueAt(_equation.groups)), MOST_COPIES, EqualGroups::MOST));
}

void EqualGroupsController::onPlusMinus(const std::string& button) {
  if (_asked != Asked::Groups) return;
  const auto& copies = _rows.slots().front().placed;
  if (button == "-" && !copies.empty()) {
    // A Ref of its own, so that the argument does not point into the list that the removal
    // shortens.
    _rows.remove(Ref<BarController>(copies.back()));
  } else if (button == "+" && copies.size() < mostCopies()) {
    addCopy();
  }
  valuesChanged();
}

void EqualGroupsController::addCopy() {
  const auto& slot = _rows.slots().front();
  AudioController::play({{.file = "dropHit"}});
  // The first copy takes the planned value, later ones that of the last copy. The index is 0
  // because the slot for copies is the first.
  put(makeValue("bars", slot.placed.empty() ? slot.copied : slot.placed.back()->value()), 0);
}

}  // namespace om
