/*
 * Draws single objects into an image and compares chosen pixels with values worked out by hand.
 * Each test changes an object and then asks for pixels, which redraws the stage if something has
 * changed. Pixels are 0xAARRGGBB with the colour already multiplied by the opacity, so half-opaque
 * red reads 0x80800000.
 */
#include "platform/drawing/Canvas.hpp"
#include "platform/pictures/Picture.hpp"
#include "tests/support/DrawingTest.hpp"

namespace om {

// How single objects look, in a window with one pixel to a unit.
class LookTest : public DrawingTest {
 protected:
  std::uint32_t at(int x, int y) {
    // An empty result from draw means that nothing changed, so the last copy of the pixels still
    // holds.
    if (!stage.draw(window).empty()) _pixels = window.pixels();
    return _pixels.at(static_cast<std::size_t>(y) * window.width() + x);
  }
  unsigned opacityAt(int x, int y) { return at(x, y) >> 24U; }

 private:
  Image window{1024, 768};
  std::vector<std::uint32_t> _pixels;
};

TEST_F(LookTest, AGlowReachesHalfItsBlurForEachRunOfIt) {
  const auto box = addBox({200, 200, 100, 100});
  for (const int quality : {1, 2}) {
    box->setFilter(glow(0x00FF00, 1, 20, 2, quality));
    EXPECT_EQ(at(250, 250), RED);
    EXPECT_GT(opacityAt(302, 250), 180U);
    // The box ends at 300. A blur of 20 reaches 10 further for each run: with two runs, 317 is
    // still lit and 323 is not.
    EXPECT_GT(opacityAt(300 + 10 * quality - 3, 250), 0U);
    EXPECT_EQ(opacityAt(300 + 10 * quality + 3, 250), 0U);
    // With multiplied colours, pure green has a green part equal to its opacity and no red or
    // blue.
    EXPECT_EQ(at(302, 250) & 0xFFFFFFU, (at(302, 250) >> 24U) << 8U) << "all of it green";
  }
  box->removeFilters();
  EXPECT_EQ(opacityAt(302, 250), 0U);
}

TEST_F(LookTest, FiltersInDifferentSlotsShowTogether) {
  const auto box = addBox({200, 200, 100, 100});
  box->setFilter("wait", glow(0x00FF00, 1, 60));
  box->setFilter("spoken", glow(0xFFFFFF, 1, 10, 10));
  // The narrow white glow lies over the wide green one near the edge. At 310 the white has ended,
  // so red and blue are zero.
  EXPECT_EQ(at(301, 250), WHITE);
  EXPECT_EQ(at(310, 250) & 0xFF00FFU, 0U) << "green further out";
  EXPECT_GT(opacityAt(310, 250), 0U);
}

TEST_F(LookTest, OnlyTheGlowShowsOfAKnockout) {
  const auto box = addBox({200, 200, 100, 100});
  box->setFilter({.colour = 0xFF0000, .blurX = 20, .blurY = 20, .knockout = true});
  // 298 lies inside the box, whose own pixels are cut out.
  EXPECT_EQ(opacityAt(298, 250), 0U);
  EXPECT_GT(opacityAt(302, 250), 180U);
  box->setFilter({.alpha = 0, .knockout = true});
  EXPECT_EQ(opacityAt(250, 250), 0U) << "a pulse between two beats shows nothing";
}

TEST_F(LookTest, AnInnerGlowAndAShadowLieWhereTheyShould) {
  const auto box = addBox({200, 200, 100, 100});
  box->setFilter({.colour = 0x0000FF, .blurX = 20, .blurY = 20, .strength = 4, .inner = true});
  EXPECT_EQ(at(201, 250), 0xFF0000FF);
  EXPECT_EQ(at(250, 250), RED);
  EXPECT_EQ(opacityAt(302, 250), 0U);
  // At angle 90 the shadow falls 10 straight down: it shows at y 305, below the box's edge at 300,
  // and not above or to the right.
  box->setFilter(shadow(10, 90, 0, 0.5, 0));
  EXPECT_EQ(at(250, 305), 0x80000000);
  EXPECT_EQ(opacityAt(250, 198), 0U);
  EXPECT_EQ(opacityAt(305, 250), 0U);
}

// Corners and borders as wide as drawn, whatever the scale; of shapes and of pixels.
TEST_F(LookTest, BordersKeepTheirWidthInAScaleGrid) {
  const auto shape = make<Sprite>();
  // A red border 10 wide around a white middle, which the scale grid marks as the part that
  // stretches.
  shape->graphics().rect({0, 0, 60, 60}, fill(0xFF0000)).rect({10, 10, 40, 40}, fill(0xFFFFFF));
  const auto picture = make<Bitmap>(Stage::capture(*shape, {0, 0, 60, 60}));
  for (const Ref<Sprite>& sprite : {shape, Ref<Sprite>(picture)}) {
    stage.removeAll();
    stage.add(sprite)->setScaleGrid(Rect{10, 10, 40, 40});
    sprite->setPosition(500, 300);
    for (const double scaleX : {3.0, -3.0}) {
      SCOPED_TRACE(scaleX);
      // Three times 60 is 180 wide, so the white runs from 10 to 170. At half height the box is 30
      // high, with white from 10 to 20.
      sprite->setScaleX(scaleX);
      sprite->setScaleY(0.5);
      // A negative scale mirrors the sprite about its position, so the same distances are measured
      // to the left of 500.
      const int way = scaleX > 0 ? 1 : -1;
      EXPECT_EQ(at(500 + way * 8, 315), RED);
      EXPECT_EQ(at(500 + way * 15, 315), WHITE);
      EXPECT_EQ(at(500 + way * 165, 315), WHITE);
      EXPECT_EQ(at(500 + way * 172, 315), RED);
      EXPECT_EQ(at(500 + way * 90, 308), RED);
      EXPECT_EQ(at(500 + way * 90, 312), WHITE);
      EXPECT_EQ(opacityAt(500 + way * 182, 315), 0U);
    }
  }
}

TEST_F(LookTest, AWindowCutsInTheParentsSpace) {
  const auto parent = stage.add(make<Sprite>());
  parent->setScale(2);
  const auto box = parent->add(addBox({0, 0, 200, 200}));
  box->setWindow(Rect{10, 10, 20, 20});
  box->setX(-50);
  // The window from 10 to 30 is in the parent's units, doubled to 20 to 60 on the stage. Moving
  // the box by -50 doesn't move it.
  EXPECT_EQ(opacityAt(19, 30), 0U);
  EXPECT_EQ(at(20, 30), RED);
  EXPECT_EQ(at(59, 30), RED);
  EXPECT_EQ(opacityAt(60, 30), 0U);
}

TEST_F(LookTest, AGroupFadesAsOneLayer) {
  const auto group = stage.add(make<Sprite>());
  group->add(addBox({100, 100, 50, 50}, 0x0000FF));
  group->add(addBox({120, 100, 50, 50}));
  group->setAlpha(0.5);
  // Red hides blue here before the group fades. Fading each box by itself would let blue shine
  // through.
  EXPECT_EQ(at(130, 120), 0x80800000);
  EXPECT_EQ(at(110, 120), 0x80000080);
}

TEST_F(LookTest, ColoursChangeButNotTheOpacity) {
  const auto box = addBox({100, 100, 50, 50}, 0x804020);
  box->setTint(0x00FF00);
  EXPECT_EQ(at(120, 120), 0xFF00FF00);
  EXPECT_EQ(opacityAt(98, 120), 0U);
  // An amount of 0 takes the tint away, so the offsets work on the box's own colour.
  box->setTint(0, 0);
  box->setColourOffset(255, -255, 16);
  // Each part is held within 0 to 255: 0x80 + 255 stops at 0xFF, 0x40 - 255 at 0, and 0x20 + 16 is
  // 0x30.
  EXPECT_EQ(at(120, 120), 0xFFFF0030);
}

TEST_F(LookTest, CapturesAnObjectAsItIsInItsOwnSpace) {
  const auto box = addBox({900, 700, 20, 20});
  box->setAlpha(0.1);
  box->setScale(5);
  box->add(make<Sprite>())->graphics().rect({20, 0, 20, 20}, fill(0x0000FF, 0.5));
  // The object's place, opacity and scale don't count here. A 40 by 20 area at 2 pixels a unit
  // gives 80 by 40.
  const auto clear = Stage::capture(*box, {10, 0, 40, 20}, 2);
  EXPECT_EQ(clear->width(), 80);
  EXPECT_EQ(clear->height(), 40);
  // Row 20 is the middle. Column x shows 10 + x / 2: 10 is 15 in the red, 30 is 25 in the blue,
  // and 70 is 45, past both.
  const auto pixel = [](const Image& image, int x) { return image.pixels().at(20 * 80 + x); };
  EXPECT_EQ(pixel(*clear, 10), RED);
  EXPECT_EQ(pixel(*clear, 30), 0x80000080);
  EXPECT_EQ(pixel(*clear, 70), 0U);
  const auto opaque = Stage::capture(*box, {10, 0, 40, 20}, 2, false);
  // Half-opaque blue over a white ground.
  EXPECT_EQ(pixel(*opaque, 30), 0xFF7F7FFF);
  EXPECT_EQ(pixel(*opaque, 70), WHITE);
}

}  // namespace om
