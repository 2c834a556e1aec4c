/*
 * Handles what a blank holds: taking in a dropped value, laying it out, judging it and taking it
 * out again. setFill and replaceFill both go through put, which swaps _fill and then leaves cards
 * to placeCards and other types to placeNumber. hitTest and dropPlace decide whether a drop lands
 * here, and completeFill whether more is still to come. A wrong value leaves in two steps:
 * removeFill clears its text at once but keeps _fill set, and removeFillComplete detaches it
 * later. Between the two _fill holds an empty text, which several methods test for.
 */
#include <algorithm>

#include "controller/task/types/FillRules.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {

namespace {
constexpr double REMOVAL_SECONDS = 1.5;
constexpr double CARD_GAP = 10;
}  // namespace

// Joins the new value to the one already held, where replaceFill lets it take the other's place.
void TypeItemController::setFill(const Ref<SliderItemController>& value) { put(value, true); }
void TypeItemController::replaceFill(const Ref<SliderItemController>& value) { put(value, false); }
void TypeItemController::reduceFills() { _reduceFills = true; }
void TypeItemController::setDropLock(int greatest) { _dropLock = greatest; }

std::string TypeItemController::written() const { return !isFill() ? firstAnswer() : _fill ? _fill->value() : ""; }
void TypeItemController::write(const std::string& number) { setValues({number}); }

// An empty blank, or one whose value has been cleared, counts with its first answer.
std::string TypeItemController::currentValue() const {
  const std::string held = written();
  return held.empty() ? firstAnswer() : held;
}

std::vector<TypeItemController::Missing> TypeItemController::missing(int solutionNo) {
  if (_values.empty()) return {};
  // Needs the check above, as clamp is undefined when the upper bound lies below the lower. With
  // three values, -1 picks the first and 7 the last.
  const auto answer = std::clamp(solutionNo, 0, static_cast<int>(_values.size()) - 1);
  return {{ref<TypeItemController>(), _values[static_cast<std::size_t>(answer)]}};
}

bool TypeItemController::holdsValue() {
  const auto all = parts();
  return std::any_of(all.begin(), all.end(), [](const auto& part) { return part->fill() != nullptr; });
}

// The old width and text are read before _fill changes, since layout and combining need them. Null
// empties the blank, and the layout at the end still runs.
void TypeItemController::put(const Ref<SliderItemController>& value, bool combine) {
  const double widthBefore = width();
  const std::string held = _fill ? _fill->value() : "";
  // The mark is a child of the old number, so it goes before that number is removed.
  unmarkMissing();
  if (_fill) remove(*_fill);
  _fill = value;
  if (value) {
    std::string text = value->value();
    if (_reduceFills) text = FillRules::leadingDigit(text);
    if (combine) text = FillRules::combined(held, text, FillRules::answerMeant(held, text, _values));
    if (text != value->value()) value->setValue(text);
    const auto number = std::dynamic_pointer_cast<NumberView>(value->item());
    if (_type == "numberLine" && number) number->makeNarrow();
    value->setScale(_type == "numberLine" ? card()->scaleX() : 1);
    // Centres the value on the tile. Narrowing and scaling come before, because this reads
    // value->width(); placeNumber may still move the value to the right edge.
    value->setPosition(_item->x() + (_item->width() - value->width()) / 2, 0);
    add(value);
  }
  if (_type == "cards") {
    placeCards(widthBefore);
  } else {
    glowAnimation(!completeFill());
    if (value) placeNumber();
  }
  moveComma();
}

// The blank shows a frame for each card it holds and one for those to come.
void TypeItemController::placeCards(double widthBefore) {
  std::vector<std::string> parts;
  if (_fill && !_fill->value().empty()) parts = StringUtil::separate(_fill->value());
  // Zeros are dropped only if a point was among the parts, so a whole 0 keeps its frame.
  if (std::erase(parts, ".") > 0) std::erase(parts, "0");
  const bool complete = completeFill();
  if (!complete) parts.emplace_back("fill");
  const bool inColumns = justified() == "right";
  if (inColumns && _fill) {
    placeInColumns(parts.size(), complete);
  } else {
    _item->update(parts);
    if (_fill) _fill->setX(complete ? _item->x() + (_item->width() - _fill->width()) / 2 + card()->x() : card()->x());
  }
  updateCard();
  // An emptied column blank that changes its width is shifted to make up for it: from 200 to 120
  // wide it moves by 200 - 120 - 10 = 70, so its right edge ends 10 further left than before.
  if (inColumns && !_fill && width() != widthBefore) setX(x() + widthBefore - width() - CARD_GAP);
}

// Each card is in the column of its place at once, whichever comes first.
void TypeItemController::placeInColumns(std::size_t frames, bool complete) {
  constexpr int THOUSANDS = static_cast<int>(Place::Thousands);
  const auto view = std::dynamic_pointer_cast<DotView>(_fill->item());
  if (complete) view->showEveryPlace(_fill->value(), _options.forcedDecimalPlaces);
  const auto& cards = view->cards();
  if (cards.empty()) return;
  // The tray may have smaller parts than the sentence.
  const int lowest = std::min(-std::max(0, _options.forcedDecimalPlaces), static_cast<int>(cards.back()->place()));
  // Enough frames for the count asked for, and never too few to reach the highest card. With no
  // decimals, a lone hundreds card and 2 frames, lowest is 0 and highest max(0 + 2 - 1, 2) = 2,
  // which makes three frames.
  const int highest = std::max(lowest + static_cast<int>(frames) - 1, static_cast<int>(cards.front()->place()));
  _item->update(std::vector<std::string>(static_cast<std::size_t>(highest - lowest + 1), "0"));
  // Child 0 is the frame of the highest place. The frames must exist already, so update comes
  // first.
  const auto frameOf = [&](int place) { return card()->children()[static_cast<std::size_t>(highest - place)]; };
  // The frames, too, leave room for the comma behind thousands.
  for (int place = lowest; highest >= THOUSANDS && place < THOUSANDS; ++place) {
    // Frames are placed in the card's own scale, so the room is divided by it here, and the fill's
    // x is multiplied by it at the end.
    frameOf(place)->setX(frameOf(place)->x() + ThousandsComma::ROOM / card()->scaleX());
  }
  const double first = frameOf(static_cast<int>(cards.front()->place()))->x();
  // Cards are placed relative to the first one; the fill as a whole then moves to the frame of
  // that card.
  for (const auto& each : cards) each->setX(frameOf(static_cast<int>(each->place()))->x() - first);
  _fill->setX(first * card()->scaleX());
}

void TypeItemController::placeNumber() {
  const auto parts = StringUtil::separate(_fill->value());
  // An unfinished round number such as 30 gets the right half of its tile marked, where the ones
  // digit is to come.
  if (!completeFill() && parts.size() == 1 && isNumber(parts.front()) && toInt(parts.front()) % 10 == 0) {
    const Rect tile = _fill->card()->boundsIn(*_fill);
    markMissing(*_fill, {tile.centre().x, tile.y, tile.width / 2, tile.height});
  }
  if (justified() == "right") _fill->setX(width() - _fill->width());
}

void TypeItemController::markMissing(Sprite& number, const Rect& place) {
  constexpr double CORNER = 16;
  _missing = number.add(make<Sprite>());
  _missing->graphics().roundRect(place, CORNER, om::fill(0x91E600, 0.4));
  // Lets presses reach the number beneath the mark.
  _missing->setTakesPointer(false);
  Filter glow = FILL_GLOW;
  glow.alpha = 0.5;  // the digit beneath stays readable
  _missingPulse.start(*_missing, glow);
}

// Called whether or not there is a mark, hence the null test.
void TypeItemController::unmarkMissing() {
  _missingPulse.stop();
  if (_missing) _missing->leave();
  _missing = nullptr;
}

bool TypeItemController::hitTest(const SliderItemController& dropped) {
  const bool takes = toInt(dropped.value()) <= FillRules::greatestDrop(_dropLock, _values);
  return takes && valueType() == dropped.itemType() && dropped.boundsOnStage().overlaps(dropPlace());
}

Rect TypeItemController::dropPlace() const {
  const Rect blank = card() ? card()->boundsOnStage() : Rect{};
  const bool holds = _fill && !_fill->value().empty();  // not one that is being taken out
  const Rect written = holds && shownFill() ? blank.joined(shownFill()->boundsOnStage()) : blank;
  if (_type != "cards" || !_options.isVertical || justified() != "right") return written;
  // In a column 10 may be let go under the tens, though only an 8 stands there yet.
  const std::string answer = firstAnswer();
  const auto places = static_cast<double>(answer.size() - (answer.find('.') == std::string::npos ? 0 : 1));
  // Subtracting the origin leaves a length in stage units without the offset. An answer of 12.5
  // has 3 places, as the point takes none, so the area reaches three tiles to the left of the
  // right edge.
  const double room = toStage({places * tileW(), 0}).x - toStage({0, 0}).x;
  return written.joined({written.right() - room, written.y, room, written.height});
}

// Completeness is measured against the first answer, but a value that is right by another accepted
// answer also counts as complete.
bool TypeItemController::completeFill() const {
  if (!_fill) return false;
  const std::string value = _fill->value();
  return FillRules::complete(value, firstAnswer(), _type == "cards") || FillRules::correct(value, _values);
}

// Given items count as right, and a blank without a fill only if the caller passes ignoreEmpty.
bool TypeItemController::isCorrect(bool ignoreEmpty, int solutionNo) const {
  if (!isFill()) return true;
  if (!_fill) return ignoreEmpty;
  return FillRules::correct(_fill->value(), _values, solutionNo);
}

int TypeItemController::getSolutionNo() const {
  return isFill() && _fill ? FillRules::solutionOf(_fill->value(), _values) : 0;
}

void TypeItemController::removeFill(int repeat) {
  glowAnimation(false);
  if (card()) {
    card()->removeFilters();
    _tilePulse.start(*card(), WRONG_GLOW, repeat);
  }
  if (const auto wrong = shownFill()) {
    _wrongPulse.start(*wrong, WRONG_GLOW, repeat);
    // Starts once the pulses are over: with a repeat of 2, after twice Pulse::SECONDS.
    tween(*wrong, Pulse::SECONDS).y(-wrong->height()).alpha(0).delay(Pulse::SECONDS * repeat);
  }
  if (_fill) {
    _fill->enable(false, false);
    // Cleared right away, so that a value put in during the wait is not combined with the wrong
    // one.
    _fill->clearValue();
  }
  // Keeps the value it started with, so that the later step can tell whether _fill has been
  // replaced.
  after(REMOVAL_SECONDS, [this, removed = _fill] { removeFillComplete(removed); });
}

// The hint's value may have come in the meantime: it stays.
void TypeItemController::removeFillComplete(const Ref<SliderItemController>& removed) {
  if (card()) card()->removeFilters();
  if (removed == _fill) {
    // setFill is virtual, so a derived class takes its own display down here too.
    setFill(nullptr);
  } else {
    glowAnimation(!completeFill());
  }
}

// Takes the value out at once, without pulse or delay.
void TypeItemController::emptyFill() {
  if (!_fill) return;
  unmarkMissing();
  remove(*_fill);
  _fill->clearValue();
  _fill = nullptr;
  glowAnimation(true);
}

}  // namespace om
