/*
 * Keeps the solutions found so far and a small picture of each. A new picture starts where the
 * display stands, shrinks on its way to the left edge and reacts to the pointer only after
 * arriving. The list of solutions and the pictures are separate: forgetting clears the first and
 * leaves the second.
 */
#include "controller/task/types/SolvedAnswers.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr double SCALE = 0.4;
constexpr double PEEK = 30;  // so much of a picture is seen
constexpr double TOP = 110;
constexpr double DISTANCE = 120;
constexpr std::size_t PLACES = 4;

Ref<Sprite> makeThumbnail(Sprite& display, const Rect& part) {
  constexpr double BORDER = 0.05;
  constexpr double CORNER = 12;
  constexpr double PIXELS = 2;
  auto thumbnail = make<Sprite>();
  // The panel is 5% larger on each side: a part 400 wide gets one 440 wide, with the picture at x
  // 20.
  const Rect back{0, 0, part.width * (1 + 2 * BORDER), part.height * (1 + 2 * BORDER)};
  thumbnail->graphics().roundRect(back, CORNER, fill(0xFFFFFF, 0.5));
  const auto picture = thumbnail->add(make<Bitmap>(Stage::capture(display, part, PIXELS), PIXELS));
  picture->setPosition(part.width * BORDER, part.height * BORDER);
  return thumbnail;
}

}  // namespace

void SolvedAnswers::keep(Solution solution, Sprite& display, double seconds) {
  _found.push_back(std::move(solution));
  // Counted from the pictures and not from _found, which forget empties. It must be read before
  // the new one is added. The fifth picture goes back to place 0, over the first.
  const std::size_t place = children().size() % PLACES;
  const auto thumbnail = add(makeThumbnail(display, display.ownBounds()));
  const Rect start = display.boundsIn(*this);
  thumbnail->setPosition(start.x, start.y);
  tween(*thumbnail, seconds)
      .alpha(0.8)
      .scale(SCALE)
      .x(PEEK - cut(SCALE * start.width))
      .y(TOP + DISTANCE * static_cast<double>(place))
      .then([this, shown = thumbnail.get()] { wire(shown->ref()); });
}

// Compares the values in order: 3, 7 doesn't match 7, 3 unless the caller sorts both.
bool SolvedAnswers::has(const Solution& solution) const {
  return std::find(_found.begin(), _found.end(), solution) != _found.end();
}

void SolvedAnswers::forget() { _found.clear(); }

void SolvedAnswers::wire(const Ref<Sprite>& thumbnail) {
  Sprite* const shown = thumbnail.get();
  const auto slide = [this, shown](double x) {
    // Ends a slide that is still running the other way, which would also move x.
    shown->stopTweens();
    tween(*shown, 1).x(x).ease(Ease::QuintOut);
  };
  on(*thumbnail, Pointer::RollOver, [this, slide] {
    // Brings this whole layer forward, not just the one picture.
    toFront();
    slide(0);
  });
  // A picture 300 wide goes to x -270, which leaves 30 of it in view.
  on(*thumbnail, Pointer::RollOut, [slide, shown] { slide(PEEK - shown->width()); });
}

}  // namespace om
