/*
 * Shows a window onto content that may be larger, and moves the content behind it. refresh
 * measures the content, decides which bars are needed and fits them; the bars then hold the place,
 * which moveContent applies. Nothing here watches the content, so refresh has to be called after
 * it changes.
 */
#include "platform/widgets/ScrollPane.hpp"

#include "platform/display/Stage.hpp"

namespace om {

ScrollPane::ScrollPane(double width, double height, const Ref<Sprite>& content)
    : _width(width), _height(height), _content(addAt(content, 0)) {
  on(*this, Pointer::Wheel, [this](const PointerEvent& event) { handleWheel(event.direction.y); });
  on(*this, Pointer::Press, [this](const PointerEvent& event) {
    // A finger on something with a hand cursor, such as a scroll bar, begins no stroke, so the two
    // do not scroll against each other.
    if (event.touch && !stage()->wantsHandCursor()) follow(event.stage.y);
  });
  refresh();
}

void ScrollPane::refresh() {
  // Takes the pointer where the content has gaps.
  graphics().clear().rect({0, 0, _width, _height}, fill(0xFFFFFF, 0));

  const Rect whole = _content->ownBounds();
  // A bar takes room, which can make the other one needed.
  bool down = false;
  bool across = false;
  // In a pane of 100 by 100, content 120 wide and 95 high needs only the lower bar at first. That
  // leaves 84 of height, so the second round adds the other bar.
  for (int round = 0; round < 2; ++round) {
    down = whole.bottom() > _height - (across ? ScrollBar::THICKNESS : 0);
    across = _scrollsAcross && whole.right() > _width - (down ? ScrollBar::THICKNESS : 0);
  }
  const double shownAcross = _width - (down ? ScrollBar::THICKNESS : 0);
  const double shownDown = _height - (across ? ScrollBar::THICKNESS : 0);

  _content->setWindow(Rect{0, 0, shownAcross, shownDown});
  _down->setPosition(shownAcross, 0);
  _across->setPosition(0, shownDown);
  _down->fit(shownDown, whole.bottom());
  // A length of 0 hides the bar and brings its place back to 0.
  _across->fit(shownAcross, _scrollsAcross ? whole.right() : 0);
}

// The content moves against the place: 30 scrolled down puts it at -30.
void ScrollPane::moveContent() { _content->setPosition(-_across->at(), -_down->at()); }

void ScrollPane::handleWheel(double lines) { scrollTo(scrolled() - lines * WHEEL_STEP); }

void ScrollPane::follow(double finger) {
  // Stage units for one unit of the pane. At a scale of 2, a finger that moves 40 on the stage
  // scrolls by 20.
  const double scale = toStage({0, 1}).y - toStage({0, 0}).y;
  // Each move is measured from where the stroke began, so rounding does not add up, and a finger
  // that went past the end finds its old place on the way back.
  _stroke = on(*stage(), Pointer::Move, [this, finger, scale, from = scrolled()](const PointerEvent& event) {
    scrollTo(from + (finger - event.stage.y) / scale);
  });
  _strokeEnd = on(*stage(), Pointer::Release, [this] {
    _stroke.end();
    _strokeEnd.end();
  });
}

void ScrollPane::setScrollsAcross(bool scrolls) {
  _scrollsAcross = scrolls;
  refresh();
}

void ScrollPane::setWidth(double width) {
  _width = width;
  refresh();
}

void ScrollPane::setHeight(double height) {
  _height = height;
  refresh();
}

}  // namespace om
