/*
 * Paints small scenes and checks the colours of their pixels. Tests add models to the root of the
 * fixture's world and mostly look at it through scenePicture; two work with WorldPainter itself,
 * where follow takes in the state of the world and paint then draws a part of it. Materials that
 * are not lit give their exact colour, so pixels can be compared with plain numbers. Movements go
 * on while run lets time pass.
 */
#include "platform/scene/World.hpp"

#include <gtest/gtest.h>

#include "platform/desktop/WorldPainter.hpp"
#include "playing/ScenePicture.hpp"
#include "tests/support/DrawingTest.hpp"

namespace om {
namespace {

class WorldTest : public PlatformTest {
 protected:
  // The eye looks from z = -100 towards larger z, so a thing with a smaller z stands in front. The
  // world is declared further down but is made before this body runs.
  WorldTest() { world->eye().setPosition({0, 0, -100}); }
  // In the middle of the picture and near its edges.
  unsigned colourAt(int x, int y) {
    // Paints the scene anew at each call, so a change made just before is seen. The mask drops the
    // alpha, which lets the result be compared with a material's colour; the sky then is 0.
    const auto picture = scenePicture(world, 64, 48);
    return picture->pixels().at(static_cast<std::size_t>(y) * 64 + static_cast<std::size_t>(x)) & 0xFFFFFFU;
  }

  const Ref<World> world = make<World>();
};

const Material RED{.colour = 0xFF0000, .lit = false};
const Material BLUE{.colour = 0x0000FF, .lit = false};
const glm::vec3 SHARP{0};  // edges

TEST_F(WorldTest, ShowsWhatIsInFrontAndTheSkyAroundIt) {
  const auto near = world->root().add(make<Model>(Mesh::box({40, 40, 10}, SHARP), RED));
  // The front of this box lies at z = 45 and that of the red one at -5, so red hides it until it
  // moves aside.
  world->root().add(make<Model>(Mesh::box({40, 40, 10}, SHARP), BLUE))->setPosition({0, 0, 50});
  EXPECT_EQ(colourAt(32, 24), 0xFF0000U);
  EXPECT_EQ(colourAt(1, 1), 0U);
  near->setPosition({-60, 40, 0});  // to the left and up
  EXPECT_EQ(colourAt(32, 24), 0x0000FFU);
  EXPECT_EQ(colourAt(8, 4), 0xFF0000U);
  near->setVisible(false);
  EXPECT_EQ(colourAt(8, 4), 0U);
}

TEST_F(WorldTest, APictureStandsUprightOnASideThatFacesTheViewer) {
  Sprite drawing;
  // The upper half is red and the lower blue. Rows 14 and 34 of the picture lie ten above and ten
  // below its middle, one in each half, so a picture upside down would swap the two colours.
  drawing.graphics().rect({0, 0, 64, 32}, fill(0xFF0000)).rect({0, 32, 64, 32}, fill(0x0000FF));
  const Material material{.texture = Texture::of(drawing, {0, 0, 64, 64}, 64, 64), .lit = false};
  const auto box = world->root().add(make<Model>(Mesh::box({80, 80, 10}, SHARP), material));
  EXPECT_EQ(colourAt(32, 14), 0xFF0000U);
  EXPECT_EQ(colourAt(32, 34), 0x0000FFU);
  // The box must go first: its front at z = -5 would hide the plane, which stands at 0.
  box->leave();
  // A plane lies flat until it is turned by -90 degrees about x; then it stands upright and faces
  // the eye.
  world->root().add(make<Model>(Mesh::plane(80, 80), material))->setTurn({-90, 0, 0});
  EXPECT_EQ(colourAt(32, 14), 0xFF0000U);
  EXPECT_EQ(colourAt(32, 34), 0x0000FFU);
}

TEST_F(WorldTest, APictureThatIsDrawnBitByBitIsTheSame) {
  const auto drawing = make<Sprite>();
  // The middles are about 7 apart and the radius is 9, so neighbours overlap. As they are half
  // transparent, a circle that is drawn twice or left out changes the colours.
  for (int i = 0; i < 20; ++i) drawing->graphics().circle({3.0 + 5 * i, 5.0 + 5 * i}, 9, fill(0xFF0000, 0.5));
  const auto colours = [this](const Ref<Texture>& texture) {
    // Takes away the plane of the call before, so only the given texture is seen.
    world->root().removeAll();
    world->root()
        .add(make<Model>(Mesh::plane(150, 150), Material{.texture = texture, .lit = false}))
        ->setTurn({-90, 0, 0});
    return scenePicture(world, 300, 300)->pixels();
  };
  // Begins off the origin and is not square: on 512 by 512 pixels it is stretched about 5.28 times
  // across and 4.97 times down, so a mistake in offset or scale shows.
  constexpr Rect PART{-2, 1, 97, 103};
  const auto texture = Texture::later(drawing, PART, 512, 512);
  // After this one call by hand, the picture taken below must already equal that of a texture
  // drawn in one go.
  EXPECT_FALSE(texture->drawMore());
  EXPECT_EQ(colours(texture), colours(Texture::of(*drawing, PART, 512, 512)));
}

// Else it would flicker while it moves.
TEST_F(WorldTest, AFinePictureFarAwayShowsItsMean) {
  Sprite stripes;
  // Adding 0.0 makes a double of the counter, since braces do not let an int that is no constant
  // turn into one.
  for (int x = 0; x < 256; x += 2) stripes.graphics().rect({x + 0.0, 0, 1, 256}, fill(0xFF0000));
  for (int x = 1; x < 256; x += 2) stripes.graphics().rect({x + 0.0, 0, 1, 256}, fill(0x0000FF));
  const Material material{.texture = Texture::of(stripes, {0, 0, 256, 256}, 256, 256), .lit = false};
  world->root().add(make<Model>(Mesh::plane(60, 60), material))->setTurn({-90, 0, 0});
  // Stripes of one pixel are far finer here than the picture's pixels. Half red and half blue is
  // 127.5 in each channel, rounded to 0x80.
  for (const int x : {25, 32, 38}) EXPECT_EQ(colourAt(x, 24), 0x800080U) << x;
}

// Else a part that is painted anew would stand out from the rest.
TEST_F(WorldTest, APictureIsAsFineInAPartAsInTheWhole) {
  Sprite stripes;
  for (int x = 0; x < 512; x += 4) stripes.graphics().rect({x + 0.0, 0, 2, 512}, fill(0xFF0000));
  const Material material{.texture = Texture::of(stripes, {0, 0, 512, 512}, 512, 512), .lit = false};
  // Turned by 70 degrees, one side is much nearer than the other, so the fineness of the texture
  // changes across the picture.
  world->root().add(make<Model>(Mesh::plane(300, 300), material))->setTurn({-90, 70, 0});
  WorldPainter painter;
  // Must come before paint, which is given no world and draws what was taken in here.
  painter.follow(*world, 320, 240);
  Image picture(320, 240);
  painter.paint(picture, picture.bounds());
  // A copy, because the parts below are painted into the same picture.
  const auto whole = picture.pixels();
  // Each part reaches to the right edge and is painted over by the next but for its first 20
  // columns: 4 to 23 stay from the first, 24 to 43 from the second. So the end compares the
  // beginnings of many parts with the whole.
  for (int left = 4; left < 320; left += 20) painter.paint(picture, {left + 0.0, 0, 320.0 - left, 240});
  EXPECT_LT(differences(picture.pixels(), whole), 1000) << "more than a pixel or two beside where the fineness changes";
}

// A shadow on the ground must not darken what stands before it, nor vanish into what it lies on.
TEST_F(WorldTest, WhatLiesCloseAboveAnotherIsSeenButNotThroughIt) {
  const auto wall = world->root().add(make<Model>(Mesh::box({9000, 9000, 2}, SHARP), RED));
  const Material shadow{.colour = 0x0000FF, .lit = false, .transparent = true};
  const auto pane = world->root().add(make<Model>(Mesh::plane(9000, 9000), shadow));
  for (const float turn : {0.0F, 40.0F, 70.0F}) {
    wall->setTurn({0, turn, 0});
    pane->setTurn({-90, turn, 0});
    for (const float distance : {100.0F, 700.0F, 2000.0F}) {
      // The eye stands at -100, so a distance of 700 means z = 600.
      const glm::vec3 place{0, 0, distance - 100};
      // The third column of the matrix is the wall's own z axis; its opposite points out of the
      // side that faces the eye. It is read after the turn is set, else it would belong to the
      // turn before.
      const glm::vec3 towardsEye = -wall->matrix()[2];
      wall->setPosition(place);
      for (const bool before : {true, false}) {
        // The wall is 2 thick, so its front lies 1 from its middle. At 1.5 the pane floats only
        // 0.5 before the front and must be seen; at -10 it lies well behind the back and must not.
        pane->setPosition(place + towardsEye * (before ? 1.5F : -10.0F));
        const auto pixels = scenePicture(world, 1024, 768)->pixels();
        // The start of row 384, half way down. Columns 492 to 531 are the 40 around the middle,
        // and all must have the one colour, as a few wrong ones would be flicker.
        const auto middle = pixels.begin() + 384L * 1024;
        EXPECT_EQ(std::count(middle + 492, middle + 532, before ? 0xFF0000FFU : 0xFFFF0000U), 40)
            << "turned " << turn << ", " << distance << " away, " << (before ? "before" : "behind");
      }
    }
  }
}

TEST_F(WorldTest, WhiteInBrightLightStaysWhiteWhereItIsHalfTransparent) {
  const auto wall = world->root().add(make<Model>(Mesh::box({9000, 9000, 2}, SHARP), Material{.lit = false}));
  wall->setPosition({0, 0, 2000});
  const auto drawing = make<Sprite>();
  // Eight white stripes whose alpha grows from 1/9 to 8/9. White over the white wall must stay
  // white whatever the alpha, so a grey pixel means that light or alpha was reckoned in wrongly.
  for (int i = 0; i < 8; ++i) drawing->graphics().rect({8.0 * i, 0, 8, 64}, fill(0xFFFFFF, (i + 1) / 9.0));
  const Material white{.texture = Texture::of(*drawing, {0, 0, 64, 64}, 64, 64), .transparent = true};
  const auto floor = world->root().add(make<Model>(Mesh::plane(400, 400), white));
  floor->setPosition({0, -40, 100});
  for (const float alpha : {1.0F, 0.5F}) {
    // This alpha comes on top of the texture's own: the stripe of 8/9 is left with 4/9.
    floor->setAlpha(alpha);
    const auto pixels = scenePicture(world, 64, 48)->pixels();
    EXPECT_EQ(std::count(pixels.begin(), pixels.end(), 0xFFFFFFFFU), 64 * 48) << alpha;
  }
}

// The stage lies in the middle of every window, and what is drawn on it belongs to what is seen there.
TEST_F(WorldTest, BeneathTheStageAWindowOfAnyShapeShowsTheSame) {
  world->root().add(make<Model>(Mesh::box({20, 40, 1}, SHARP), RED))->setPosition({-40, 10, 0});
  world->root().add(make<Model>(Mesh::box({20, 20, 1}, SHARP), BLUE))->setPosition({30, -20, 0});
  const auto stagePart = [this](int width, int height) {
    const auto pixels = scenePicture(world, width, height)->pixels();
    std::vector<std::uint32_t> part;
    // Cuts the middle 128 by 96 pixels out. For 200 by 96 these are columns 36 to 163, for 128 by
    // 180 rows 42 to 137.
    for (int y = (height - 96) / 2; y < (height + 96) / 2; ++y) {
      const auto row = pixels.begin() + static_cast<std::ptrdiff_t>(y) * width + (width - 128) / 2;
      part.insert(part.end(), row, row + 128);
    }
    return part;
  };
  // This window is just as large as the part, so nothing is cut off; the others add room only at
  // the sides, or only above and below.
  const auto plain = stagePart(128, 96);
  EXPECT_EQ(stagePart(200, 96), plain);
  EXPECT_EQ(stagePart(128, 180), plain);
}

// A badge may still fly when the board is left.
TEST_F(WorldTest, WhatSomebodyHoldsMovesOnWithoutItsWorld) {
  Ref<Model> badge;
  {
    World board;
    // Nobody but the board holds the node in between, so both are gone at the end of the block,
    // while the badge lives on through its Ref. It must then have no parent, rather than point to
    // the node.
    badge = board.root().add(make<Node>())->add(make<Model>(Mesh::box({4, 4, 4}, SHARP), RED));
    badge->moveTo({0, 9, 0}, {.seconds = 1});
  }
  run(1.1);
  EXPECT_EQ(badge->position(), glm::vec3(0, 9, 0));
  EXPECT_EQ(badge->parent(), nullptr);
}

TEST_F(WorldTest, IsDrawnAnewOnlyWhileSomethingMoves) {
  const auto box = world->root().add(make<Node>())->add(make<Model>(Mesh::box({40, 40, 10}, SHARP), RED));
  // Looked at only so that the world is drawn once; after that, time alone must not make it
  // change.
  colourAt(0, 0);
  run(0.5);
  EXPECT_FALSE(world->changed());
  int ends = 0;
  box->moveTo({0, 90, 0}, {.seconds = 1, .then = [&] { ++ends; }});
  run(0.5);
  EXPECT_TRUE(world->changed());
  // Takes the place of the first movement half way. The first would have ended within the run
  // below too, so one end in the count shows that the replaced movement tells nobody.
  box->moveTo({30, 0, 0}, {.seconds = 1, .then = [&] { ++ends; }});
  // Growing runs beside the movement and must not displace it.
  box->growTo({2, 2, 2}, {.seconds = 1});  // with nobody to tell
  run(1.1);
  EXPECT_EQ(box->position(), glm::vec3(30, 0, 0));
  EXPECT_EQ(ends, 1);
}

// What is drawn over the last picture must look as if all had been drawn.
TEST_F(WorldTest, DrawsOnlyWhereSomethingHasChanged) {
  constexpr Rect WHOLE{0, 0, 320, 240};
  WorldPainter painter;
  // Each call compares with the state taken in by the last one and gives the part that must be
  // painted since. The part has to be used at once, as the next call no longer reports it.
  const auto changedPart = [&] { return painter.follow(*world, 320, 240); };
  const auto far = world->root().add(make<Model>(Mesh::box({300, 200, 10}, SHARP), BLUE));
  far->setPosition({0, 0, 80});
  const auto ball = world->root().add(make<Model>(Mesh::ball(10), RED));
  const auto pane = world->root().add(make<Model>(Mesh::box({20, 20, 1}, SHARP), RED));
  pane->setPosition({-40, 20, -10});
  EXPECT_EQ(changedPart(), WHOLE);
  Image shown(320, 240);
  painter.paint(shown, WHOLE);
  // The order counts, as each change builds on those before: the pane that leaves is already green
  // and faded.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"moved",
       [&] {
         ball->setPosition({12, 3, 0});
       }},
      {"turned to another colour", [&] { pane->setMaterial({.colour = 0x00FF00, .lit = false}); }},
      {"faded", [&] { pane->setAlpha(0.5); }},
      {"hidden", [&] { ball->setVisible(false); }},
      {"gone", [&] { pane->leave(); }},
      {"new",
       [&] {
         world->root().add(make<Model>(Mesh::ball(5), RED))->setPosition({30, -20, 0});
       }},
  };
  for (const auto& [name, change] : changes) {
    change();
    const Rect part = changedPart();
    EXPECT_FALSE(part.empty()) << name;
    // A part as large as the picture would be right but useless; these small changes must stay
    // below 19200 pixels, a quarter.
    EXPECT_LT(part.width * part.height, 320 * 240 / 4) << name;
    painter.paint(shown, part);
    // Painted from nothing by the same painter, while the other picture only got the changed
    // parts; both must agree in every pixel.
    Image whole(320, 240);
    painter.paint(whole, WHOLE);
    EXPECT_EQ(shown.pixels(), whole.pixels()) << name;
  }
  // Setting the place it already has is no change.
  far->setPosition({0, 0, 80});
  EXPECT_TRUE(changedPart().empty());
  world->eye().setPosition({0, 5, -100});
  EXPECT_EQ(changedPart(), WHOLE);
  for (const bool paused : {true, false}) {
    world->pause(paused);
    // The move of the eye was taken in above without being painted, so pausing and going on must
    // each report a part of their own. The pixel checked is the middle one: black while paused,
    // not black afterwards.
    painter.paint(shown, changedPart());
    EXPECT_EQ(shown.pixels().at(120 * 320 + 160) == 0xFF000000U, paused);
  }
}

}  // namespace
}  // namespace om
