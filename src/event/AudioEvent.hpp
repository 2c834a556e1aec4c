#pragma once

#include <string>

#include "event/EventName.hpp"

namespace om {

// What the sound service tells about single sounds; the ends of batches are a TaskEvent.
struct AudioEvent {
  static constexpr EventName<> SOUNDS_LOAD{"AudioEvent.SOUNDS_LOAD"};
  static constexpr EventName<> SOUND_STOPS{"AudioEvent.SOUND_STOPS"};
  static constexpr EventName<std::string> SOUND_STARTS{"AudioEvent.SOUND_STARTS"};  // the file
};

}  // namespace om
