#pragma once

#include <functional>

#include "platform/display/Sprite.hpp"

namespace om {

// Says which part of something longer is shown, and lets the pointer choose another.
class ScrollBar : public Sprite {
 public:
  static constexpr double THICKNESS = 16;
  enum class Direction : char { Down, Across };

  // moved: told when the place has changed.
  ScrollBar(Direction direction, std::function<void()> moved);

  // The bar is as long as what is shown. It hides when there is nothing to scroll.
  void fit(double shown, double whole);
  [[nodiscard]] double at() const { return _at; }  // what lies before the part shown
  void scrollTo(double at);

 private:
  static constexpr double SHORTEST_THUMB = 24;
  static constexpr double MARGIN = 3;        // around the thumb
  static constexpr double FOR_FINGERS = 16;  // beside the bar, where they find the thumb too

  [[nodiscard]] double most() const { return std::max(0.0, _whole - _shown); }
  [[nodiscard]] double thumbLength() const;
  [[nodiscard]] double along(Point point) const { return _direction == Direction::Down ? point.y : point.x; }
  [[nodiscard]] Rect stretch(double length, double margin) const;
  void grasp();
  void dragged();
  void page(Point stage);

  Direction _direction;
  std::function<void()> _moved;
  double _shown = 0;
  double _whole = 0;
  double _at = 0;
  Ref<Sprite> _thumb = add(make<Sprite>());
  Connection _moving;
  Connection _letGo;
};

}  // namespace om
