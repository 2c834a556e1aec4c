/*
 * Draws a bar with a thumb and turns drags and presses into a place between 0 and most(). The ways
 * to move all end in scrollTo, which clamps the place, puts the thumb there and calls _moved. fit
 * ends there too, so the place stays within range when the content shrinks.
 */
#include "platform/widgets/ScrollBar.hpp"

#include "platform/display/Stage.hpp"

namespace om {

ScrollBar::ScrollBar(Direction direction, std::function<void()> moved)
    : _direction(direction), _moved(std::move(moved)) {
  setVisible(false);
  setHandCursor(true);
  on(*_thumb, Pointer::Press, [this](const PointerEvent& event) {
    // Without this the press would reach the bar as well and page it.
    event.stop();
    grasp();
  });
  on(*this, Pointer::Press, [this](const PointerEvent& event) { page(event.stage); });
}

double ScrollBar::thumbLength() const {
  // With 100 shown of 400 the thumb is 25 long; of 1000 it would be 10, so it gets 24. It is never
  // longer than the bar.
  return _whole > 0 ? std::min(_shown, std::max(SHORTEST_THUMB, _shown * _shown / _whole)) : 0;
}

Rect ScrollBar::stretch(double length, double margin) const {
  const Rect whole = _direction == Direction::Down ? Rect{0, 0, THICKNESS, length} : Rect{0, 0, length, THICKNESS};
  return whole.grown(-margin);
}

void ScrollBar::fit(double shown, double whole) {
  _shown = shown;
  _whole = whole;
  setVisible(most() > 0);
  graphics().clear().roundRect(stretch(_shown, 0), THICKNESS, fill(0xEAF4FC));
  Rect grip = stretch(thumbLength(), 0);
  (_direction == Direction::Down ? grip.width : grip.height) += FOR_FINGERS;
  _thumb->graphics()
      .clear()
      .rect(grip, fill(0xFFFFFF, 0))
      .roundRect(stretch(thumbLength(), MARGIN), THICKNESS - 2 * MARGIN, fill(0x61A6E2));
  scrollTo(_at);
}

void ScrollBar::scrollTo(double at) {
  _at = std::clamp(at, 0.0, most());
  // With 100 shown of 400, a place of 150 is half of the 300 possible, so the thumb stands at half
  // of its free 75, at 37.5.
  const double place = most() > 0 ? _at / most() * (_shown - thumbLength()) : 0;
  _thumb->setPosition(_direction == Direction::Down ? Point{0, place} : Point{place, 0});
  // Told even when the place is the same as before.
  _moved();
}

void ScrollBar::grasp() {
  const double free = _shown - thumbLength();
  // The area has no breadth, so the thumb moves only along the bar.
  _thumb->startDrag(false, _direction == Direction::Down ? Rect{0, 0, 0, free} : Rect{0, 0, free, 0});
  // The stage is listened to because the pointer may leave the thumb while holding it.
  _moving = on(*stage(), Pointer::Move, [this] { dragged(); });
  _letGo = on(*stage(), Pointer::Release, [this] {
    _thumb->stopDrag();
    scrollTo(_at);  // the thumb may have gone on without telling
    _moving.end();
    _letGo.end();
  });
}

void ScrollBar::dragged() {
  const double free = _shown - thumbLength();
  // The reverse of scrollTo: a thumb at 37.5 of 75 gives 150 of 300. A thumb that fills the bar
  // leaves nothing to divide by.
  if (free > 0) scrollTo(along(_thumb->position()) / free * most());
}

// A press beside the thumb goes on by what is shown.
void ScrollBar::page(Point stage) {
  const bool back = along(fromStage(stage)) < along(_thumb->position());
  scrollTo(_at + (back ? -_shown : _shown));
}

}  // namespace om
