/*
 * Joins the program to the page. runProgram makes the one window, lets the program begin, draws
 * once and hands the window's pointer to the page, which from then on calls the exported functions
 * at the end. A frame turns the platform, draws and then follows with cursor and keyboard; events
 * go through hear, which follows at once. The stage is drawn into _picture, whose changed parts
 * are converted and shown, while a scene is drawn by OpenGL ES into the element "#scene".
 */
#include "platform/web/WebWindow.hpp"

#include <GLES2/gl2.h>
#include <emscripten/html5.h>

#include <functional>
#include <numeric>

#include "platform/machine/Program.hpp"
#include "platform/web/PageCalls.hpp"
#include "platform/web/Store.hpp"
#include "platform/web/WebHost.hpp"
#include "platform/web/WebHttp.hpp"
#include "platform/web/WebSound.hpp"

namespace om {

namespace {

// The page sends these as plain numbers, Down as 0 up to Gone as 3, so the order has to agree with
// the script.
enum PointerKind : char { Down, Moved, Up, Gone };

// The page wants the colours not multiplied by the alpha.
std::uint32_t divided(std::uint32_t argb) {
  const std::uint32_t alpha = argb >> 24U;
  // A clear pixel has no alpha to divide by.
  if (alpha == 0) return 0;
  const auto part = [&](unsigned shift) {
    // Adding half the alpha rounds to the nearest: a part of 64 under alpha 128 gives (64 * 255 +
    // 64) / 128 = 128. The cap keeps a part greater than its alpha from spilling into the next
    // colour.
    return std::min(((argb >> shift & 255U) * 255 + alpha / 2) / alpha, std::uint32_t{255}) << shift;
  };
  return alpha << 24U | part(16) | part(8) | part(0);
}

// Returns the place behind the last pixel written, where show goes on with the next row.
std::uint32_t* toPage(const std::uint32_t* from, int count, std::uint32_t* to) {
  // The alpha bits stay full only if they are full in all the pixels. The division can then be
  // skipped, as it would change nothing.
  const std::uint32_t common = std::accumulate(from, from + count, 0xFF000000U, std::bit_and<>());
  if (common == 0xFF000000U) return std::transform(from, from + count, to, redFirst);
  return std::transform(from, from + count, to, [](std::uint32_t argb) { return redFirst(divided(argb)); });
}

}  // namespace

// Members are set in the order of their declaration: _host takes the bare pointer before the
// platform takes over ownership, and _stage is there before _input needs it.
WebWindow::WebWindow(std::unique_ptr<WebHost> host)
    : _host(host.get()),
      _platform({.host = std::move(host),
                 .http = std::make_unique<WebHttp>(),
                 .sound = std::make_unique<WebSound>(),
                 .resources = RESOURCES_FOLDER}),
      _stage(&_platform.stage()),
      _input(*_stage) {}

void WebWindow::frame(double seconds) {
  _platform.turn(seconds);
  draw();
  follow();
}

void WebWindow::draw() {
  int width = 0;
  int height = 0;
  pageSize(&width, &height);
  // The first call has no picture yet and counts as a change of size.
  const bool resized = !_picture || _picture->width() != width || _picture->height() != height;
  if (resized) {
    _picture = make<Image>(width, height);
    pageLayer(width, height);
    _input.setSize(width, height);
  }
  for (const Rect& place : _stage->draw(*_picture)) show(place);
  drawScene(resized);
}

void WebWindow::show(const Rect& changed) {
  constexpr int AT_ONCE = 1 << 17;  // pixels; to get the memory for a whole window takes long
  const int left = static_cast<int>(changed.left());
  const int bottom = static_cast<int>(changed.bottom());
  const int width = static_cast<int>(changed.width);
  // A width of 1000 gives strips of 131 rows, and one beyond AT_ONCE still gets a row at a time.
  // The width divides here, so it must be at least one whole pixel.
  const int rows = std::max(AT_ONCE / width, 1);
  for (int top = static_cast<int>(changed.top()); top < bottom; top += rows) {
    const int height = std::min(rows, bottom - top);
    // The buffer grows but does not shrink, so later strips use the same memory again.
    _shown.resize(std::max(_shown.size(), static_cast<std::size_t>(width) * height));
    std::uint32_t* to = _shown.data();
    for (int row = top; row < top + height; ++row) to = toPage(_picture->store().pixels.row(row) + left, width, to);
    pageShow(_shown.data(), left, top, width, height);
  }
}

void WebWindow::drawScene(bool resized) {
  const int width = _picture->width();
  const int height = _picture->height();
  const Ref<Scene> scene = _stage->scene();
  // The scene is remembered even if it then fails to start, so a failed one is not tried again at
  // each frame.
  const bool fresh = std::exchange(_offered, scene) != scene;
  if (fresh) {
    // openScene comes first, so that a context is current when the scene starts.
    _scene = scene && openScene() && scene->start() ? scene : nullptr;
    if (!_scene) pageScene(0, 0);
  }
  // A scene that is neither new, resized nor changed is not drawn again.
  if (!_scene || !(fresh || resized || _scene->changed())) return;
  pageScene(width, height);
  glViewport(0, 0, width, height);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  _scene->draw(width, height);
}

bool WebWindow::openScene() {
  // The context is made once and serves later scenes too. A negative result is also kept, and is
  // not tried again.
  if (_context == 0) {
    EmscriptenWebGLContextAttributes wanted;
    emscripten_webgl_init_context_attributes(&wanted);
    _context = static_cast<int>(emscripten_webgl_create_context("#scene", &wanted));
  }
  return _context > 0 && emscripten_webgl_make_context_current(_context) == EMSCRIPTEN_RESULT_SUCCESS;
}

void WebWindow::pointer(int kind, int finger, Point at, double seconds) {
  const bool touch = finger >= 0;
  switch (kind) {
    case Down:
      touch ? _input.fingerPressed(finger, at, seconds) : _input.mousePressed(at);
      break;
    case Moved:
      touch ? _input.fingerMoved(finger, at) : _input.mouseMoved(at);
      break;
    case Up:
      touch ? _input.fingerReleased(finger, at, seconds) : _input.mouseReleased(at);
      break;
    // Gone, and any number unknown here, ends the pointer without a release.
    default:
      touch ? _input.fingerLost(finger) : _input.mouseLeft();
  }
}

void WebWindow::text(int deleted, const std::string& added) {
  // Deletions come before the new text. When a keyboard corrects "teh" to "the" with 2 deleted and
  // "he" added, the stage gets two Backspaces, each pressed and released, and then "he".
  for (; deleted > 0; --deleted) {
    for (const bool down : {true, false}) _stage->keyChanged({down, static_cast<int>(Key::Backspace)});
  }
  if (!added.empty()) _stage->textTyped(added);
}

void WebWindow::fullScreenLeft() { _host->leftFullScreen(); }

void WebWindow::closing() { _host->tellClosing(); }

void WebWindow::follow() {
  const std::pair cursor(_stage->wantsHandCursor(), _stage->pointerHidden());
  // The page hears of the cursor only when it changes, but of typing each time.
  if (std::exchange(_cursor, cursor) != cursor) pageCursor(cursor.first, cursor.second);
  pageTyping(_stage->focus() != nullptr);
}

void WebWindow::hear(const std::function<void()>& event) {
  // The event runs before follow, so a focus it sets already counts.
  _platform.guard(event);
  // At once: a browser opens its keyboard only while it tells of a gesture.
  follow();
}

int runProgram(const std::vector<std::string>& /*arguments*/, const std::function<void()>& begin) {
  // Static, because the page keeps the bare pointer and calls with it after this function has
  // returned.
  static const auto window = std::make_unique<WebWindow>(std::make_unique<WebHost>());
  Platform::current().guard(begin);
  window->draw();
  pageRun(window.get());
  return 0;
}

}  // namespace om

// Called by Page.js.
extern "C" {

// Nothing in C++ calls these functions, so the linker would drop them without the KEEPALIVE mark.
EMSCRIPTEN_KEEPALIVE void pageFrame(om::WebWindow* window, double seconds) { window->frame(seconds); }

EMSCRIPTEN_KEEPALIVE void pagePointer(om::WebWindow* window, int kind, int finger, double x, double y, double seconds) {
  window->hear([&] { window->pointer(kind, finger, {x, y}, seconds); });
}

EMSCRIPTEN_KEEPALIVE void pageWheel(om::WebWindow* window, double turns) {
  window->hear([&] { window->stage().wheelTurned(turns); });
}

EMSCRIPTEN_KEEPALIVE void pageKey(om::WebWindow* window, bool down, int code, bool shift, bool control, bool repeat) {
  window->hear([&] { window->stage().keyChanged({down, code, shift, control, repeat}); });
}

EMSCRIPTEN_KEEPALIVE void pageTyped(om::WebWindow* window, int deleted, const char* added) {
  window->hear([&] { window->text(deleted, added); });
}

EMSCRIPTEN_KEEPALIVE void pageFullScreenLeft(om::WebWindow* window) {
  window->hear([&] { window->fullScreenLeft(); });
}

EMSCRIPTEN_KEEPALIVE void pageClosing(om::WebWindow* window) {
  window->hear([&] { window->closing(); });
}
}
