/*
 * Names the answers to a question panel; they carry no data, so hearers must know which question
 * was asked.
 */
#pragma once

#include "event/EventName.hpp"

namespace om {

// The answers to AppEvent::SHOW_DIALOG.
struct DialogEvent {
  static constexpr EventName<> DIALOG_YES{"DialogEvent.DIALOG_YES"};
  static constexpr EventName<> DIALOG_NO{"DialogEvent.DIALOG_NO"};
  static constexpr EventName<> DIALOG_OK{"DialogEvent.DIALOG_OK"};
};

}  // namespace om
