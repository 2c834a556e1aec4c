#pragma once

#include "event/EventName.hpp"
#include "platform/display/Ref.hpp"

namespace om {

class BarController;

// Of the rows of number bars.
struct NumberBarEvent {
  static constexpr EventName<bool> SHOW_HIDDEN{"NumberBarEvent.SHOW_HIDDEN"};  // all items fade in, or hide at once
  // The pupil picks an item up.
  static constexpr EventName<Ref<BarController>> REMOVE_SYMBOL{"NumberBarEvent.REMOVE_SYMBOL"};
};

}  // namespace om
