/*
 * Names the signals around a notice movie; NOTICE_MSG alone carries data, a text.
 */
#pragma once

#include <string>

#include "event/EventName.hpp"

namespace om {

// What a notice movie tells.
struct NoticeEvent {
  static constexpr EventName<std::string> NOTICE_MSG{"NoticeEvent.NOTICE_MSG"};
  // AudioEvent has a SOUNDS_LOAD too; the front part of the text keeps them apart.
  static constexpr EventName<> SOUNDS_LOAD{"NoticeEvent.SOUNDS_LOAD"};
  static constexpr EventName<> NOTICE_CLOSED{"NoticeEvent.NOTICE_CLOSED"};
  static constexpr EventName<> SHOW_TASK_NOTICE{"NoticeEvent.SHOW_TASK_NOTICE"};
  static constexpr EventName<> REPLAY_NOTICE{"NoticeEvent.REPLAY_NOTICE"};
};

}  // namespace om
