#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The time that is left of a mastery round: a striped bar that is covered from the right.
class RoundTimerView : public Sprite {
 public:
  static constexpr double PARKED_Y = -1000;  // above the stage, while there is no round

  RoundTimerView();

  void setMaskWidth(double share);  // of the time that is used up, from 0 to 1

  [[nodiscard]] static int totalWidth();
  [[nodiscard]] static int totalHeight();

 protected:
  void onAddedToStage() override;  // raises "MasteryEvent.TIMER_VIEW_READY" the first time

 private:
  Ref<Sprite> _cover;
  bool _told = false;
};

}  // namespace om
