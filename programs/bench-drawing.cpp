/*
 * Times the drawing of one scene after another and prints a line for each. A scene is a function
 * that puts sprites on an empty stage and returns a step, which holds on to those sprites and
 * changes them before each frame. measure() gives every scene a platform of its own, calls the
 * step and then times only the drawing into an image in memory. The scenes differ in what changes:
 * shapes, places, filters, transparency or scale, in one sprite or in many.
 */
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <functional>
#include <string>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/text/Text.hpp"

// Draws busy scenes at 1920 x 1080 and prints what a frame takes.

namespace {

using namespace om;

// Also sets the speed of growingPanel and the places from which measure() reads its figures.
constexpr int FRAMES = 120;

Ref<Sprite> makeTile(int value) {
  auto tile = make<Sprite>();
  tile->graphics().roundRect({0, 0, 64, 64}, 15, fill(0xFFFFFF).withLine(2, 0x205780));
  const auto text = tile->add(make<Text>(std::to_string(value % 10), TextFormat{.size = 48, .colour = 0x61A6E2}));
  text->setFilter(shadow(1, 90, 0, 1, 2));
  text->setPosition(16, -5);
  return tile;
}

// A scene fills the stage and says what happens before each frame.
using Step = std::function<void(int frame)>;

// All twelve arcs are shapes of one sprite, cleared and built again for each frame.
Step twelveArcs(Sprite& stage) {
  const auto arcs = stage.add(make<Sprite>());
  return [arcs](int frame) {
    arcs->graphics().clear();
    for (int arc = 0; arc < 12; ++arc) {
      // Swings between 40 and 160, with each arc one radian ahead of its neighbour, so that they
      // differ in height.
      const double height = 100 + 60 * std::sin(frame * 0.1 + arc);
      const auto at = [&](int step) {
        return Point{20.0 + arc * 80 + step, 500 - height * std::sin(step / 80.0 * 3.14159)};
      };
      Path path;
      path.moveTo(at(0).x, at(0).y);
      // Each curve spans two steps, with the point between as its control point: 40 curves an arc,
      // 480 a frame.
      for (int piece = 0; piece < 80; piece += 2) {
        path.quadTo(at(piece + 1).x, at(piece + 1).y, at(piece + 2).x, at(piece + 2).y);
      }
      arcs->graphics().path(path, line(4, 0xF2705E));
    }
  };
}

Step twelveGlowingArcs(Sprite& stage) {
  auto step = twelveArcs(stage);
  // Relies on twelveArcs having just added its sprite as the last child. The glow belongs to the
  // sprite that holds all arcs, not to single arcs.
  stage.children().back()->setFilter(glow(0xFFFFFF, 0.6, 2));
  return step;
}

// Makes 100 rows of 100 cells, 7 apart, each a sprite of its own. Cell 250 is in column 50 of row
// 2, at (450, 44). The grid that holds them becomes the last child of the stage.
std::vector<Ref<Sprite>> addGrid(Sprite& stage) {
  std::vector<Ref<Sprite>> cells;
  const auto grid = stage.add(make<Sprite>());
  for (int index = 0; index < 10000; ++index) {
    auto cell = grid->add(make<Sprite>());
    cell->graphics().rect({0, 0, 6.5, 6.5}, fill(0x61A6E2));
    cell->setPosition(100 + index % 100 * 7, 30 + std::floor(index / 100.0) * 7);
    cells.push_back(std::move(cell));
  }
  return cells;
}

Step oneCellOfAGrid(Sprite& stage) {
  return [cells = addGrid(stage)](int frame) {
    // Jumps about the grid: frames 1, 2 and 3 colour cells 37, 74 and 111. The last frame reaches
    // 4403, so no cell comes twice.
    cells[frame * 37 % 10000]->graphics().clear().rect({0, 0, 6.5, 6.5}, fill(0xFFCC33));
  };
}

// Only the parent's place changes; the 10000 cells within it stay as they are.
Step aGridThatMoves(Sprite& stage) {
  addGrid(stage);
  return [grid = stage.children().back()](int frame) { grid->setX(frame * 0.7); };
}

// The same picture as addGrid makes, but as 10000 shapes of a single sprite, all built again for
// each frame.
Step aGridDrawnAnew(Sprite& stage) {
  const auto grid = stage.add(make<Sprite>());
  return [grid](int frame) {
    grid->graphics().clear();
    for (int index = 0; index < 10000; ++index) {
      grid->graphics().rect({100 + index % 100 * 7.0, 30 + std::floor(index / 100.0) * 7, 6.5, 6.5},
                            fill(index < frame * 80 ? 0xFFCC33 : 0x61A6E2));
    }
  };
}

// Twenty tiles a row. They are 64 wide but only 50 apart, so neighbours overlap. Tile 45 is at
// (260, 160).
std::vector<Ref<Sprite>> addTiles(Sprite& stage, int count) {
  std::vector<Ref<Sprite>> tiles;
  for (int index = 0; index < count; ++index) {
    tiles.push_back(stage.add(makeTile(index)));
    tiles.back()->setPosition(10 + index % 20 * 50, 20 + std::floor(index / 20.0) * 70);
  }
  return tiles;
}

Step movingTiles(Sprite& stage) {
  return [tiles = addTiles(stage, 200)](int frame) {
    // Adds to the place a tile already has, so it moves by at most one unit a frame and swings
    // between its start and about 20 below.
    for (const auto& tile : tiles) tile->setY(tile->y() + std::sin(frame * 0.1));
  };
}

Step oneTileOverTwoHundred(Sprite& stage) {
  // The last tile was added last and so lies over the others as it crosses them.
  return [tiles = addTiles(stage, 200)](int frame) { tiles.back()->setPosition(frame * 7.3, frame * 5.1); };
}

Step pulsingGlows(Sprite& stage) {
  return [tiles = addTiles(stage, 20)](int frame) {
    // Runs from 0 at frame 0 to nearly 1 at frame 31 and back, so the glow changes in every frame.
    const double part = 0.5 - 0.5 * std::cos(frame * 0.1);
    for (const auto& tile : tiles) tile->setFilter("wait", glow(0x91E600, part, 30 * part));
  };
}

Step fadingScreen(Sprite& stage) {
  const auto screen = stage.add(make<Sprite>());
  addTiles(*screen, 200);
  // The transparency is set once on the parent, for 200 tiles that overlap. It starts at 0.5 and
  // comes close to 0 at frame 47.
  return [screen](int frame) { screen->setAlpha(0.5 + 0.5 * std::sin(frame * 0.1)); };
}

Step growingPanel(Sprite& stage) {
  const auto panel = stage.add(make<Sprite>());
  panel->graphics().roundRect({0, 0, 600, 500}, 40, fill(0x205780));
  panel->setFilter(shadow(6, 90, 0, 0.5, 12));
  addTiles(*panel, 40);
  // Begins at 0 and ends at 119 / 120, just under full size.
  return [panel](int frame) { panel->setScale(frame / static_cast<double>(FRAMES)); };
}

void measure(const char* name, Step (*scene)(Sprite&)) {
  Platform platform({nullptr, nullptr, nullptr, RESOURCES_FOLDER});
  Stage& stage = platform.stage();
  stage.graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT},
                        fill(Gradient{{0, 0}, {0, Stage::HEIGHT}, {{0, 0x9AD0F0}, {1, 0xEAF4FC}}}));
  const Step step = scene(stage);
  Image window(1920, 1080);
  std::vector<double> times;
  for (int frame = 0; frame < FRAMES; ++frame) {
    // Before the clock starts, so that building the shapes isn't counted.
    step(frame);
    const auto start = std::chrono::steady_clock::now();
    stage.draw(window);
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  // Must be taken before the sorting, which loses the order of the frames. The first frame is told
  // apart because nothing has been drawn before it.
  const double first = times.front();
  std::sort(times.begin(), times.end());
  // With 120 sorted times the median is at index 60 and the 95 % at index 114.
  std::printf("%-24s median %6.2f   95%% %6.2f   worst %6.2f   first %6.2f\n", name, times[FRAMES / 2],
              times[FRAMES * 95 / 100], times.back(), first);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::pair<const char*, Step (*)(Sprite&)>> scenes{
      {"twelve arcs", twelveArcs},
      {"twelve glowing arcs", twelveGlowingArcs},
      {"one cell of a grid", oneCellOfAGrid},
      {"a grid that moves", aGridThatMoves},
      {"a grid drawn anew", aGridDrawnAnew},
      {"200 moving tiles", movingTiles},
      {"one tile over 200", oneTileOverTwoHundred},
      {"20 pulsing glows", pulsingGlows},
      {"a fading screen", fadingScreen},
      {"a growing panel", growingPanel},
  };
  std::puts("milliseconds a frame at 1920 x 1080");
  for (const auto& [name, scene] : scenes) {
    // Any part of a name will do: "grid" runs three scenes.
    if (count < 2 || std::string(name).find(arguments[1]) != std::string::npos) measure(name, scene);
  }
}
