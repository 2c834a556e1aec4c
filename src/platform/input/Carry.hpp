#pragma once

#include <functional>

#include "platform/Owner.hpp"
#include "platform/display/Ref.hpp"

namespace om {

// When the object stays in the hand although it is let go: near to where it was picked up, or early after that. So a
// click picks it up and a second click puts it down.
struct CarryRules {
  double distance = 20;               // to the side, up or down
  double seconds = 0;                 // that it is carried at least
  double timeOut = 10;                // then it is let go by itself; 0: never
  bool untilPress = false;            // once it has stayed in the hand, the next press puts it down, wherever it is
  std::function<bool()> atOnce = {};  // whenever this is so, it can be let go
};

// How the user carries something: a value, a point of a line, the edge of a grid. It follows the pointer, and nothing
// else can be pressed meanwhile. How it looks in the hand is for derived classes.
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
  void drop();     // here and now
  void abandon();  // without a drop
  [[nodiscard]] bool active() const { return _object != nullptr; }

 protected:
  virtual void pickedUp(Sprite& /*object*/) {}
  virtual void putDown() {}  // the object may be gone
  // Covers what else could be pressed.
  [[nodiscard]] virtual Ref<Sprite> clickCatcher();

 private:
  [[nodiscard]] Point pointer() const;
  void pressed();
  void released();
  [[nodiscard]] bool staysInHand() const;

  Sprite* _object = nullptr;
  Ref<Sprite> _catcher;
  Point _pressedAt;  // on the stage
  double _since = 0;
  bool _stayed = false;
  Place _place;
  std::function<void()> _dropped;
  CarryRules _rules;
};

}  // namespace om
