#pragma once

#include <string>
#include <vector>

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"
#include "platform/scene/World.hpp"

namespace om {

// The questions of a mastery round as boxes in a square tray. The present one rises with its question before it and
// sinks while the time runs; it hears from the round and answers it through "MasteryEvent"s.
class MasteryGrid : public Owner {
 public:
  explicit MasteryGrid(World& world);

  void buildGrid(int taskCount);
  void batchUpdateBoxes(const std::vector<int>& states);  // 1: right, 2: wrong
  void lowerAllBoxes(bool levelMastered = false);         // a round ends
  void stopTweens();
  void clear();                        // takes all of it away
  [[nodiscard]] double depth() const;  // from its front edge to its back one; 0 while there is none

  void activate(bool active) { _active = active; }                 // else it neither moves nor tells anything
  void burst(const glm::vec3& at, bool stageCelebration = false);  // of small things that fly apart

 private:
  bool _active = false;
};

}  // namespace om
