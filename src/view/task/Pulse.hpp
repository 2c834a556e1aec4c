#pragma once

#include <memory>

#include "platform/Owner.hpp"
#include "platform/drawing/Filter.hpp"

namespace om {

// The glows that speak to the pupil.
inline constexpr Filter FILL_GLOW{.colour = 0x91E600, .blurX = 30, .blurY = 30};   // "here, please"
inline constexpr Filter WRONG_GLOW{.colour = 0xFF0000, .blurX = 30, .blurY = 30};  // "look again"
inline constexpr Filter SPOKEN_GLOW{.colour = 0xFFFFFF, .blurX = 16, .blurY = 16, .quality = 2};

// A glow that comes and goes on one object, half a second each way.
class Pulse {
 public:
  static constexpr double SECONDS = 0.5;
  static constexpr int FOREVER = -1;

  // repeat: this often more after the first time, where coming and going count each.
  void start(Sprite& target, const Filter& glow = FILL_GLOW, int repeat = FOREVER);
  void stop();
  [[nodiscard]] bool running() const { return !_target.expired(); }

 private:
  Owner _tweens;
  std::weak_ptr<Sprite> _target;
};

}  // namespace om
