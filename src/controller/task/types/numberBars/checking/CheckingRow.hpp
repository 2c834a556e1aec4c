#pragma once

#include <vector>

#include "controller/task/types/numberBars/checking/BarSide.hpp"
#include "controller/task/types/numberBars/checking/CheckingController.hpp"

namespace om {

// How long the steps of a check take, in seconds.
struct CheckTimes {
  static constexpr double MOVE = 0.8;
  static constexpr double PAUSE = 0.25;
};

// A copy of the task's bars in which the check takes place: one bar for each place of each number.
struct CheckingRow {
  struct Home {
    Ref<BarController> bar;
    Point at;
  };

  Ref<Sprite> container = make<Sprite>();
  Ref<Sprite> numbers;  // the copy of the row of numbers; nullptr when there is none
  BarSide left;
  BarSide right;
  Ref<BarController> equals;
  std::vector<Ref<BarController>> signs;  // but the equals sign
  std::vector<Home> homes;                // where everything stood at first

  CheckingRow() = default;
  CheckingRow(const CheckedTask& task, const CheckingController::Items& placed, const CheckingController::Items& items);

  // A bar on top of the others. 1,000 and more are drawn as several pictures side by side.
  Ref<BarController> addBar(int value, Point at, double alpha = 1);
};

}  // namespace om
