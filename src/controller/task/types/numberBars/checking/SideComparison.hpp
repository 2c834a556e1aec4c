#pragma once

#include <functional>
#include <vector>

#include "controller/task/types/numberBars/checking/CheckingRow.hpp"

namespace om {

// The bars of a side that have something to show, in order; a side worth nothing has none.
[[nodiscard]] std::vector<Ref<BarController>> showingBars(const BarSide& side);

// Brings the two sides together: they slide onto one another, or, where there are only ones on the left, a dashed line
// comes down onto the taller one. Then the verdict sounds, and a wrong answer is taken apart again.
class SideComparison : public Owner {
 public:
  // done(backToTask): whether the display of the task is to come back.
  SideComparison(CheckingRow& row, bool isCorrect, std::function<void(bool backToTask)> done);

  void start();

 private:
  struct Place {
    Ref<BarController> bar;
    double x;
  };

  void meet();
  void moveToMeeting(const std::vector<Ref<BarController>>& bars, double centre);
  void part();
  void measure();
  void removeLine();
  void soundVerdict();
  [[nodiscard]] double highestTop() const;

  CheckingRow& _row;
  bool _isCorrect;
  std::function<void(bool)> _done;
  std::vector<Place> _places;  // where the meeting bars came from
  Ref<Sprite> _line;
};

}  // namespace om
