#include "platform/machine/Program.hpp"

#include <algorithm>
#include <optional>

#include "platform/Platform.hpp"
#include "platform/desktop/CurlHttp.hpp"
#include "platform/desktop/DesktopHost.hpp"
#include "platform/desktop/LaunchDoor.hpp"
#include "platform/desktop/SdlSound.hpp"
#include "platform/desktop/WindowEvents.hpp"
#include "platform/desktop/WindowLayers.hpp"
#include "platform/display/Stage.hpp"

namespace om {

namespace {

constexpr const char* TITLE = "Orvanta Math";
constexpr double LAST_MOMENT = 2;       // for what is on its way to a server when the program is closed
constexpr double NETWORK_WAIT = 0.005;  // between looks at what the network has brought

// Nothing moves any more, but scores still arrive.
void close(Platform& platform, CurlHttp& http, WindowEvents& events) {
  Host& host = platform.host();
  events.waited = nullptr;
  host.tellClosing();
  for (const double end = host.time() + LAST_MOMENT; http.busy() && host.time() < end; http.turn()) {
    events.handle(NETWORK_WAIT);
  }
}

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
  std::optional<LaunchDoor> door(std::in_place);
  door->open(WindowEvents::wake);
  const Host& host = platform.host();
  double last = host.time();
  events.waited = [&] {
    const double time = host.time();
    platform.turn(time - last);
    last = time;
  };
  while (!events.closed()) {
    layers.draw(events.exposed());
    window.show();
    window.setCursor(stage.wantsHandCursor(), stage.pointerHidden());

    // A hidden window is not drawn: nothing in it would come to rest.
    double wait = stage.restless() && !window.hidden() ? 0 : platform.clock().untilNext();
    if (wait >= 0) wait = std::max(wait, last + Clock::FRAME - host.time());
    if (http.busy()) wait = wait < 0 ? NETWORK_WAIT : std::min(wait, NETWORK_WAIT);
    events.handle(wait);
    for (const auto& launch : door->launches()) {
      window.raise();
      platform.host().tellLaunch(launch);
    }
  }
  door.reset();  // who starts the program now gets a new one
  window.hide();
  close(platform, http, events);
  return 0;
}

}  // namespace om
