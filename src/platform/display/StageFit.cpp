/*
 * Computes the map from stage units to window pixels.
 */
#include "platform/display/StageFit.hpp"

#include <algorithm>
#include <cmath>

#include "platform/display/Stage.hpp"

namespace om {

Matrix stageToWindow(double width, double height) {
  // The smaller ratio keeps the whole stage visible: 2048 x 768 gives scale 1 and tx 512.
  const double scale = std::min(width / Stage::WIDTH, height / Stage::HEIGHT);
  return {scale,
          0,
          0,
          scale,
          std::floor((width - Stage::WIDTH * scale) / 2),
          std::floor((height - Stage::HEIGHT * scale) / 2)};
}

}  // namespace om
