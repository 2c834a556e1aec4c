/*
 * Checks that numbers and white text stand out from each background. A scene is drawn, the share
 * of each of its colours is counted, and the shares of those with too little contrast are added
 * up, which must stay below a thousandth of the picture.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "pictures/Tones.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/pictures/Picture.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

// The relative luminance of WCAG, from 0 for black to 1 for white. Each channel is made linear
// before it is weighted.
double brightness(Colour colour) {
  const auto part = [&](unsigned shift) {
    const double value = (colour >> shift & 255U) / 255.0;
    return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
  };
  return 0.2126 * part(16) + 0.7152 * part(8) + 0.0722 * part(0);
}

// The order of the colours does not matter. Equal ones give 1, black and white 1.05 / 0.05 = 21.
double contrast(Colour one, Colour other) {
  const auto [less, more] = std::minmax({brightness(one), brightness(other)});
  return (more + 0.05) / (less + 0.05);
}

class ScenesTest : public PlatformTest, public ::testing::WithParamInterface<const char*> {};

// Stars may be brighter: they are few and tiny.
TEST_P(ScenesTest, PlaceValuesShineAndWhiteTextIsReadEverywhere) {
  constexpr double STARS = 0.001;
  const auto scene = make<Picture>(GetParam());
  const auto pixels = Stage::capture(*scene, Stage::WIDE)->pixels();
  std::map<std::uint32_t, double> shares;
  for (const std::uint32_t pixel : pixels) shares[pixel] += 1.0 / static_cast<double>(pixels.size());
  double faint = 0;
  for (const auto& [pixel, share] : shares) {
    // Through a clear pixel something else would show, and its own colour would say nothing about
    // contrast.
    ASSERT_EQ(pixel >> 24U, 255U);
    const Colour colour = pixel & 0xFFFFFFU;
    const std::array places = {tones::ONES, tones::TENS, tones::HUNDREDS, tones::THOUSANDS};
    const bool shine = std::all_of(places.begin(), places.end(),
                                   [&](const tones::Place& place) { return contrast(place.face, colour) >= 2; });
    // A colour is counted once, even if it fails both for a place value and for white.
    if (!shine || contrast(tones::WHITE, colour) < 3) faint += share;
  }
  EXPECT_LT(faint, STARS);
}

INSTANTIATE_TEST_SUITE_P(All, ScenesTest,
                         ::testing::Values("backgroundOcean", "backgroundPlain", "backgroundMountain", "backgroundSky",
                                           "backgroundNight", "backgroundSpace"),
                         [](const auto& scene) { return std::string(scene.param); });

}  // namespace
}  // namespace om
