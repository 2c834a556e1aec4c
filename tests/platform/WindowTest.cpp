#include <GLES2/gl2.h>
#include <gmock/gmock.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "platform/desktop/DesktopHost.hpp"
#include "platform/desktop/WindowEvents.hpp"
#include "platform/desktop/WindowLayers.hpp"
#include "platform/scene/World.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {

using ::testing::ElementsAre;

namespace {

// As on a card that can't draw it.
class RefusedScene : public Scene {
 public:
  bool start() override { return false; }
  void draw(int /*width*/, int /*height*/) override { ADD_FAILURE() << "was refused"; }
  [[nodiscard]] bool changed() const override { return true; }
};

// Never closed: what the graphics driver keeps for itself counts as lost once the driver is gone.
Window& openWindow(bool card) {
  // Has to be set before the first window starts SDL's video, or a display would be needed.
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  static std::array<Window*, 2> opened{};
  // One slot for each kind of window, filled when a test first asks for it and reused afterwards.
  Window*& window = opened.at(card ? 1 : 0);
  if (!window) window = std::make_unique<Window>("test", Window::Size{1024, 768}, card).release();
  return *window;
}

}  // namespace

// A real window, which needs no display; a plain one, as where no graphics card is, if the test does not say otherwise.
class WindowTest : public ::testing::Test {
 protected:
  explicit WindowTest(bool card = false) : window(openWindow(card)) {}

  Window& window;
  TestPlatform machine;
};

// The parameter says whether the window is to use a graphics card.
class WindowLayersTest : public WindowTest, public ::testing::WithParamInterface<bool> {
 protected:
  WindowLayersTest() : WindowTest(GetParam()) {}

  [[nodiscard]] unsigned colourAt(int x, int y) const {
    if (window.plain()) {
      const auto picture = window.picture();
      return picture->pixels()[static_cast<std::size_t>(y) * picture->width() + x] & 0xFFFFFFU;
    }
    std::array<unsigned char, 4> pixel = {};
    // OpenGL counts rows from the bottom, so y is turned round: the top row 0 is read at height -
    // 1.
    glReadPixels(x, window.pixels().height - 1 - y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
    return pixel[0] << 16U | pixel[1] << 8U | pixel[2];
  }
};

TEST_P(WindowLayersTest, ShowsTheStageAboveTheSceneAndDrawsOnlyWhatChanged) {
  ASSERT_TRUE(window.open());
  // Makes sure the window is of the kind asked for; otherwise both runs could test the same way of
  // drawing.
  ASSERT_EQ(window.plain(), !GetParam());
  Stage& stage = machine.stage;
  WindowLayers layers(window, stage);
  const auto tile = stage.add(make<Sprite>());
  tile->graphics().rect({0, 0, 100, 100}, fill(0x2040FF));
  // The window may still show an earlier test's picture, so the first draw is forced.
  EXPECT_TRUE(layers.draw(true));
  EXPECT_EQ(colourAt(50, 50), 0x2040FFU);
  EXPECT_EQ(colourAt(500, 500), Stage::GROUND);
  // Nothing changed since the last draw, so no new one is made.
  EXPECT_FALSE(layers.draw(false));

  const auto scene = make<World>();
  scene->eye().setPosition({0, 0, -100});
  const auto box =
      scene->root().add(make<Model>(Mesh::box({80, 80, 10}, {0, 0, 0}), Material{.colour = 0xFF0000, .lit = false}));
  stage.setScene(scene);
  EXPECT_TRUE(layers.draw(false));
  // The tile still covers its corner: the stage lies above the scene.
  EXPECT_EQ(colourAt(50, 50), 0x2040FFU);
  EXPECT_EQ(colourAt(500, 500), 0xFF0000U);
  EXPECT_FALSE(layers.draw(false));
  box->setVisible(false);
  EXPECT_TRUE(layers.draw(false));
  // With the box hidden, the empty scene is black. The stage's ground colour shows only where
  // there is no scene.
  EXPECT_EQ(colourAt(500, 500), 0U);

  tile->setX(450);
  tile->setAlpha(0.5);
  EXPECT_TRUE(layers.draw(false));
  EXPECT_EQ(colourAt(50, 50), 0U);
  // The tile now spans 450 to 550. Half of its green 0x40 over black is 0x20, give or take one for
  // rounding.
  EXPECT_NEAR(colourAt(500, 50) >> 8U & 0xFFU, 0x20, 1);

  // This scene's start returns false, so its draw must not be called, and the ground colour comes
  // back.
  stage.setScene(make<RefusedScene>());
  EXPECT_TRUE(layers.draw(false));
  EXPECT_EQ(colourAt(50, 50), Stage::GROUND);
}

INSTANTIATE_TEST_SUITE_P(WithAndWithoutCard, WindowLayersTest, testing::Bool());

// An address is handed to the browser as it is; no shell reads it.
TEST_F(WindowTest, OpensPagesInTheBrowser) {
  // The process number keeps test runs at the same time out of each other's folder.
  const std::string folder = testing::TempDir() + "browser" + std::to_string(getpid());
  std::filesystem::create_directory(folder);
  // The script writes to "part" and then renames it, so "opened" never appears half written.
  std::ofstream(folder + "/xdg-open") << "#!/bin/sh\nprintf %s \"$1\" > " << folder << "/part; mv " << folder
                                      << "/part " << folder << "/opened\n";
  std::filesystem::permissions(folder + "/xdg-open", std::filesystem::perms::owner_all);
  const std::string path = std::getenv("PATH");
  // Put in front of the path so that this xdg-open is found before a real one.
  setenv("PATH", (folder + ":" + path).c_str(), 1);
  DesktopHost host(window, {});
  // Full of characters that a shell would act on; they must arrive unchanged.
  const std::string address = "https://school.example/?a=$(id)&b=`id`;id|id#'\"";
  EXPECT_FALSE(host.openWebPage("file:///etc/passwd"));
  EXPECT_TRUE(host.openWebPage(address));
  // The browser runs on its own, so wait for its file, up to 500 times 10 ms.
  for (int i = 0; i < 500 && !std::filesystem::exists(folder + "/opened"); ++i) usleep(10000);
  setenv("PATH", path.c_str(), 1);
  std::ifstream opened(folder + "/opened");
  EXPECT_EQ(std::string(std::istreambuf_iterator<char>(opened), {}), address);
  std::filesystem::remove_all(folder);
}

// Else a movement would be over as soon as it begins, when nothing was touched for a while.
TEST_F(WindowTest, WhatAKeyBeginsStartsWhenItIsPressed) {
  ASSERT_TRUE(window.open());
  WindowEvents events(window, machine.stage);
  // The clock jumps by 20 during the wait, while the movement lasts 0.5. Were the wait counted in,
  // x would already be 100.
  events.waited = [&] { machine.platform.turn(20); };
  double x = 0;
  const auto owner = make<Sprite>();
  owner->onKey([&] { owner->tween(0.5, 0, 100, [&](double now) { x = now; }); });
  SDL_Event key = {};
  key.type = SDL_KEYDOWN;
  key.key.keysym.sym = SDLK_a;
  SDL_PushEvent(&key);
  events.handle(0);
  machine.platform.turn(0.1);
  EXPECT_GT(x, 0);
  EXPECT_LT(x, 60);
}

TEST_F(WindowTest, HandsPointerAndKeysToTheStage) {
  ASSERT_TRUE(window.open());
  WindowEvents events(window, machine.stage);
  std::vector<std::string> heard;
  const auto owner = make<Sprite>();
  owner->onKey([&](const KeyEvent& key) { heard.push_back((key.down ? "+" : "-") + std::to_string(key.code)); });
  owner->on(machine.stage, Pointer::Press, [&](const PointerEvent& event) {
    heard.push_back("press " + std::to_string(std::lround(event.stage.x)) + (event.touch ? " touch" : ""));
  });
  owner->on(machine.stage, Pointer::Swipe, [&] { heard.emplace_back("swipe"); });

  // Sends the key's meaning and its place on the keyboard separately, as they differ between
  // layouts.
  const auto key = [](SDL_Keycode code, SDL_Scancode place, Uint16 with) {
    SDL_Event event = {};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {place, code, with, 0};
    SDL_PushEvent(&event);
  };
  // SDL gives finger positions as a share of the window: 0.5 of 1024 is 512.
  const auto finger = [](Uint32 type, float x) {
    SDL_Event event = {};
    event.type = type;
    event.tfinger.x = x;
    SDL_PushEvent(&event);
  };
  key(SDLK_a, SDL_SCANCODE_Q, KMOD_NONE);
  key(SDLK_AMPERSAND, SDL_SCANCODE_1, KMOD_NONE);  // where digits want the shift key
  key(SDLK_KP_0, SDL_SCANCODE_KP_0, KMOD_NUM);
  key(SDLK_KP_PERIOD, SDL_SCANCODE_KP_PERIOD, KMOD_NONE);
  key(SDLK_RETURN, SDL_SCANCODE_RETURN, KMOD_NONE);
  finger(SDL_FINGERDOWN, 0.5);
  finger(SDL_FINGERMOTION, 0.4F);
  finger(SDL_FINGERUP, 0.25);
  events.handle(0);
  // A letter goes by its meaning, so "a" is 65 even in the place of Q. The key of digit 1 gives 49
  // though it types "&". The keypad depends on num lock: 0 gives 96 with it, the period 46
  // without.
  EXPECT_THAT(heard, ElementsAre("+65", "+49", "+96", "+46", "+13", "press 512 touch", "swipe"));

  EXPECT_FALSE(events.closed());
  SDL_Event quit = {};
  quit.type = SDL_QUIT;
  SDL_PushEvent(&quit);
  events.handle(-1);
  EXPECT_TRUE(events.closed());
}

}  // namespace om
