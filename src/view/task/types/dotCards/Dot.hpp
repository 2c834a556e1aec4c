#pragma once

#include <vector>

#include "platform/display/Sprite.hpp"
#include "utils/Place.hpp"

namespace om {

// One unit of a place on a dot card: a hundred, a ten, a tenth. It can be opened into ten of the next lower place. Its
// origin is its middle.
class Dot : public Sprite {
 public:
  static constexpr double SECONDS = 0.6;  // that a change of its look takes at most

  struct Room {
    double width;
    double height;
  };

  Dot(Place place, Room room);

  [[nodiscard]] Place place() const { return _place; }

  // --- Its look, until `reset`. An open one lights up and turns red in its small ones. ---

  enum class Look : char { Plain, Lit, Red };
  [[nodiscard]] Look look() const { return _look; }
  [[nodiscard]] bool isCrossedOut() const { return _crossed; }
  void light();  // lights up as it is counted, and stays lit: what is dark has not been counted yet
  void turnRed();
  void crossOut();  // a stroke, then nearly transparent
  void reset();     // plain, whole and closed

  void moveTo(Point place, double size);  // and has that size from now on

  // --- Opened. ---

  // What lies below thousandths has no dots: these stay as they are. animated: the small ones come out of it.
  void open(bool animated = false);
  // One of the small ones, or one in it: it moves out under the others, where what comes out of it can be seen.
  void openInside(const std::vector<std::size_t>& way);
  [[nodiscard]] int rows() const;  // so many times its room's height does it take then
  [[nodiscard]] bool isOpen() const { return !_small.empty(); }
  [[nodiscard]] const std::vector<Ref<Dot>>& small() const { return _small; }  // ten when it is open, else none

 private:
  void show(Look look);
  void swell();
  void draw();
  void drawForm();

  Place _place;
  Room _room;
  Look _look = Look::Plain;
  bool _crossed = false;
  double _size = 1;
  std::vector<Ref<Dot>> _small;
};

}  // namespace om
