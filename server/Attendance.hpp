#pragma once

namespace om {

// How steadily a pupil practises. Days are counted from the first of 1970; weeks begin on Monday.
struct Attendance {
  int lastDay = 0;  // 0 before the first
  int daysInARow = 0;
  int minutes = 0;  // in the week of the last day

  void comeOn(int day);
};

// By this machine's calendar.
[[nodiscard]] int today();

}  // namespace om
