#pragma once

#include <vector>

#include "platform/display/Sprite.hpp"

namespace om {

// The places of a number, from thousandths to thousands.
enum class Place : int { Thousandths = -3, Hundredths, Tenths, Ones, Tens, Hundreds, Thousands };

// One unit of a place on a dot card: a hundred, a ten, a tenth. It can be opened into ten of the next lower place.
class Dot : public Sprite {
 public:
  static constexpr double SECONDS = 0.6;  // that a change of its look takes at most

  Dot(Place place, double size);

  [[nodiscard]] Place place() const { return _place; }

  // --- Its look, until `reset`. ---

  void light();  // lights up once, as it is counted
  void turnRed();
  void crossOut();  // nearly transparent
  void reset();     // plain, whole and closed

  // --- Opened. ---

  // Ones, and what lies below thousandths can't be seen: they stay as they are. animated: the small ones come out of
  // it.
  void open(bool animated = false);
  [[nodiscard]] bool isOpen() const { return !_small.empty(); }
  [[nodiscard]] const std::vector<Ref<Dot>>& small() const { return _small; }  // ten when it is open, else none

 private:
  Place _place;
  double _size;
  std::vector<Ref<Dot>> _small;
};

}  // namespace om
