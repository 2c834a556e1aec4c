/*
 * Draws scenes with OpenGL ES into a texture, without a window, and copies the result into cairo
 * images. Calls go through instance, which makes the context current; draw then fills the frame
 * and copy reads from it, so copy has to follow a draw of the same scene. The scene drawn last is
 * remembered, because the frame still holds its picture and it may redraw just a part.
 */
#include "platform/desktop/HiddenGraphics.hpp"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/desktop/Store.hpp"

namespace om {

namespace {

constexpr GLenum PACK_ROW_LENGTH = 0x0D02;  // of OpenGL ES 3

}  // namespace

HiddenGraphics& HiddenGraphics::instance() {
  // Released from its owner, it is never destroyed, so the context stays until the process ends.
  static HiddenGraphics* const only = std::unique_ptr<HiddenGraphics>(new HiddenGraphics).release();
  if (only->open() && eglGetCurrentContext() != only->_context) {
    eglMakeCurrent(only->_display, EGL_NO_SURFACE, EGL_NO_SURFACE, only->_context);
  }
  return *only;
}

// A context can be current in only one thread at a time, so a thread has to let go before another
// one calls instance.
void HiddenGraphics::letGo() { eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT); }

HiddenGraphics::HiddenGraphics() {
  _display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  // A surface type of 0 asks for none. Left out, it would mean windows, which a display without
  // surfaces need not offer.
  constexpr std::array<EGLint, 5> KIND = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE};
  constexpr std::array<EGLint, 3> VERSION = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};  // 3 can draw upside down
  constexpr std::array<EGLint, 3> OLDER = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
  EGLConfig config = nullptr;
  EGLint found = 0;
  eglBindAPI(EGL_OPENGL_ES_API);
  if (eglInitialize(_display, nullptr, nullptr) == EGL_FALSE ||
      eglChooseConfig(_display, KIND.data(), &config, 1, &found) == EGL_FALSE || found == 0) {
    diagnostic("nothing can be drawn in space here");
    return;
  }
  for (const auto& version : {VERSION, OLDER}) {
    if (!_context) _context = eglCreateContext(_display, config, EGL_NO_CONTEXT, version.data());
  }
  if (!_context || eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _context) == EGL_FALSE) {
    diagnostic("nothing can be drawn in space here");
    _context = nullptr;
    return;
  }
  // Needs the current context from above.
  const std::string abilities = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  const auto able = [&](const char* name) { return abilities.find(name) != std::string::npos; };
  // An address may be returned even for a function that the driver lacks, so the name of the
  // extension is checked as well.
  _turn = reinterpret_cast<decltype(_turn)>(eglGetProcAddress("glFramebufferParameteriMESA"));
  _likePictures = able("GL_MESA_framebuffer_flip_y") && able("GL_EXT_texture_format_BGRA8888") &&
                  able("GL_EXT_read_format_bgra") && _turn != nullptr;
}

void HiddenGraphics::aim(int width, int height) {
  if (_frame == 0) {
    glGenFramebuffers(1, &_frame);
    glGenTextures(1, &_colours);
    glGenRenderbuffers(1, &_depth);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, _frame);
  glViewport(0, 0, width, height);
  if (_width == width && _height == height) return;
  _width = width;
  _height = height;
  // New storage holds no picture, so the next draw has to be a whole one, even of the same scene.
  _drawn = nullptr;
  const GLenum order = _likePictures ? GL_BGRA_EXT : GL_RGBA;
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, _colours);
  glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(order), width, height, 0, order, GL_UNSIGNED_BYTE, nullptr);
  // The default filter expects smaller levels, which this texture does not have.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colours, 0);
  glBindRenderbuffer(GL_RENDERBUFFER, _depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth);
}

Rect HiddenGraphics::draw(Scene& scene, int width, int height) {
  aim(width, height);
  // The same scene as last time says itself which part has changed. For another one, or after a
  // change of size, everything is new.
  if (std::exchange(_drawn, &scene) == &scene) return scene.redraw(width, height);
  scene.draw(width, height);
  return {0, 0, width + 0.0, height + 0.0};
}

void HiddenGraphics::copy(Image& picture, const Rect& part) const {
  const int left = static_cast<int>(part.x);
  const int top = static_cast<int>(part.y);
  const int width = static_cast<int>(part.width);
  const int height = static_cast<int>(part.height);
  cairo_surface_t* const surface = picture.store().surface.get();
  // Cairo has to finish its own drawing before the pixels are touched directly, and be told
  // afterwards that they changed.
  cairo_surface_flush(surface);
  // Cairo gives the length of a row in bytes, and it can be longer than the picture is wide.
  const int perRow = cairo_image_surface_get_stride(surface) / static_cast<int>(sizeof(std::uint32_t));
  auto* const to = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface)) +
                   static_cast<std::ptrdiff_t>(top) * perRow + left;
  glBindFramebuffer(GL_FRAMEBUFFER, _frame);
  if (_likePictures) {
    // Turned over, the frame counts rows from the top as pictures do, so the pixels can go
    // straight into place. Row length and turn are set back afterwards, or later reading and
    // drawing would be affected.
    _turn(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
    glPixelStorei(PACK_ROW_LENGTH, perRow);
    glReadPixels(left, top, width, height, GL_BGRA_EXT, GL_UNSIGNED_BYTE, to);
    glPixelStorei(PACK_ROW_LENGTH, 0);
    _turn(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_FALSE);
  } else {
    // OpenGL begins at the bottom and names red first.
    std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    // Counted from the bottom: in a frame 100 high, a part 20 high at 10 begins at 70.
    glReadPixels(left, _height - top - height, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    for (std::ptrdiff_t row = 0; row < height; ++row) {
      // The last row read is the topmost of the part.
      const auto from = pixels.begin() + (height - 1 - row) * width;
      std::transform(from, from + width, to + row * perRow, [](std::uint32_t pixel) {
        // Swaps red and blue and leaves green and cover: 0xFF112233 becomes 0xFF332211.
        return (pixel & 0xFF00FF00U) | (pixel & 0xFFU) << 16U | (pixel >> 16U & 0xFFU);
      });
    }
  }
  cairo_surface_mark_dirty(surface);
}

}  // namespace om
