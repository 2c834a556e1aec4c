#include "start/ScreenFades.hpp"

namespace om {
namespace {

constexpr double FADE = 0.5;  // also the wait before a screen comes, in which the old one goes

}  // namespace

void ScreenFades::show(Sprite& screen, bool shown) {
  const auto running = _running.find(&screen);
  if (shown == (running == _running.end() ? screen.visible() : running->second.shown)) return;

  Fade& fade = _running[&screen];
  fade.release();
  fade.shown = shown;
  screen.setTakesPointer(shown);
  screen.setChildrenTakePointer(shown);
  if (shown) {
    screen.setAlpha(0);
    screen.setVisible(true);
  }
  fade.tween(screen, FADE).alpha(shown ? 1 : 0).delay(shown ? FADE : 0).then([this, &screen, shown] {
    screen.setVisible(shown);
    _running.erase(&screen);
  });
}

}  // namespace om
