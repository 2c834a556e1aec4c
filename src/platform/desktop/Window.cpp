/*
 * Opens the program's window through SDL, either with an OpenGL ES 2 context or as a plain surface
 * that Cairo draws on. The constructor chooses the way, and a plain window without a usable
 * surface is replaced by one with a context; open() tells whether either worked. The window is
 * created hidden and appears with show(). In a plain one, picture() gives the image to draw on and
 * present(part) brings it to the screen. The rest deals with the cursor and with full screen,
 * which the user or the system can also end.
 */
#include "platform/desktop/Window.hpp"

#include <algorithm>
#include <filesystem>

#include "platform/Platform.hpp"
#include "platform/desktop/Store.hpp"
#include "platform/display/Stage.hpp"

namespace om {

namespace {

// The whole stage, with room for the frame around it, fits on the screen.
Window::Size firstSize() {
  constexpr double FILLED = 0.92;
  double scale = 1;
  if (SDL_Rect screen; SDL_GetDisplayUsableBounds(0, &screen) == 0) {
    // The tighter side decides, and the stage is never enlarged. Without an answer about the
    // screen the scale stays 1.
    scale = std::min({scale, FILLED * screen.w / Stage::WIDTH, FILLED * screen.h / Stage::HEIGHT});
  }
  return {static_cast<int>(Stage::WIDTH * scale), static_cast<int>(Stage::HEIGHT * scale)};
}

}  // namespace

// Looks for the first render node that Linux makes for a graphics driver; an error counts as none.
bool Window::hasGraphicsCard() {
  std::error_code problem;
  return std::filesystem::exists("/dev/dri/renderD128", problem);
}

Window::Window(const std::string& title, Size size, bool card) {
  // With both hints off SDL doesn't turn touches into mouse events or the other way round, so a
  // press doesn't arrive twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  if (SDL_Init(SDL_INIT_VIDEO) == 0) {
    // Only after SDL_Init, as firstSize() asks for the bounds of the screen.
    if (size.width == 0) size = firstSize();
    card ? openWithCard(title, size) : openPlain(title, size);
  }
  if (!open()) {
    diagnostic(std::string("no window: ") + SDL_GetError());
    return;
  }
  _arrowCursor.reset(SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_ARROW));
  _handCursor.reset(SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND));
}

void Window::openPlain(const std::string& title, Size size) {
  _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width, size.height,
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN);
  // This call is a test and also makes the first picture. It gives null if the surface's format
  // doesn't suit Cairo.
  _plain = _window && picture() != nullptr;
  if (_plain) return;
  // A window created without SDL_WINDOW_OPENGL is of no use for a context, so a new one is made.
  if (_window) SDL_DestroyWindow(_window);
  openWithCard(title, size);
}

void Window::openWithCard(const std::string& title, Size size) {
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // looking for another way first takes a tenth of a second
  // The attributes have to be set before the window is created, as they take part in choosing its
  // pixel format.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  const Uint32 kind = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN;
  _window = nullptr;
  // Where the processor has to do its work, smooth edges cost more than they are worth.
  for (const int samples : {hasGraphicsCard() ? 4 : 0, 0}) {
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0 ? 1 : 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    // The second round creates a window only if the first could not.
    if (!_window) {
      _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width, size.height,
                                 kind);
    }
  }
  if (_window) _context = SDL_GL_CreateContext(_window);
  if (_context) SDL_GL_SetSwapInterval(1);
}

// All this goes before SDL_Quit; the members' own destructors would come after it. The picture
// goes before the window, whose pixels it uses.
Window::~Window() {
  _arrowCursor.reset();
  _handCursor.reset();
  _picture = nullptr;
  if (_context) SDL_GL_DeleteContext(_context);
  if (_window) SDL_DestroyWindow(_window);
  SDL_Quit();
}

Window::Size Window::size() const {
  Size size = {};
  SDL_GetWindowSize(_window, &size.width, &size.height);
  return size;
}

Window::Size Window::pixels() const {
  Size size = {};
  SDL_GetWindowSizeInPixels(_window, &size.width, &size.height);
  return size;
}

bool Window::hidden() const {
  // Before show() the window doesn't count as hidden, so its first frame can be drawn before it
  // appears.
  return _shown && (SDL_GetWindowFlags(_window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0;
}

void Window::show() {
  if (std::exchange(_shown, true)) return;
  SDL_ShowWindow(_window);
}

void Window::hide() { SDL_HideWindow(_window); }

void Window::raise() { SDL_RaiseWindow(_window); }

void Window::present() { SDL_GL_SwapWindow(_window); }

// The system hands out other pixels when the window has changed its size.
Ref<Image> Window::picture() {
  const SDL_Surface* const surface = SDL_GetWindowSurface(_window);
  // This format has 32 bits with red, green and blue where Cairo's ARGB32 has them.
  if (!surface || surface->format->format != SDL_PIXELFORMAT_RGB888) return nullptr;
  // The same Image is returned while memory and size stay the same, so a caller can tell a change
  // by comparing references.
  if (surface->pixels == _pixels && _picture->width() == surface->w && _picture->height() == surface->h)
    return _picture;
  _pixels = surface->pixels;
  _picture = make<Image>(surface->w, surface->h);
  // Cairo only borrows the pixels here; the pitch is the length of a row in bytes, which may be
  // more than the width needs.
  _picture->store().surface.reset(cairo_image_surface_create_for_data(
      static_cast<unsigned char*>(surface->pixels), CAIRO_FORMAT_ARGB32, surface->w, surface->h, surface->pitch));
  return _picture;
}

void Window::present(const Rect& part) {
  // Drawing may still wait in the queue and has to reach the pixels before they are shown.
  _picture->store().finish();
  const SDL_Rect place = {static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.width),
                          static_cast<int>(part.height)};
  SDL_UpdateWindowSurfaceRects(_window, &place, 1);
}

void Window::setCursor(bool hand, bool hidden) {
  // SDL is called only on a change; _hand starts as false, which fits the arrow shown at first.
  if (std::exchange(_hand, hand) != hand) SDL_SetCursor((hand ? _handCursor : _arrowCursor).get());
  if ((SDL_ShowCursor(SDL_QUERY) == SDL_DISABLE) != hidden) SDL_ShowCursor(hidden ? SDL_DISABLE : SDL_ENABLE);
}

void Window::setDisplayState(DisplayState state) {
  _state = state;
  // This kind of full screen keeps the resolution of the desktop.
  SDL_SetWindowFullscreen(_window, state == DisplayState::Normal ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Window::sizeChanged() {
  SDL_Rect screen = {};
  SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(_window), &screen);
  // Both sides must be smaller: on a screen of 1920 by 1080, a window of 1280 by 720 has left full
  // screen, but one of 1920 by 1040 is not taken to have done so. If the bounds can't be had they
  // stay 0 and nothing happens.
  if (size().width < screen.w && size().height < screen.h) leaveFullScreen();
}

void Window::leaveFullScreen() {
  if (_state == DisplayState::Normal) return;
  // The state is normal again before the callback runs, so the callback sees the new one.
  setDisplayState(DisplayState::Normal);
  if (onFullScreenLeft) onFullScreenLeft();
}

}  // namespace om
