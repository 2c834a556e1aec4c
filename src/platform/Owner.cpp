/*
 * Passes an owner's requests on to whatever carries them out: the clock, a sprite's listeners, the
 * stage's keys or HTTP. The owner's life token goes along with the request, and its expiry is how
 * the receiver learns that the owner has died or was released; nothing is recorded here.
 */
#include "platform/Owner.hpp"

#include "platform/Platform.hpp"
#include "platform/display/SpriteExtras.hpp"
#include "platform/display/StageParts.hpp"
#include "platform/time/Clock.hpp"

namespace om {

Connection Owner::after(double seconds, std::function<void()> run) {
  return Platform::current().clock().call(seconds, life(), std::move(run));
}

Connection Owner::every(double seconds, std::function<void()> run, int times) {
  return Platform::current().clock().repeat(seconds, times, life(), std::move(run));
}

Connection Owner::eachFrame(std::function<void()> run) {
  return Platform::current().clock().eachFrame(life(), std::move(run));
}

Tween& Owner::tween(Sprite& target, double seconds) {
  // The clock takes over the tween, and the reference lets the caller go on setting it up.
  return Platform::current().clock().add(std::make_unique<Tween>(target, seconds, life()));
}

Tween& Owner::tween(double seconds, double from, double to, std::function<void(double)> set) {
  return Platform::current().clock().add(std::make_unique<Tween>(seconds, from, to, std::move(set), life()));
}

Connection Owner::on(Sprite& target, Pointer kind, Callback<PointerEvent> run) {
  // The first request for a kind of event makes its list.
  return target.extras().listeners[kind].add(life(), std::move(run));
}

Connection Owner::onKey(Callback<KeyEvent> run) {
  return Platform::current().stage()._parts->keys.add(life(), std::move(run));
}

Connection Owner::send(HttpRequest request, Callback<HttpReply> run) {
  return Platform::current().http().send(std::move(request), life(), std::move(run));
}

}  // namespace om
