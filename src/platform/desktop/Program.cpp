#include "platform/Program.hpp"

#include <algorithm>

#include "platform/Platform.hpp"
#include "platform/Stage.hpp"
#include "platform/desktop/CurlHttp.hpp"
#include "platform/desktop/DesktopHost.hpp"
#include "platform/desktop/LaunchDoor.hpp"
#include "platform/desktop/SdlSound.hpp"
#include "platform/desktop/WindowEvents.hpp"
#include "platform/desktop/WindowLayers.hpp"

namespace om {

namespace {

constexpr const char* TITLE = "Orvanta Math";
constexpr double NETWORK_WAIT = 0.005;  // between looks at what the network has brought

}  // namespace

int runProgram(const std::vector<std::string>& arguments, const std::function<void()>& begin) {
  if (LaunchDoor::passOn(arguments)) return 0;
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

  WindowLayers layers(window, stage);
  WindowEvents events(window, stage);
  LaunchDoor door;
  door.open(WindowEvents::wake);
  const Host& host = platform.host();
  double last = host.time();
  while (!events.closed()) {
    if (layers.draw(events.exposed())) window.present();
    window.show();
    window.setCursor(stage.wantsHandCursor(), stage.pointerHidden());

    double wait = platform.clock().untilNext();
    if (wait >= 0) wait = std::max(wait, last + Clock::FRAME - host.time());
    if (http.busy()) wait = wait < 0 ? NETWORK_WAIT : std::min(wait, NETWORK_WAIT);
    events.handle(wait);
    for (const auto& launch : door.launches()) {
      window.raise();
      platform.host().tellLaunch(launch);
    }

    const double time = host.time();
    platform.turn(time - last);
    last = time;
  }
  return 0;
}

}  // namespace om
