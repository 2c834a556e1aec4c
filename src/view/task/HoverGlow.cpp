/*
 * Two listeners on the object set the glow and take it off again.
 */
#include "view/task/HoverGlow.hpp"

#include "platform/display/Sprite.hpp"

namespace om {

void glowUnderPointer(Sprite& object) {
  object.on(object, Pointer::RollOver, [&object] { object.setFilter(HOVER_GLOW); });
  object.on(object, Pointer::RollOut, [&object] { object.removeFilter(); });
}

}  // namespace om
