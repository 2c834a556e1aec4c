/*
 * Keeps a streak of days and a week's minutes up to date from day numbers that today() supplies.
 */
#include "server/Attendance.hpp"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace om {

namespace {

// Day 3, a Sunday, gives 0; day 4, a Monday, gives 1.
int weekOf(int day) { return (day + 3) / 7; }  // it all began on a Thursday

}  // namespace

void Attendance::comeOn(int day) {
  const bool isNew = lastDay == 0;
  if (!isNew && weekOf(day) != weekOf(lastDay)) minutes = 0;
  // Coming again on the same day leaves the streak alone.
  if (!isNew && day > lastDay) daysInARow = day == lastDay + 1 ? daysInARow + 1 : 1;
  daysInARow = std::max(daysInARow, 1);
  lastDay = day;
}

int today() {
  using namespace std::chrono;
  const std::time_t now = std::time(nullptr);
  std::tm date{};
  localtime_r(&now, &date);
  const sys_days day = year(date.tm_year + 1900) / (date.tm_mon + 1) / date.tm_mday;
  return static_cast<int>(day.time_since_epoch().count());
}

}  // namespace om
