/*
 * Builds the rows of a number-bar display, keeps track of what lies in their slots, and lays them
 * out. The constructor turns each plan into a row through makeRow(), which registers the slots;
 * put(), takeOut(), remove() and pickedUp() then change what the slots hold, but do not lay
 * anything out. That is left to arrange(), which has to follow them: it sizes the slots, spaces,
 * scales and centres the rows, aligns them with each other and finally sets the values into place.
 * Answers are read from the slots and judged by the functions of BarAnswers.
 */
#include "controller/task/types/numberBars/BarRows.hpp"

#include <algorithm>
#include <iterator>

#include "constants/Constants.hpp"
#include "controller/task/types/numberBars/BarTypes.hpp"
#include "controller/task/types/numberBars/MultiplyingBarController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

constexpr double ROW_GAP = 16;
constexpr double UNDER_BUTTONS = 50;  // plus and minus stand under the copies
constexpr double ITEM_GAP = 50;
constexpr double CLOSE_GAP = ITEM_GAP / 2;  // once the slots are filled
constexpr double GROUP_GAP = 20;
constexpr double GROUPS_TO_SIGN = 60;
constexpr double SCALE_OF_HUNDREDS = 0.95;
constexpr double BELOW_TOP_BAR = 75;  // bars in the first row leave this free

double rightOf(const Sprite& item) { return item.x() + item.width(); }
double centreOf(const Sprite& item) { return item.x() + item.width() / 2; }

void centreOn(Sprite& item, double x) { item.setX(x - item.width() / 2); }

void spread(const BarRows::Row& row, double gap) {
  double x = 0;
  for (const auto& item : row.items) {
    item->setX(x);
    x = rightOf(*item) + gap;
  }
}

void spreadGroups(const BarRows::Row& row) {
  const Sprite* before = nullptr;
  for (std::size_t i = 0; i < row.items.size(); ++i) {
    // Both sides of a sign get the wide gap. With items 100 wide, two groups stand at 0 and 120,
    // and a sign after them at 280. The sentence must have a token for each item.
    const bool atSign = row.sentence[i].isSign() || (i > 0 && row.sentence[i - 1].isSign());
    row.items[i]->setX(before == nullptr ? 0 : rightOf(*before) + (atSign ? GROUPS_TO_SIGN : GROUP_GAP));
    before = row.items[i].get();
  }
}

bool crowded(const BarRows::Row& row) {
  // Slots grow around their middle and may come near their neighbours or cover them. A gap below
  // 12.5, half of the close gap, counts as crowded.
  const auto tooClose = [](const auto& item, const auto& next) { return next->x() - rightOf(*item) < CLOSE_GAP / 2; };
  return std::adjacent_find(row.items.begin(), row.items.end(), tooClose) != row.items.end();
}

// Measured in the row's own units, before its scale; the row must have at least one item.
double widthOf(const BarRows::Row& row) { return rightOf(*row.items.back()) - row.items.front()->x(); }

void closeUp(const BarRows::Row& row) { spread(row, CLOSE_GAP); }

// The bars stay on their line.
void setScale(const BarRows::Row& row, double scale) {
  row.sprite->setScale(scale);
  // Scaling would lift the line of the bars. With a row.scale of 1, a scale of 0.5 brings the line
  // from 340 to 170 below the top, so the row moves down by 340 * 0.5 = 170.
  row.sprite->setY(row.top + (row.kind == "bars" ? BarController::BASE_LINE * (row.scale - scale) : 0));
}

// Help and hint stand beside tall bars, and beside numbers that come first.
double roomOf(const BarRows::Row& row) {
  // A row of numbers that opens the display has its top at -100 + 75 = -25, so the test for a
  // negative top finds it.
  const bool besideButtons = row.groups || (row.kind == "numbers" && row.top < 0);
  return besideButtons ? BarController::BETWEEN_BUTTONS : BarController::ROOM;
}

// A row is made smaller but not larger than its own scale: 1230 wide in a room of 984 gives 0.8.
void fit(const BarRows::Row& row) { setScale(row, std::min(row.scale, roomOf(row) / widthOf(row))); }

void centre(const BarRows::Row& row) {
  // The middle is scaled before it is taken off, so the scale must be final by now; fit() goes
  // first.
  const double middle = row.items.front()->x() + widthOf(row) / 2;
  row.sprite->setX(-roundHalfUp(middle * row.sprite->scaleX()));
}

// Their signs stand one above the other, so they are moved together. Where there is no room for that, each is centred.
void centreBoth(const BarRows::Row& a, const BarRows::Row& b) {
  const auto left = [](const BarRows::Row& row) {
    return row.sprite->x() + row.items.front()->x() * row.sprite->scaleX();
  };
  const auto right = [&](const BarRows::Row& row) { return left(row) + widthOf(row) * row.sprite->scaleX(); };
  // Both ends are taken before either row moves, so both rows shift by the same amount and their
  // signs stay aligned. From -300 to 500, each moves 100 to the left.
  const double begin = std::min(left(a), left(b));
  const double end = std::max(right(a), right(b));
  for (const auto* const row : {&a, &b}) {
    if (end - begin > BarController::ROOM) {
      centre(*row);
    } else {
      row->sprite->setX(row->sprite->x() - roundHalfUp((begin + end) / 2));
    }
  }
}

void moveTo(const BarRows::Row& row, int position, double x) {
  // x is in the units of the holder, the item's centre in those of the row, hence the scale.
  row.sprite->setX(x - centreOf(*row.items[static_cast<std::size_t>(position)]) * row.sprite->scaleX());
}

// Each number and its bars have a column of their own. Bars become smaller until there is room for all.
void putInColumns(const BarRows::Row& bars, const BarRows::Row& numbers) {
  constexpr double SMALLEST = 0.3;
  constexpr double STEP = 0.98;
  double scale = bars.sprite->scaleX();
  const double numberScale = numbers.sprite->scaleX();
  // Both rows need the same number of items. A column is as wide as the wider of the two as drawn:
  // bars of 200 at 0.5 and a number of 120 give 120, and the next column begins at 145.
  const auto widthOfColumn = [&](std::size_t i) {
    return std::max(bars.items[i]->width() * scale, numbers.items[i]->width() * numberScale);
  };
  const auto place = [&] {
    double x = 0;
    for (std::size_t i = 0; i < bars.items.size(); ++i) {
      const double width = widthOfColumn(i);
      centreOn(*bars.items[i], (x + width / 2) / scale);
      centreOn(*numbers.items[i], (x + width / 2) / numberScale);
      x += width + CLOSE_GAP;
    }
    return x - CLOSE_GAP;
  };
  double width = place();
  // The scale is found in steps, not by one division, because the gaps and the columns ruled by
  // their number do not shrink with the bars. Below 0.3 it stops, even if the row is still too
  // wide.
  for (; width > BarController::ROOM && scale > SMALLEST; width = place()) scale *= STEP;
  setScale(bars, scale);
  for (const auto* const row : {&bars, &numbers}) row->sprite->setX(-roundHalfUp(width / 2));
}

// The lowest point of any bars that may come to lie in a slot: the front of nine tens stands far below the line.
double lowestFoot(const std::vector<BarRows::Plan>& plans) {
  double lowest = 0;
  for (const auto& plan : plans) {
    for (const int position : plan.display.fills) {
      if (position < 0 || position >= std::ssize(plan.sentence)) continue;
      int value = 0;
      for (const auto& part :
           StringUtil::separate(BarAnswers::longest(plan.sentence[static_cast<std::size_t>(position)].values()))) {
        // Each place is raised to nine, since a pupil may drop other digits than the right ones:
        // 345 is measured as 900 + 90 + 9 = 999.
        value += toInt(part.empty() ? part : "9" + part.substr(1));
      }
      const BarController bars("bars", {numberText(value)}, {.scale = true});
      lowest = std::max(lowest, bars.yOnLine() + bars.ownBounds().bottom());
    }
  }
  return lowest;
}

// Whether its items have their smaller size.
bool isSmall(const std::string& kind, const std::string& value) {
  return kind == "bars" ? !StringUtil::isSign(value) : TaskModel::sliderType == "barsnumbers";
}

std::vector<BarRows::Plan> plansFor(const Sentence& sentence, const std::vector<DisplayRow>& rows) {
  // Without a comparison sign this stays -1, which later puts the rows in columns; of several
  // signs the last one counts.
  int sign = -1;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    if (sentence[i].isComparison()) sign = static_cast<int>(i);
  }
  std::vector<BarRows::Plan> plans;
  plans.reserve(rows.size());
  for (const DisplayRow& row : rows) plans.push_back({.display = row, .sentence = sentence, .sign = sign});
  return plans;
}

}  // namespace

BarRows::BarRows(const Ref<Sprite>& holder, const Sentence& sentence, const std::vector<DisplayRow>& rows, int taskType)
    : BarRows(holder, plansFor(sentence, rows), taskType) {}

BarRows::BarRows(const Ref<Sprite>& holder, const std::vector<Plan>& plans, int taskType) : _taskType(taskType) {
  double y = BarController::ROW_TOP;
  if (!plans.empty() && plans.front().display.kind == "numbers") y += BELOW_TOP_BAR;
  // The room for low bars matters just where another row follows below.
  const double foot = plans.size() > 1 ? lowestFoot(plans) : 0;
  for (const Plan& plan : plans) {
    Row& row = _rows.emplace_back(makeRow(plan));
    holder->add(row.sprite);
    row.top = y;
    const double bottom = row.sprite->ownBounds().bottom();
    // The next row starts below the deeper of what is there and what may be dropped. From -100, a
    // bottom of 340 and a foot of 360 lead to 276, or to 326 with buttons under the copies.
    y += std::max(bottom, row.kind == "bars" ? foot : 0) + ROW_GAP + (plan.copied.empty() ? 0 : UNDER_BUTTONS);
  }
  // This has to come before the loop, as fit() takes row.scale for its upper limit.
  if (_rows.size() > 1 && _hundreds && _rows.back().kind == "numbers") _rows.front().scale = SCALE_OF_HUNDREDS;
  for (const Row& row : _rows) {
    if (!row.groups && widthOf(row) > BarController::ROOM) closeUp(row);
    fit(row);
    centre(row);
  }
  // Aligning builds on the scales and positions that the loop has just set.
  alignRows();
}

BarRows::Row BarRows::makeRow(const Plan& plan) {
  const Sentence& sentence = plan.sentence;
  const auto& fills = plan.display.fills;
  // A sentence without any sign is a list, and its items get commas, except the last one and those
  // in groups.
  const bool isList = std::none_of(sentence.begin(), sentence.end(), [](const Token& token) { return token.isSign(); });
  Row row{.kind = plan.display.kind,
          .hidden = plan.display.isHelp(),
          .sprite = make<Sprite>(),
          .sentence = sentence,
          .items = {},
          .sign = plan.sign,
          .groups = plan.groups};
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    const int position = static_cast<int>(i);
    const BarOptions options{.isFill = GeneralUtil::contains(fills, position),
                             .addComma = isList && !row.groups && i + 1 < sentence.size(),
                             .scale = isSmall(row.kind, sentence[i].first())};
    const auto item = row.sprite->add(
        options.isFill && !plan.copied.empty()
            ? Ref<BarController>(make<MultiplyingBarController>(row.kind, sentence[i].values(), options))
            : make<BarController>(row.kind, sentence[i].values(), options));
    // The position must be set before addSlot(), which falls back on it where the plan names no
    // asked position.
    item->setPos(position);
    if (row.kind == "bars") item->setY(item->yOnLine());
    if (row.hidden) item->setAlpha(0);
    if (options.isFill) addSlot(item, plan);
    row.items.push_back(item);
  }
  if (row.groups) {
    spreadGroups(row);
  } else {
    spread(row, ITEM_GAP);
  }
  return row;
}

void BarRows::addSlot(const Ref<BarController>& item, const Plan& plan) {
  item->invite();
  // The row is not in _rows yet, so the present size is the index it will get.
  _slots.push_back({item, _rows.size(), plan.asked.value_or(item->pos()), item->symbols(), plan.copied});
  if (item->intValue() >= 100) _hundreds = true;
}

void BarRows::rewrite(std::size_t row, const Sentence& sentence, int sign, bool revealed) {
  Row& old = _rows.at(row);
  // Whether the row is hidden changes even if the sentence is the same and the items stay.
  old.hidden = !revealed;
  if (old.sentence == sentence || sentence.empty()) return;
  // Without fills in this plan, makeRow() registers no slots. Just the items are taken over; the
  // old sprite stays with its place and scale, and the sign comes from the caller.
  const Row written = makeRow({.display = {old.kind, {}}, .sentence = sentence, .groups = old.groups});
  old.sprite->removeAll();
  for (const auto& item : written.items) old.sprite->add(item)->setAlpha(revealed ? 1 : 0);
  old.items = written.items;
  old.sentence = sentence;
  old.sign = sign;
}

// Copies of another value are no answer.
std::string BarRows::Slot::held() const {
  if (placed.empty()) return "";
  if (copied.empty()) return placed.front()->value();
  const bool alike =
      std::all_of(placed.begin(), placed.end(), [&](const auto& copy) { return copy->value() == copied; });
  // Where copies are asked for, their number is the answer: three copies of the copied value hold
  // "3". With a different one among them it is "0", which is not empty, so the slot still counts
  // as filled.
  return alike ? numberText(static_cast<int>(placed.size())) : "0";
}

bool BarRows::Slot::lacksBars() const {
  // Bars are added to a single value that is not right yet. With 40 and 45 both accepted, a 40
  // lacks nothing; with just 45 accepted, it does.
  if (placed.size() != 1 || BarAnswers::right(answer())) return false;
  return BarAnswers::lacksBars(placed.front()->value(), copied.empty() ? longestAnswer() : copied);
}

std::vector<BarAnswers::Slot> BarRows::answers() const {
  std::vector<BarAnswers::Slot> slots;
  for (const Slot& slot : _slots) slots.push_back(slot.answer());
  return slots;
}

std::vector<Ref<BarController>> BarRows::items() const {
  std::vector<Ref<BarController>> all;
  for (const Row& row : _rows) all.insert(all.end(), row.items.begin(), row.items.end());
  return all;
}

std::vector<Ref<BarController>> BarRows::contents(const Row& row) const {
  auto shown = row.items;
  for (const Slot& slot : _slots) {
    const auto place = std::find(shown.begin(), shown.end(), slot.item);
    if (place == shown.end() || slot.placed.empty()) continue;
    // erase() returns the place behind the slot, so the values go in where it stood and the order
    // from left to right is kept. Empty slots stay in the list.
    shown.insert(shown.erase(place), slot.placed.begin(), slot.placed.end());
  }
  return shown;
}

const BarRows::Row* BarRows::rowOf(const std::string& kind) const {
  const auto row = std::find_if(_rows.begin(), _rows.end(), [&](const Row& each) { return each.kind == kind; });
  return row == _rows.end() ? nullptr : &*row;
}

const BarRows::Row* BarRows::hiddenRow() const {
  const auto row = std::find_if(_rows.begin(), _rows.end(), [](const Row& each) { return each.hidden; });
  return row == _rows.end() ? nullptr : &*row;
}

BarOptions BarRows::lookOf(const std::string& kind, const std::string& value) {
  return {.scale = isSmall(kind, value)};
}

std::optional<std::size_t> BarRows::slotFor(const BarController& dropped) const {
  std::vector<Rect> places;
  for (const Slot& slot : _slots) {
    // Slots of the other type become empty rects, so the index found is still that of the slot.
    // Bounds on the stage are compared because the two may have different parents and scales.
    places.push_back(slot.item->type() == dropped.type() ? slot.item->boundsOnStage() : Rect{});
  }
  return BarAnswers::slotFor(dropped.boundsOnStage(), places);
}

void BarRows::put(const Ref<BarController>& value, std::size_t index) {
  Slot& slot = _slots.at(index);
  value->setPos(static_cast<int>(index));
  if (!slot.copied.empty()) {
    putCopy(value, slot);
  } else {
    const std::string answer = slot.longestAnswer();
    const auto before = std::exchange(slot.placed, {value});
    if (!before.empty()) {
      const std::string held = before.front()->value();
      const bool bars = value->type() == "bars";
      // A result other than the dropped value means that both belong together: 40 held and a 5
      // dropped for 45 give 45, so the 5 takes in the 40. Either way the earlier item leaves, and
      // the new one stands for the whole.
      if (BarAnswers::afterDrop(held, value->value(), answer, bars) != value->value()) value->takeIn(held);
      before.front()->leave();
    }
    // Asked after takeIn(), since the value may have just got its last digit.
    const bool more = !BarAnswers::right(slot.answer()) && BarAnswers::lacksLastDigit(value->value(), answer);
    if (value->type() != "bars" && more) value->highlightTen();
  }
  _rows[slot.row].sprite->add(value);
}

// The first copy may have to be put together: 10 and 4 are 14.
void BarRows::putCopy(const Ref<BarController>& value, Slot& slot) const {
  // pickedUp() leaves copies in their slot, so one that comes back is already listed and must not
  // be counted twice.
  if (std::find(slot.placed.begin(), slot.placed.end(), value) != slot.placed.end()) return;
  if (slot.lacksBars()) {
    const std::string held = slot.placed.front()->value();
    // With 14 to be copied, a held 10 and a dropped 4 become one copy. A 4 that came first is
    // below 10, does not lack bars, and the 10 becomes a second copy.
    if (BarAnswers::afterDrop(held, value->value(), slot.copied, true) != value->value()) {
      value->takeIn(held);
      slot.placed.front()->leave();
      slot.placed.clear();
    }
  }
  slot.placed.push_back(value);
}

void BarRows::takeOut(std::size_t slot) {
  // The slot is emptied before the values leave, so it no longer lists them by then.
  for (const auto& value : std::exchange(_slots.at(slot).placed, {})) value->leave();
}

void BarRows::remove(const Ref<BarController>& value) {
  for (Slot& slot : _slots) std::erase(slot.placed, value);
  value->leave();
}

void BarRows::pickedUp(const BarController& value) {
  for (Slot& slot : _slots) {
    // The carried value is taken off the list but does not leave the display. Copies stay listed
    // during the carry.
    if (slot.copied.empty()) std::erase_if(slot.placed, [&](const auto& placed) { return placed.get() == &value; });
  }
}

void BarRows::setOpenAnswers(const std::vector<BarAnswers::Answers>& answers) {
  // The answers go by the order of the slots, and there must be one entry for each; at() throws
  // otherwise.
  for (std::size_t i = 0; i < _slots.size(); ++i) _slots[i].item->setSymbols(answers.at(i));
}

void BarRows::arrange() {
  if (_slots.empty()) return;
  // The slots get their size first, because all spacing below depends on their widths.
  for (const Slot& slot : _slots) showHeld(slot);

  const Row* const bars = rowOf("bars");
  const std::string& tray = TaskModel::sliderType;
  const bool aroundSign = _taskType == barType::MATCHING && (_rows.front().items.size() == 3 || _hundreds);
  const bool close = aroundSign || (_taskType == barType::NUMBERED_SEQUENCE && tray != "numbers");
  // The close setting concerns the bars alone. Other rows are closed up when crowded or too wide;
  // else their items stay where they are.
  for (const Row& row : _rows) {
    if (row.groups) {
      spreadGroups(row);
    } else if ((close && &row == bars) || crowded(row) || widthOf(row) > BarController::ROOM) {
      closeUp(row);
    }
    fit(row);
    centre(row);
  }
  alignRows();
  if (bars && aroundSign && tray == "bars" && bars->sign >= 0) {
    // In columns both rows share one x, so the numbers follow the bars to keep their columns, as
    // far as the stage allows.
    moveTo(*bars, bars->sign, 0);
    keepOnStage(*bars);
    if (const Row* const numbers = rowOf("numbers")) {
      numbers->sprite->setX(bars->sprite->x());
      keepOnStage(*numbers);
    }
  }
  // Values lie in the same row sprite as their slot and take its x, so they come after all
  // spacing.
  for (const Slot& slot : _slots) settle(slot);
}

// The slot grows and shrinks around its middle.
void BarRows::showHeld(const Slot& slot) {
  // Taken before the slot changes its width, or the centring at the end would have nothing to go
  // by.
  const double middle = centreOf(*slot.item);
  if (slot.item->type() == "bars") {
    std::vector<Rect> held;
    double x = 0;
    for (const auto& value : slot.placed) {
      for (const Rect& bar : value->getHighlightPlacement()) held.push_back({x + bar.x, bar.y, bar.width, bar.height});
      // settle() steps by the same width and spacer, so each frame lies where its value will
      // stand.
      x += value->width() + Constants::BAR_SPACER;
    }
    const bool more = slot.lacksBars();
    const bool copies = !slot.copied.empty() && !more;
    slot.item->switchMode(held.empty() ? "empty" : copies ? "multiplication" : "filled", held);
    if (more) slot.item->switchMode("tens");
  } else if (!slot.placed.empty()) {
    slot.item->changeFillSize(slot.placed.front()->width(), slot.placed.front()->height());
  } else {
    // An emptied slot goes back from the size of the value it held.
    slot.item->item()->card()->setScale(1);
  }
  slot.item->moveComma();
  centreOn(*slot.item, middle);
}

void BarRows::settle(const Slot& slot) const {
  const bool bars = slot.item->type() == "bars";
  double x = slot.item->x() + (bars ? Constants::BAR_FILL_BORDER - 1 : 0);
  for (const auto& value : slot.placed) {
    const double y = slot.item->y() + roundHalfUp(slot.item->height() - value->height());
    // Bars stand on the line by their own feet, whatever their height; numbers share the lower
    // edge of the slot.
    value->setPosition(x, bars ? value->yOnLine() : y);
    x += value->width() + Constants::BAR_SPACER;
  }
  if (const auto* const copying = dynamic_cast<const MultiplyingBarController*>(slot.item.get())) {
    _rows[slot.row].sprite->add(copying->buttons())->setPosition(copying->x(), copying->y());
  }
}

void BarRows::showInHiddenRow(int position, const std::string& value, bool revealed) {
  for (Row& row : _rows) {
    if (!row.hidden) continue;
    auto& item = row.items.at(static_cast<std::size_t>(position));
    // An empty value hides the item but keeps it in the row, so the positions of the others still
    // hold.
    item->setVisible(!value.empty());
    if (value.empty() || value == item->value()) continue;
    const auto shown = make<BarController>(row.kind, std::vector{value}, item->options());
    shown->setPos(position);
    shown->setPosition(item->x(), row.kind == "bars" ? shown->yOnLine() : item->y());
    shown->setAlpha(revealed ? 1 : 0);
    // The new item goes in before the old one leaves, while indexOf() can still find the old one's
    // place in the drawing order.
    row.sprite->addAt(shown, row.sprite->indexOf(*item));
    item->leave();
    item = shown;
  }
}

// Numbers that must match stand under their bars; else the signs of both rows stand one above the other.
void BarRows::alignRows() const {
  const Row* const bars = rowOf("bars");
  const Row* const numbers = rowOf("numbers");
  if (!bars || !numbers || (bars->groups && (bars->hidden || bars->sign < 0))) return;
  if (_taskType == barType::MATCHING || bars->sign < 0) return putInColumns(*bars, *numbers);
  const bool barsWider = widthOf(*bars) > widthOf(*numbers);
  const Row& wider = barsWider ? *bars : *numbers;
  // The wider row stays and the other comes to its sign. With the wider row at -300, its sign at
  // 400 and a scale of 0.9, the other sign goes to 60.
  const double sign = centreOf(*wider.items[static_cast<std::size_t>(wider.sign)]);
  const Row& other = barsWider ? *numbers : *bars;
  moveTo(other, other.sign, wider.sprite->x() + sign * wider.sprite->scaleX());
  if (bars->groups) return centreBoth(wider, other);
  keepOnStage(other);
}

// A row may have nearly all of its numbers on one side of the sign.
void BarRows::keepOnStage(const Row& row) {
  const double edge = roomOf(row) / 2;
  const double left = row.items.front()->x() * row.sprite->scaleX();
  const double right = rightOf(*row.items.back()) * row.sprite->scaleX();
  // With an edge of 492, a row that reaches 700 to the right of its x moves from -100 to -208. The
  // left edge is applied last, so a row too wide for both sides keeps its beginning in view.
  row.sprite->setX(std::max(std::min(row.sprite->x(), edge - right), -edge - left));
}

}  // namespace om
