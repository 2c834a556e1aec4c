#pragma once

#include <functional>

#include "platform/Owner.hpp"
#include "platform/display/Ref.hpp"
#include "view/task/Pulse.hpp"

namespace om {

// When the object stays in the hand although it is let go: near to where it was picked up, or early after that. So a
// click picks it up and a second click puts it down.
struct CarryRules {
  double distance = 20;               // to the side, up or down
  double seconds = 0;                 // that it is carried at least
  double timeOut = 10;                // then it is let go by itself; 0: never
  std::function<bool()> atOnce = {};  // whenever this is so, it can be let go
};

// How the pupil carries something: a value, a point of a line, the edge of a grid. It follows the pointer, and nothing
// else can be pressed meanwhile.
class Carry : public Owner {
 public:
  // Told where the pointer is, in the object's parent.
  using Place = std::function<void(Point)>;

  // Moves the object onto the layer, above everything else. `place` puts it where it lies for this pointer.
  void begin(Sprite& object, const Ref<Sprite>& layer, Place place, std::function<void()> dropped,
             CarryRules rules = {});
  // The same with an object that stays in its parent. `layer` keeps what else there is from being pressed.
  void hold(Sprite& object, const Ref<Sprite>& layer, Place place, std::function<void()> dropped,
            CarryRules rules = {});
  void abandon();  // without a drop
  [[nodiscard]] bool active() const { return _object != nullptr; }

 private:
  [[nodiscard]] Point pointer() const;
  void released();
  [[nodiscard]] bool staysInHand() const;

  Sprite* _object = nullptr;
  Ref<Sprite> _catcher;  // covers what else could be pressed
  Point _pressedAt;      // on the stage
  double _since = 0;
  Place _place;
  std::function<void()> _dropped;
  CarryRules _rules;
  Pulse _glow;
};

}  // namespace om
