#pragma once

namespace om {

class Sprite;

// The button is drawn a little paler while the pointer is over it.
void dimUnderPointer(Sprite& button);

}  // namespace om
