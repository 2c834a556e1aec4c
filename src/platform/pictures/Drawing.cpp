/*
 * Works out what a part of a picture looks like at a given frame, from keys and stretches.
 */
#include "platform/pictures/Drawing.hpp"

#include <algorithm>

namespace om {

Point Track::at(double frame, Ease ease) const {
  // The first key after the frame; the keys must be in order and there must be at least one.
  const auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.frame > frame; });
  if (next == keys.begin()) return next->value;
  const Key& before = *std::prev(next);
  if (next == keys.end()) return before.value;
  // With keys at frames 1 and 11, frame 6 gives 0.5, so linearly 0 to 20 stands at 10.
  const double part = eased(ease, (frame - before.frame) / (next->frame - before.frame));
  return before.value + (next->value - before.value) * part;
}

bool FrameCues::empty() const {
  return shown.empty() && move.keys.empty() && scale.keys.empty() && turn.keys.empty() && alpha.keys.empty();
}

bool FrameCues::shownAt(int frame) const {
  return shown.empty() || std::any_of(shown.begin(), shown.end(), [&](const auto& stretch) {
           // Both ends of a stretch belong to it.
           return frame >= stretch.first && frame <= stretch.second;
         });
}

}  // namespace om
