/*
 * Shows either a number as a row of bars or a slot with a spotlight; the first part given to the
 * constructor decides which. For a number, update() builds the pictures, stands them on a common
 * line and lays an invisible grab area around them, and the red marks are tinted copies at the
 * same places. For a slot, switchMode() draws frames around given places and shows, moves or hides
 * the spotlight. _parts and _bars are filled together and share their indices.
 */
#include "view/task/types/numberBars/BarView.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "pictures/NumberBars.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/TileParts.hpp"

namespace om::numberBars {

namespace {

constexpr double CORNER = 10;
constexpr double GRAB_MARGIN = 10;
constexpr double LEAST_GRAB_HEIGHT = 70;
constexpr int LOW_BARS = 3;  // 0, 1 and 2 would be hard to grab

// The front of tens and hundreds stands lower than their back, which stands on the line.
double frontShift(int value) {
  // The shift of tens grows with their value, so 50 moves five times as far as 10, apart from
  // rounding. From 100 on it stays at what ten tens would have, and a value such as 25 is not
  // moved.
  if (value == 0) return 2;
  if (value >= 100) return cut(Constants::TENS_Y_ADJUST * 10);
  return value % 10 == 0 ? cut(Constants::TENS_Y_ADJUST * value / 10) : 0;
}

// Several thousands stand one in front of the other.
Ref<Sprite> makeThousands(int count) {
  auto pile = make<Sprite>();
  for (int i = 0; i < count; ++i) {
    // Later children lie over earlier ones, so the front picture has to be the last one added: for
    // 3000 that is i = 2.
    const bool front = i + 1 == count;
    const auto bar =
        pile->add(make<Picture>(front ? "assets.numberbars.v.Bar1000" : "assets.numberbars.v.Bar1000Behind"));
    bar->setPosition(barMeasures::NEXT_THOUSAND * i);
  }
  return pile;
}

Ref<Sprite> makePart(const std::string& part) {
  // A part that sign() changes is shown as a sign. Others take a ready picture if there is one;
  // otherwise 3000 becomes a pile of three and 1500 a NumberView.
  const std::string word = StringUtil::sign(part);
  if (word != part) return make<Picture>("assets.types.dotCards.numbers.G" + word);
  const std::string bar = "assets.numberbars.v.Bar" + part;
  if (Picture::exists(bar)) return make<Picture>(bar);
  const int value = toInt(part);
  constexpr int MOST = 10000;
  if (value > 1000 && value <= MOST && value % 1000 == 0) return makeThousands(value / 1000);
  return make<NumberView>(part);
}

Ref<Sprite> makeBarSpotlight() {
  constexpr double TALLER = 1.1;
  auto spotlight = make<Picture>("assets.numberbars.BarFillin");
  spotlight->setScale(Constants::BAR_SCALE);
  // This has to follow setScale(), which sets both directions.
  spotlight->setScaleY(Constants::BAR_SCALE * TALLER);
  spotlight->setAlpha(0.6);
  return spotlight;
}

}  // namespace

BarView::BarView(const std::vector<std::string>& parts, bool scale) : _scale(scale ? Constants::BAR_SCALE : 1) {
  _card = add(make<Sprite>());
  _invisibleBackground = add(make<Sprite>());
  if (!parts.empty() && parts.front() == "fill") {
    // _spotlight is set for slots only, and switchMode() uses it to tell them from numbers. The
    // frames are added after it and so lie over it.
    _spotlight = _card->add(scale ? makeBarSpotlight() : makeBlankTile(0xFFFFFF, 0.6));
    _frames = _card->add(make<Sprite>());
  } else {
    BarView::update(parts);
  }
}

void BarView::update(const std::vector<std::string>& parts) {
  _parts = parts;
  _card->removeAll();
  _bars.clear();
  // The marks are children of _card too, so removeAll() has already taken them off and only the
  // list is left to clear.
  _redMarks.clear();
  double x = 0;
  double tallest = 0;
  for (const auto& part : parts) {
    const auto bar = _bars.emplace_back(_card->add(makePart(part)));
    bar->setScale(_scale);
    bar->setX(x);
    x += bar->width() + Constants::BAR_SPACER;
    tallest = std::max(tallest, bar->height());
  }
  // If BAR_MAX_HEIGHT were 200, a tallest bar of 250 would give an adjustment of 50 and a base
  // line at 200, so that bar would begin at -50. Lower rows have no adjustment and stand at their
  // own height.
  _yAdjust = std::max(0.0, tallest - Constants::BAR_MAX_HEIGHT);
  const double baseLine = tallest - _yAdjust;
  // A second pass is needed because the base line is known only when every bar has been measured.
  for (std::size_t i = 0; i < parts.size(); ++i) {
    _bars[i]->setY(baseLine - _bars[i]->height() + frontShift(toInt(parts[i])));
  }
  // What follows reads the first part and the first bar.
  if (parts.empty()) return;
  coverGrabArea(isNumber(parts.front()) && toInt(parts.front()) < LOW_BARS);
}

void BarView::coverGrabArea(bool low) {
  const Sprite& first = *_bars.front();
  Rect area = _card->ownBounds();
  area.x -= GRAB_MARGIN;
  area.width += 2 * GRAB_MARGIN;
  if (low) {
    area.height = LEAST_GRAB_HEIGHT;
    // A low bar 10 high at y 190 gets an area from 160 to 230, with the bar in its middle.
    area.y = first.y() + (first.height() - area.height) / 2;
  }
  // An empty value also tells setDraggingY() that the bar is not a low one and has nothing to
  // move.
  _restingY = low ? std::optional(first.y()) : std::nullopt;
  _invisibleBackground->graphics().clear().rect(area, fill(0xFFFFFF, 0));
}

void BarView::setDraggingY(bool dragging) {
  if (!_restingY) return;
  const Rect area = _invisibleBackground->bounds();
  Sprite& bar = *_bars.front();
  bar.setY(dragging ? area.y + (area.height - bar.height()) / 2 : *_restingY);
}

void BarView::turnRed() {
  // Called twice, this would otherwise lay a second tint over the first.
  removeRed();
  for (std::size_t i = 0; i < _bars.size(); ++i) {
    if (_parts[i] == "0") continue;
    const auto mark = _redMarks.emplace_back(_card->add(makePart(_parts[i])));
    mark->setScale(_scale);
    mark->setPosition(_bars[i]->position());
    mark->setTint(0xFF0000);
    mark->setAlpha(0.7);
  }
}

void BarView::removeRed() {
  for (const auto& mark : _redMarks) mark->leave();
  _redMarks.clear();
}

std::vector<Rect> BarView::getHighlightPlacement() const {
  std::vector<Rect> places;
  for (const auto& bar : _bars) {
    places.push_back({bar->x(), bar->y(), bar->width(), std::min(bar->height(), Constants::BAR_MAX_HEIGHT)});
  }
  return places;
}

void BarView::switchMode(const std::string& mode, const std::vector<Rect>& placements) {
  if (!_spotlight) return;
  const bool filled = mode == "filled";
  const bool multiplying = mode == "multiplication";
  // "tens" is missing here on purpose of its effect: it keeps the frames of an earlier call and
  // only puts the spotlight after them. A mode that is none of the four changes nothing.
  if (mode == "empty" || filled || multiplying) {
    _frames->removeAll();
    _spotlight->setX(0);
  }
  if (filled || multiplying) {
    // The line on which they stand is where the row's own height ends.
    Rect row;
    for (const Rect& place : placements) row = row.joined(place);
    // The frames need the height of the whole row, so all places are joined before the first is
    // drawn.
    for (const Rect& place : placements) addFrame(place, row.height);
  }
  const bool beside = mode == "tens" || multiplying;
  if (beside && !_frames->children().empty()) _spotlight->setX(endOfFrames() + Constants::BAR_SPACER);
  if (beside || filled || mode == "empty") _spotlight->setVisible(!filled);
}

void BarView::addFrame(const Rect& around, double foot) {
  constexpr double BORDER = 2 * Constants::BAR_FILL_BORDER;
  const Rect frame{0, 0, around.width + BORDER, around.height + BORDER};
  const auto drawn = _frames->add(make<Sprite>());
  drawn->graphics().roundRect(frame, CORNER, fill(0xFFFFFF, 0.4));
  // A place that ends at `foot` gets a frame that ends at the bottom of the spotlight; one that
  // ends 5 higher gets a frame 5 higher.
  drawn->setPosition(around.x - Constants::BAR_FILL_BORDER / 2,
                     _spotlight->bounds().bottom() - frame.height + around.bottom() - foot);
}

// There must be at least one frame, which switchMode() checks first. The last one added counts as
// the rightmost, so placements have to run from left to right.
double BarView::endOfFrames() const { return _frames->children().back()->bounds().right(); }

}  // namespace om::numberBars
