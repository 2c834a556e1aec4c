#pragma once

#include <functional>

#include "controller/task/types/numberBars/checking/CheckingRow.hpp"

namespace om {

// Works out both sides, the left one first, place by place from the ones: stacks what is added and trades ten of a
// place for one of the next; lays what is taken away over what it is taken from, opening a ten or a hundred where
// needed.
//
// Each step moves its bars and names the next step with the seconds until then.
class Regrouping : public Owner {
 public:
  // failed: a side takes away more than it has.
  Regrouping(CheckingRow& row, std::function<void()> done, std::function<void()> failed);

  void start();

  // Lines the bars of a side up by place from x on, hundreds first; returns the x behind them.
  double layOut(const BarSide& side, double x);

 private:
  void work(Place place);

  // Adding.
  double stackOnes();
  void dropZero();
  double stackTens();
  double stackHundreds();

  // Taking away.
  void subtract(Place place);
  [[nodiscard]] bool mustBorrow(Place place);
  void openHundred();
  void borrow(Place place);
  double coverOnes();
  double coverTens();
  double coverHundreds();
  void markRed(Place place, double after);

  // What a place comes to.
  void combine(Place place);
  double replaceStack(Place place, int sum);
  void carry(Place place, const Ref<BarController>& bar, int value);
  double combineHundreds(int sum);
  void settle(Place place, double pause);
  void fadeOut(const BarColumn& column);
  void followFrom(Place place, double x);
  void layOutRight(double x);
  void finishSide(double pause);

  [[nodiscard]] BarSide& side() { return _onLeft ? _row.left : _row.right; }

  CheckingRow& _row;
  std::function<void()> _done;
  std::function<void()> _failed;
  bool _onLeft = true;
  Ref<BarController> _borrowed;
};

}  // namespace om
