/*
 * Paints the striped bar once and then only redraws a dark cover over its right part, whose width
 * follows the used-up share. On first reaching the stage it sends itself out through the global
 * dispatcher.
 */
#include "view/mastery/RoundTimerView.hpp"

#include <utility>

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"
#include "pictures/Tones.hpp"

namespace om {
namespace {

constexpr int WIDTH = 350;
constexpr int HEIGHT = 10;
constexpr int EDGE = 3;
constexpr Rect BAR = {EDGE, EDGE, WIDTH, HEIGHT};

// Slanted, with hard borders.
Gradient stripes() {
  constexpr double STRIPE = 6;
  const auto& [face, light, edge] = tones::HUNDREDS;
  // Two stops share 0.5, so the colour jumps there instead of blending.
  return {{0, 0}, {STRIPE, STRIPE}, {{0, face}, {0.5, face}, {0.5, light}, {1, light}}, true};
}

}  // namespace

RoundTimerView::RoundTimerView() {
  const Rect whole = BAR.grown(EDGE);
  graphics().roundRect(whole, whole.height, fill(tones::INK)).roundRect(BAR, BAR.height, fill(stripes()));
  _cover = add(make<Sprite>());
  _cover->setName("cover");
  setMaskWidth(0);
}

int RoundTimerView::totalWidth() { return WIDTH + 2 * EDGE; }
int RoundTimerView::totalHeight() { return HEIGHT + 2 * EDGE; }

void RoundTimerView::setMaskWidth(double share) {
  // A share of 0.4 makes the cover 140 wide, from x = 213 to the bar's end at 353.
  const double width = WIDTH * share;
  _cover->graphics().clear().rect({BAR.right() - width, BAR.y, width, BAR.height}, fill(tones::INK));
}

void RoundTimerView::onAddedToStage() {
  // The flag is set before the event goes out, so later arrivals on the stage stay silent.
  if (std::exchange(_told, true)) return;
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::TIMER_VIEW_READY, ref<RoundTimerView>());
}

}  // namespace om
