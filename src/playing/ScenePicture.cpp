#include "playing/ScenePicture.hpp"

#include <GLES2/gl2.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "platform/desktop/Window.hpp"

#ifdef __SANITIZE_ADDRESS__
// Asked by the search for leaks: graphics drivers keep a little memory of each thread.
// NOLINTNEXTLINE(bugprone-reserved-identifier,cert-dcl37-c,cert-dcl51-cpp)
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so"; }
#endif

namespace om {

namespace {

// Never closed: scenes may give things back to the graphics card until the program ends.
bool openGraphics() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  static Window* const only = std::make_unique<Window>("scene").release();
  return only->open();
}

// A picture on the graphics card that is drawn into instead of the window.
class Target {
 public:
  Target(int width, int height) {
    glGenFramebuffers(1, &_frame);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glGenTextures(1, &_colours);
    glBindTexture(GL_TEXTURE_2D, _colours);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colours, 0);
    glGenRenderbuffers(1, &_depth);
    glBindRenderbuffer(GL_RENDERBUFFER, _depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth);
    glViewport(0, 0, width, height);
  }
  ~Target() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &_frame);
    glDeleteTextures(1, &_colours);
    glDeleteRenderbuffers(1, &_depth);
  }
  Target(const Target&) = delete;
  Target& operator=(const Target&) = delete;

 private:
  unsigned _frame = 0;
  unsigned _colours = 0;
  unsigned _depth = 0;
};

// The card begins at the bottom and names red first.
std::vector<std::uint32_t> readPixels(int width, int height) {
  const auto perRow = static_cast<std::size_t>(width);
  const auto rows = static_cast<std::size_t>(height);
  std::vector<std::uint32_t> read(perRow * rows);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, read.data());
  std::vector<std::uint32_t> pixels(read.size());
  for (std::size_t i = 0; i < read.size(); ++i) {
    const std::uint32_t pixel = read[(rows - 1 - i / perRow) * perRow + i % perRow];
    pixels[i] = 0xFF000000U | (pixel & 0xFFU) << 16U | (pixel & 0xFF00U) | (pixel >> 16U & 0xFFU);
  }
  return pixels;
}

}  // namespace

Ref<Image> scenePicture(const Ref<Scene>& scene, int width, int height) {
  if (!scene || !openGraphics() || !scene->start()) return nullptr;
  // Twice as large and then reduced: edges are smooth, as in a window.
  Image drawn(2 * width, 2 * height);
  const Target target(drawn.width(), drawn.height());
  scene->draw(drawn.width(), drawn.height());
  drawn.setPixels(readPixels(drawn.width(), drawn.height()));
  auto picture = make<Image>(width, height);
  Canvas(*picture).draw(drawn, picture->bounds());
  return picture;
}

Ref<Image> wholePicture(Stage& stage, const Ref<Image>& window) {
  stage.draw(*window);
  auto picture = scenePicture(stage.scene(), window->width(), window->height());
  if (!picture) return window;
  Canvas(*picture).draw(*window, picture->bounds());
  return picture;
}

double sceneMilliseconds(const Ref<Scene>& scene, int width, int height) {
  if (!scene || !openGraphics() || !scene->start()) return -1;
  const Target target(width, height);
  glFinish();
  const auto start = std::chrono::steady_clock::now();
  scene->draw(width, height);
  glFinish();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace om
