/*
 * Draws the shade and its dashes upwards from y = 0 and evenly about x = 0.
 */
#include "controller/task/types/numberBars/checking/HeightLine.hpp"

#include "platform/display/Stage.hpp"

namespace om {

HeightLine::HeightLine() {
  constexpr double WIDTH = 1.5 * Stage::WIDTH;
  constexpr double DASH = 20;
  constexpr double STEP = 24;
  constexpr double THICKNESS = 4;
  constexpr int DASHES = static_cast<int>(WIDTH / DASH) - 4;
  // Five dashes would span 4 * 24 + 20 = 116, from -58 to 58.
  constexpr double LEFT = -((DASHES - 1) * STEP + DASH) / 2;
  setTakesPointer(false);
  graphics().rect({-WIDTH / 2, -Stage::HEIGHT, WIDTH, Stage::HEIGHT}, fill(0, 0.3));
  for (int i = 0; i < DASHES; ++i) {
    graphics().rect({LEFT + i * STEP, -THICKNESS, DASH, THICKNESS}, fill(0xFFFFFF, 0.7));
  }
}

}  // namespace om
