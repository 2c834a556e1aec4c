#include "platform/Program.hpp"

#include <GLES2/gl2.h>

#include <algorithm>
#include <chrono>

#include "platform/Platform.hpp"
#include "platform/Stage.hpp"
#include "platform/desktop/CurlHttp.hpp"
#include "platform/desktop/DesktopHost.hpp"
#include "platform/desktop/SdlSound.hpp"
#include "platform/desktop/StageLayer.hpp"
#include "platform/desktop/WindowEvents.hpp"

namespace om {

namespace {

constexpr const char* TITLE = "Orvanta Math";
constexpr double NETWORK_WAIT = 0.005;  // between looks at what the network has brought

// The two layers of the window: the scene, and above it the stage.
class Layers {
 public:
  Layers(Window& window, Stage& stage) : _window(&window), _stage(&stage) {}

  // Nothing happens while there is nothing new to see.
  void draw(bool exposed) {
    if (_window->hidden()) return;
    const Window::Size size = _window->pixels();
    if (!_picture || _picture->width() != size.width || _picture->height() != size.height) {
      _picture = make<Image>(size.width, size.height);
    }
    const Rect part = _stage->draw(*_picture);
    startScene();
    if (part.empty() && !exposed && !(_scene && _scene->changed())) return;

    if (!part.empty()) _layer.update(*_picture, part);
    glViewport(0, 0, size.width, size.height);
    glClearColor(red(Stage::GROUND), green(Stage::GROUND), blue(Stage::GROUND), 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    if (_scene) _scene->draw(size.width, size.height);
    _layer.draw();
    _window->present();
  }

 private:
  static float red(Colour colour) { return static_cast<float>(colour >> 16U & 255U) / 255; }
  static float green(Colour colour) { return static_cast<float>(colour >> 8U & 255U) / 255; }
  static float blue(Colour colour) { return static_cast<float>(colour & 255U) / 255; }

  void startScene() {
    const Ref<Scene> scene = _stage->scene();
    if (scene == _offered) return;
    _offered = scene;
    _scene = scene && scene->start() ? scene : nullptr;
  }

  Window* _window;
  Stage* _stage;
  StageLayer _layer;
  Ref<Image> _picture;
  Ref<Scene> _offered;
  Ref<Scene> _scene;  // once it has started
};

double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

int runProgram(const std::vector<std::string>& arguments, const std::function<void()>& begin) {
  Window window(TITLE);
  if (!window.open()) return 1;
  auto ownHttp = std::make_unique<CurlHttp>();
  CurlHttp& http = *ownHttp;
  Platform platform({.host = std::make_unique<DesktopHost>(window, arguments),
                     .http = std::move(ownHttp),
                     .sound = std::make_unique<SdlSound>(http),
                     .resources = RESOURCES_FOLDER});
  Stage& stage = platform.stage();
  platform.guard(begin);

  Layers layers(window, stage);
  WindowEvents events(window, stage);
  double last = now();
  while (!events.closed()) {
    layers.draw(events.exposed());
    window.show();
    window.setCursor(stage.wantsHandCursor(), stage.pointerHidden());

    double wait = platform.clock().untilNext();
    if (wait >= 0) wait = std::max(wait, last + Clock::FRAME - now());
    if (http.busy()) wait = wait < 0 ? NETWORK_WAIT : std::min(wait, NETWORK_WAIT);
    events.handle(wait);

    const double time = now();
    platform.turn(time - last);
    last = time;
  }
  return 0;
}

}  // namespace om
