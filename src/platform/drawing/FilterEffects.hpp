#pragma once

#include <cstdint>
#include <vector>

#include "platform/drawing/Canvas.hpp"
#include "platform/drawing/Filter.hpp"

namespace om {

// Makes the glows and shadows of one picture, from its opacity alone. What is read of the picture is kept, so that a
// pulsing glow costs little more than its blur, which is run on a smaller copy.
class FilterEffects {
 public:
  struct Effect {
    Ref<Image> image;
    Rect place;  // from the picture's corner, in its pixels
  };

  explicit FilterEffects(const Image& picture);

  // scale: pixels to a unit of the filter's lengths.
  [[nodiscard]] Effect make(const Filter& filter, double scale);
  // How far beyond the picture the effect can show, in pixels.
  [[nodiscard]] static double reach(const Filter& filter, double scale);

 private:
  // One number a pixel, up to 255 * 128.
  struct Mask {
    int width = 0;
    int height = 0;
    std::vector<std::uint16_t> values = {};
  };
  struct Area {
    int left;
    int top;
    int width;
    int height;
  };
  struct Plan;
  static Plan plan(const Filter& filter, double scale);
  static Mask halved(const Mask& mask);
  static Mask blurred(const Mask& mask, const Plan& plan);
  static Mask enlarged(const Mask& glow, const Plan& plan, const Area& area);
  [[nodiscard]] Effect spread(const Mask& glow, const Filter& filter, const Plan& plan) const;
  [[nodiscard]] Effect cutOut(const Mask& glow, const Filter& filter, const Plan& plan) const;

  std::vector<Mask> _masks;  // the picture's opacity, each half the size of the one before
};

}  // namespace om
