#pragma once

#include <functional>

#include "platform/Owner.hpp"
#include "platform/display/Ref.hpp"
#include "view/task/Pulse.hpp"

namespace om {

// How the pupil carries a value. It follows the pointer until a release more than 20 units from where it was picked up,
// to the side or up and down; so a click picks it up and a second click puts it down. After 10 s a release is assumed.
// Nothing else can be pressed meanwhile.
class Carry : public Owner {
 public:
  // Moves the object onto the layer. `place` puts it where it lies for a pointer at this point of the layer.
  void begin(Sprite& object, const Ref<Sprite>& layer, std::function<void(Point)> place, std::function<void()> dropped);
  void abandon();  // without a drop
  [[nodiscard]] bool active() const { return _object != nullptr; }

 private:
  void released();

  Sprite* _object = nullptr;
  Ref<Sprite> _catcher;  // covers what else could be pressed
  Point _pressedAt;
  std::function<void(Point)> _place;
  std::function<void()> _dropped;
  Pulse _glow;
};

}  // namespace om
