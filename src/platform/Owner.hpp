#pragma once

#include <functional>
#include <memory>

#include "platform/Callback.hpp"
#include "platform/Connection.hpp"
#include "platform/input/Input.hpp"
#include "platform/network/Http.hpp"
#include "platform/time/Tween.hpp"

namespace om {

class Channel;
class Sprite;
class Text;

// Whoever asks to be called back later. Everything begun through an owner belongs to it and ends with it, silently:
// inside a member function write after(0.5, [this] { close(); }) and `this` is sure to be there when the time comes.
// What must outlive the asker is begun through somebody who lives longer: driver.after(...).
class Owner {
 public:
  Owner() = default;
  virtual ~Owner() = default;
  Owner(const Owner&) = delete;
  Owner& operator=(const Owner&) = delete;

  // Time, in seconds.
  Connection after(double seconds, std::function<void()> run);
  // times 0: without end.
  Connection every(double seconds, std::function<void()> run, int times = 0);
  Connection eachFrame(std::function<void()> run);

  // tween(*tile, 0.3).x(40).alpha(1).then([this] { ... }); see Tween.hpp.
  Tween& tween(Sprite& target, double seconds);
  // Any other number, handed to `set` on its way.
  Tween& tween(double seconds, double from, double to, std::function<void(double)> set);

  // Input. The stage (Sprite::stage or Platform) hears everything that happens on it.
  Connection on(Sprite& target, Pointer kind, Callback<PointerEvent> run);
  Connection onKey(Callback<KeyEvent> run);
  Connection on(Text& field, TextNotice notice, std::function<void()> run);

  // A sound that plays to its end; not when it is stopped.
  Connection whenEnded(Channel& channel, std::function<void()> run);
  // Ending the connection abandons the exchange.
  Connection send(HttpRequest request, Callback<HttpReply> run);

  // Ends all of the above now, as destruction would; what is begun afterwards works again.
  void release() { _life.reset(); }

  // Expires when the owner dies or is released. For those who keep callbacks of their own, like the event bus.
  [[nodiscard]] std::weak_ptr<const void> life() const {
    if (!_life) _life = std::make_shared<char>();
    return _life;
  }

 private:
  mutable std::shared_ptr<const void> _life;  // made on demand: a grid has thousands of owners that ask for nothing
};

}  // namespace om
