/*
 * Checks that a stage is repainted only where it changed and still looks as if it had been drawn
 * in one go. The window image is carried on from frame to frame: draw() brings it up to date, and
 * expectSameAsAnew() compares it with the same stage drawn into an empty image. Most tests
 * therefore draw once, change something, draw again and compare. Frames without a change matter
 * too, since bitmaps are prepared and kept while things rest; CountedBar counts the drawings from
 * paths to show that these bitmaps are used.
 */
#include "platform/drawing/Renderer.hpp"

#include <cmath>

#include "platform/drawing/ChangedArea.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/DrawingTest.hpp"

namespace om {

class RendererTest : public DrawingTest {
 protected:
  // around() turns the painted areas into a single Rect. The tests ask only whether it is empty or
  // the whole window; what lies between two changed places has to be checked by its pixels.
  Rect draw() { return around(stage.draw(*window)); }
  std::uint32_t at(int x, int y) {
    const auto pixels = window->pixels();
    return pixels.at(static_cast<std::size_t>(y) * window->width() + x);
  }
  // What has been brought up to date piece by piece must look like what is drawn at once.
  void expectSameAsAnew() {
    Image anew(window->width(), window->height());
    // A new Renderer has kept nothing from earlier frames, which makes its picture the measure for
    // the one built up in steps.
    Renderer().draw(stage, anew);
    EXPECT_EQ(differences(window->pixels(), anew.pixels()), 0);
  }

  Ref<Image> window = make<Image>(1024, 768);
};

TEST_F(RendererTest, DrawsOnlyWhatChanged) {
  const auto moving = addBox({100, 100, 50, 50});
  addBox({600, 600, 50, 50}, 0x0000FF);
  EXPECT_EQ(draw(), (Rect{0, 0, 1024, 768}));
  EXPECT_EQ(at(120, 120), RED);
  EXPECT_EQ(at(10, 10), 0U) << "transparent where nothing is drawn";
  EXPECT_TRUE(draw().empty());

  // Spoil the picture: what is not drawn again stays spoilt.
  window->setPixels(std::vector<std::uint32_t>(std::size_t{1024} * 768, WHITE));
  moving->setPosition(800, 100);
  EXPECT_FALSE(draw().empty());
  EXPECT_EQ(at(120, 120), 0U);
  EXPECT_EQ(at(820, 120), RED);
  EXPECT_EQ(at(400, 120), WHITE) << "between the two places";
  EXPECT_EQ(at(620, 620), WHITE);
  EXPECT_TRUE(draw().empty());
  stage.add(make<Sprite>())->graphics().rect({0, 0, 1024, 768}, fill(0, 0));
  EXPECT_TRUE(draw().empty()) << "for what only catches the pointer";
}

TEST_F(RendererTest, AWindowOfAnUnusualShapeGoesOnInTheColoursOfTheEdges) {
  constexpr std::uint32_t BLUE = 0xFF0000FF;
  const auto sky = addBox({-476, 0, 1976, 400}, 0x0000FF);
  addBox({-476, 400, 1976, 368});
  // 1000 x 800 is taller in proportion than the stage of 1024 x 768: scaled to 1000 wide, the
  // stage is only 750 high, which leaves rows free above and below. 2400 x 700 is wider than even
  // the boxes reach, as 1976 * 700 / 768 is about 1801.
  for (const auto& [width, height] : {std::pair{1000, 800}, {300, 700}, {1001, 777}, {2400, 700}, {2333, 777}}) {
    window = make<Image>(width, height);
    draw();
    for (const int x : {0, width / 2, width - 1}) {
      EXPECT_EQ(at(x, 0), BLUE) << width;
      EXPECT_EQ(at(x, height - 1), RED) << width;
    }
    // The strips beside the stage take their colour from its edge, so a change there has to
    // repaint them as well.
    sky->setVisible(false);
    EXPECT_EQ(draw(), window->bounds());
    EXPECT_EQ(at(0, 0), 0U) << "a scene beneath is seen there too";
    sky->setVisible(true);
    draw();
    EXPECT_EQ(at(0, 0), BLUE);
  }
}

TEST_F(RendererTest, ShowsAWiderWindowWhatLiesBesideTheStage) {
  Image wide(2048, 768);
  addBox({-476, 0, 1976, 700});
  // At scale 1 the stage begins at pixel 512, so the red box spans pixels 36 to 2012 and this one
  // would end at 32. Pixels 0 and 30 must show the red edge carried on, not this box.
  addBox({-600, 0, 120, 700}, 0x0000FF);  // waits for its entry
  stage.draw(wide);
  const auto pixels = wide.pixels();
  for (const std::size_t x : {0, 30, 40, 2005, 2015}) EXPECT_EQ(pixels[x], RED) << x;
}

// Every kind of change, one after the other, at a scale where nothing falls on whole pixels.
TEST_F(RendererTest, LooksTheSameAsDrawnAnewAfterEveryChange) {
  window = make<Image>(1333, 1000);
  const auto group = stage.add(make<Sprite>());
  std::vector<Ref<Sprite>> tiles;
  for (int index = 0; index < 6; ++index) {
    const auto tile = group->add(make<Sprite>());
    tile->graphics().roundRect({0, 0, 60, 60}, 15, fill(0x61A6E2).withLine(2, 0x205780));
    tile->add(make<Text>(std::to_string(index), TextFormat{.size = 40}))->setPosition(12, 0);
    tile->setPosition(100 + index * 70.3, 300);
    tiles.push_back(tile);
  }
  // Each change comes on top of those before it. Several of them shrink what is seen, such as the
  // glow going from 30 to 10, so that the area reached earlier has to be cleaned as well.
  const std::vector<std::pair<const char*, std::function<void()>>> changes{
      {"move", [&] { tiles[0]->setPosition(33.3, 100.7); }},
      {"fade", [&] { tiles[1]->setAlpha(0.5); }},
      {"hide", [&] { tiles[2]->setVisible(false); }},
      {"glow", [&] { tiles[3]->setFilter(glow(0x91E600, 1, 30)); }},
      {"to front", [&] { tiles[3]->toFront(); }},
      {"scale", [&] { tiles[4]->setScale(-1.5); }},
      {"turn", [&] { tiles[5]->setRotation(30); }},
      {"show", [&] { tiles[2]->setVisible(true); }},
      {"glow less", [&] { tiles[3]->setFilter(glow(0x91E600, 1, 10)); }},
      {"shadow inside", [&] { tiles[0]->children()[0]->setFilter("", shadow(8, 45, 0, 1, 4)); }},
      {"move group", [&] { group->setPosition(5.5, 7.7); }},
      {"window",
       [&] {
         group->setWindow(Rect{100, 0, 300, 500});
       }},
      {"write", [&] { tiles[4]->find<Text>(tiles[4]->children()[0]->name())->setText("99"); }},
      {"tint", [&] { group->setTint(0xFF0000, 0.5); }},
      {"leave", [&] { tiles[3]->leave(); }},
      {"no window", [&] { group->setWindow(std::nullopt); }},
      {"fade group", [&] { group->setAlpha(0.4); }},
  };
  for (const auto& [name, change] : changes) {
    SCOPED_TRACE(name);
    change();
    for (int frame = 0; frame < 12; ++frame) draw();  // long enough for groups to be kept
    EXPECT_TRUE(draw().empty());
    expectSameAsAnew();
  }
}

// The picture that is kept of a group may be made of one that is kept of a part of it.
TEST_F(RendererTest, AFadedGroupShowsWhatIsAboutToGlow) {
  const auto group = stage.add(make<Sprite>());
  for (int index = 0; index < 40; ++index) group->graphics().circle({200.0 + 9 * index, 200}, 60, fill(0x205780));
  const auto box = group->add(make<Sprite>());
  box->graphics().rect({300, 180, 40, 40}, fill(0xFF0000));
  box->setFilter(glow(0xFFFFFF, 0));
  group->setAlpha(0.5);
  draw();
  // The group is faded as a whole, so the opaque box must hide the circles before the alpha
  // applies. Were the box faded by itself, the green and blue of 0x205780 would shine through.
  EXPECT_EQ(at(320, 200) & 0xFFFFU, 0U) << "red";
}

// Only the part in sight is kept of it.
TEST_F(RendererTest, WhatIsLargerThanTheWindowMovesOn) {
  const auto group = stage.add(make<Sprite>());
  const auto ground = group->add(make<Sprite>());
  const Gradient colours{{0, 0}, {3000, 0}, {{0, 0x0000FF}, {1, 0xFF0000}}};
  ground->graphics().rect({0, 0, 3000, 768}, fill(colours));
  for (const double alpha : {1.0, 0.5}) {
    group->setAlpha(alpha);
    for (const double x : {0, -700, -1900}) {
      group->setX(x);
      // Compared after every frame, not just the last, because a group at rest may go from being
      // drawn directly to being shown from a kept bitmap, and neither way may look different.
      for (int frame = 0; frame < 4; ++frame) {
        draw();
        expectSameAsAnew();
      }
    }
  }
}

// Its borders keep their width, so that what is seen of it reaches further than when it is stretched evenly.
TEST_F(RendererTest, WhatIsStretchedBetweenBordersLeavesNothingBehind) {
  const auto divider = stage.add(make<Sprite>());
  divider->graphics().rect({0, 0, 10, 40}, fill(0xFFFFFF, 0)).rect({4, 3, 2, 34}, fill(0x205780));
  divider->setPosition(200, 100);
  draw();
  // The upper and lower 5 units keep their height and only the 30 between them stretch. At a scale
  // of 8 the whole is 320 high and the bar from 3 to 37 reaches from 3 to 317; stretched evenly it
  // would cover just 24 to 296. Moving it must clean the larger range.
  divider->setScaleGrid(Rect{0, 5, 10, 30});
  divider->setScaleY(8);
  draw();
  expectSameAsAnew();
  divider->setX(300);
  draw();
  expectSameAsAnew();
  divider->leave();
  draw();
  expectSameAsAnew();
}

// What something covers is not drawn, but only then.
TEST_F(RendererTest, ShowsWhatIsNotQuiteCovered) {
  const auto screen = stage.add(make<Sprite>());
  const Rect all{-500, -500, 3000, 3000};
  screen->graphics().rect(all, fill(0xFF0000));
  const auto group = stage.add(make<Sprite>());
  const auto cover = group->add(make<Sprite>());
  const auto with = [&](const Style& style) {
    return [&graphics = cover->graphics(), all, style] { graphics.clear().rect(all, style); };
  };
  const Gradient fading{{0, 0}, {1024, 0}, {{0, 0x0000FF}, {1, 0x0000FF, 0}}};
  const std::vector<std::pair<const char*, std::function<void()>>> changes{
      {"translucent", with(fill(0x0000FF, 0.5))},
      {"ever less", with(fill(fading))},
      {"only a line", with(line(4, 0x0000FF))},
      {"round",
       [&] {
         cover->graphics().clear().circle({512, 384}, 500, fill(0x0000FF));
       }},
      {"too small",
       [&] {
         cover->graphics().clear().rect({0, 0, 1024, 760}, fill(0x0000FF));
       }},
      {"faded", [&] { with(fill(0x0000FF))(), group->setAlpha(0.5); }},
      {"hidden", [&] { group->setAlpha(1), group->setVisible(false); }},
      {"cut",
       [&] {
         group->setVisible(true), group->setWindow(Rect{0, 0, 1000, 800});
       }},
      {"turned",
       [&] {
         group->setWindow(std::nullopt);
         cover->graphics().clear().rect({-3000, 0, 6000, 3000}, fill(0x0000FF));
         // The upper edge now slopes down to the right: at x = 1010 it lies at 450 + 1010 *
         // tan(20°), about 818, so the pixel at y = 765 is free although the bounding box of the
         // cover contains it.
         cover->setRotation(20);
         cover->setY(450);
       }},
  };
  for (const auto& [name, change] : changes) {
    change();
    draw();
    // The red screen must show in this corner each time. A half-transparent cover leaves about 127
    // of its 255; the circle ends 500 from its centre, while the corner is about 627 away.
    EXPECT_GT(at(1010, 765) >> 16U & 255U, 100U) << name;
  }
  cover->setRotation(0);
  draw();
  EXPECT_EQ(at(1010, 765), 0xFF0000FF);
}

// Tells how often it was drawn from its paths.
class CountedBar : public Sprite {
 public:
  static constexpr Rect BOX{0, 0, 60, 200};
  [[nodiscard]] Rect contentBounds() const override { return BOX; }
  void drawContent(Canvas& canvas) override {
    ++drawn;
    canvas.fill(Path().roundRect(BOX, 20), {0x205780});
  }
  static inline int drawn = 0;
};

TEST_F(RendererTest, WhatSlidesIntoSightWasDrawnAtRest) {
  const auto pulsing = addBox({500, 600, 50, 50});
  const auto row = stage.add(make<Sprite>());
  row->setWindow(Rect{100, 100, 800, 300});
  for (int index = 0; index < 40; ++index) row->add(make<CountedBar>())->setPosition(index * 70.3, 100);
  const auto rest = [&] {
    int turns = 0;
    for (draw(); stage.restless() && turns < 100; ++turns) draw();
    EXPECT_LT(turns, 100) << "there is an end to it";
  };
  // Something else changes in every frame here, so the stage as a whole never rests. The bars out
  // of sight must be prepared all the same.
  const auto pulse = [&] {
    for (int turn = 0; turn < 200; ++turn) {
      pulsing->setAlpha(turn % 2 == 0 ? 0.5 : 1);
      draw();
    }
  };
  for (const std::function<void()>& wait : {std::function<void()>(rest), std::function<void()>(pulse)}) {
    wait();
    // Taken after the wait, which may itself draw bars. From here on, the ones that slide in must
    // come from bitmaps made beforehand.
    const int drawn = CountedBar::drawn;
    for (int step = 0; step < 50; ++step) {
      row->setX(row->x() - 20.73);
      draw();
    }
    EXPECT_EQ(CountedBar::drawn, drawn);
  }
  rest();
  expectSameAsAnew();
}

// A screen that comes is transparent for a while before it is seen through less and less.
TEST_F(RendererTest, WhatFadesInWasDrawnAtRest) {
  const auto screen = stage.add(make<Sprite>());
  screen->setAlpha(0);
  screen->add(make<CountedBar>())->setPosition(100.3, 100);
  const auto later = screen->add(make<CountedBar>());
  later->setPosition(300.3, 100);
  later->setVisible(false);
  const int before = CountedBar::drawn;
  for (draw(); stage.restless();) draw();
  EXPECT_EQ(CountedBar::drawn, before + 1) << "nobody knows whether what is hidden will be shown";
  EXPECT_EQ(at(130, 200), 0U);
  for (const double alpha : {0.1, 0.5, 1.0}) {
    // Read anew in each round, because expectSameAsAnew() draws the bars from their paths and
    // raises the shared counter.
    const int drawn = CountedBar::drawn;
    screen->setAlpha(alpha);
    draw();
    EXPECT_EQ(CountedBar::drawn, drawn) << alpha;
    expectSameAsAnew();
  }
}

// A copy may get the bitmap of what it is a copy of, but not of what only resembles it.
TEST_F(RendererTest, CopiesAreDrawnAsTheyAre) {
  const auto addFlower = [&](Point at, Colour colour = 0x61A6E2, double last = 30) {
    const auto flower = stage.add(make<Sprite>());
    for (int leaf = 0; leaf < 40; ++leaf)
      flower->graphics().circle({leaf * 2.5, 0}, leaf < 39 ? 30 : last, fill(colour));
    flower->setPosition(at);
    return flower;
  };
  const auto first = addFlower({100.3, 100});
  for (draw(); stage.restless();) draw();
  // Only this one equals the first in shapes, colour and scale, and both stand at .3 of a pixel.
  // The next differs in colour, the one after it just in the last of its 40 circles, and the
  // fourth in scale.
  addFlower({300.3, 100});
  addFlower({500.3, 100}, 0xFF0000);
  addFlower({700.3, 100}, 0x61A6E2, 50);
  addFlower({300, 300})->setScale(0.8);
  draw();
  // Only the copy can use the bitmap of the first one any longer.
  for (const auto& flower : {first, addFlower({500.3, 300})}) flower->graphics().circle({0, 0}, 60, fill(0x00FF00));
  draw();
  expectSameAsAnew();
}

// What is parked far away, endless or without extent costs nothing and spoils nothing.
TEST_F(RendererTest, DrawsOnDespiteStrangeObjects) {
  const auto box = addBox({100, 100, 50, 50});
  // NaN is unequal even to itself, so a plain comparison of old and new places would find such a
  // box changed in every frame. The second draw() must nevertheless have nothing to do.
  const double none = std::nan("");
  addBox({none, 0, 10, 10})->setFilter(glow(0xFF0000));
  addBox({0, 0, 10, none});
  addBox({0, 200, 30000, 10})->setFilter(glow(0xFF0000));
  addBox({1e12, -1e12, 10, 10})->setFilter(glow(0xFF0000));
  addBox({300, 300, 10, 10})->setScaleX(0);
  draw();
  EXPECT_EQ(at(1000, 205), RED);
  EXPECT_TRUE(draw().empty());
  // An ordinary box must still be moved and repainted properly among the strange ones.
  box->setX(200);
  draw();
  EXPECT_EQ(at(220, 120), RED);
}

}  // namespace om
