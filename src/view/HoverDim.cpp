/*
 * Two pointer handlers set the button's alpha to 0.8 and back to 1, whatever it was before.
 */
#include "view/HoverDim.hpp"

#include "platform/display/Sprite.hpp"

namespace om {

void dimUnderPointer(Sprite& button) {
  button.on(button, Pointer::Over, [&button] { button.setAlpha(0.8); });
  button.on(button, Pointer::Out, [&button] { button.setAlpha(1); });
}

}  // namespace om
