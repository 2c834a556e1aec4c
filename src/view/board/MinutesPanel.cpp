/*
 * Shows the practised minutes as a number and, once on stage, draws them as rings in a coroutine
 * that turns the hand along. The constructor keeps two forms of the minutes: the text as it came
 * for the label, and a number not below 0 for the rings.
 */
#include "view/board/MinutesPanel.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"

namespace om {
namespace {

constexpr int RING_MINUTES = 45;
constexpr double RADIUS = 29;
constexpr double LINE = 6;
constexpr int STEPS = 50;
constexpr double STEP = 0.03;      // seconds
constexpr double WHOLE = 359.9;    // degrees
constexpr Colour FULL = 0x00FF33;  // from the first whole ring on
constexpr Colour BEGUN = 0xFFCC00;

}  // namespace

MinutesPanel::MinutesPanel(const std::string& minutes)
    : SidePanel("minutesMsg", Side::Left),
      _minutes(std::max(0, toInt(minutes))),
      _rings(add(make<Sprite>())),
      _hand(add(make<Picture>("minutesHead"))) {
  write("minutes", minutes.empty() ? "--" : minutes);  // nothing when the server does not say
  if (_minutes == 1) write("unit", "minute");
  for (const auto* const star : {"celebrate1", "celebrate2"}) find(star)->setAlpha(0);
}

void MinutesPanel::onAddedToStage() {
  SidePanel::onAddedToStage();
  drawRings();
}

Sequence MinutesPanel::drawRings() {
  // With 100 minutes whole is 2: two full rings, then one up to 360 * 10 / 45 = 80 degrees.
  const int whole = _minutes / RING_MINUTES;
  for (int ring = 0; ring <= whole; ++ring) {
    const double end = ring < whole ? WHOLE : 360.0 * (_minutes % RING_MINUTES) / RING_MINUTES;
    // A sprite for each ring, as the clear() at every step would otherwise wipe the rings before
    // it.
    const auto drawn = _rings->add(make<Sprite>());
    for (int step = ring == 0 ? 1 : 2; step <= STEPS; ++step) {
      co_await STEP;
      const double angle = roundHalfUp(end * step / STEPS);
      _hand->setRotation(angle);
      drawn->graphics().clear().path(Path().arc({0, 0}, RADIUS, -90, angle - 90), line(LINE, whole > 0 ? FULL : BEGUN));
    }
    // The stars appear once, after the first ring, and not at all below 45 minutes, where the
    // first ring is also the last.
    if (ring > 0 || ring == whole) continue;
    tween(*find("celebrate1"), 1).alpha(1);
    tween(*find("celebrate2"), 1.3).alpha(1);
  }
}

}  // namespace om
