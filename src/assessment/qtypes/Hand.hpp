#pragma once

#include <functional>
#include <optional>

#include "platform/input/Carry.hpp"

namespace om::assessment {

// What the pupil carries about in a question: by dragging it, or with one press that picks it up and another that puts
// it down, wherever that falls.
class Hand : public Owner {
 public:
  struct Rules {
    std::optional<Rect> within = {};  // for its top left corner, in its parent's space
    std::function<void()> lifted = {};
    std::function<void()> dropped = {};
  };
  // From now on the thing can be carried about in its parent, and looks it.
  void offer(Sprite& thing, Rules rules);

  [[nodiscard]] bool isCarrying() const { return _grip.active(); }
  void drop() { _grip.drop(); }  // here and now, if there is something

 private:
  // Shows what is carried in place of the pointer.
  class Grip : public Carry {
   protected:
    void pickedUp(Sprite& thing) override;
    void putDown() override;

   private:
    std::weak_ptr<Sprite> _thing;
  };

  void lift(Sprite& thing, const Rules& rules);

  Grip _grip;
};

}  // namespace om::assessment
