#pragma once

#include <cstdint>
#include <optional>

#include "platform/display/Stage.hpp"

namespace om {

// Turns what a window hears into what the stage hears: its points into stage units, fingers into one pointer and
// quick strokes of a finger into swipes.
class WindowInput {
 public:
  explicit WindowInput(Stage& stage) : _stage(&stage) {}

  void setSize(double width, double height);  // of the window, in the unit of the points below

  void mouseMoved(Point at);
  void mousePressed(Point at);
  void mouseReleased(Point at);
  void mouseLeft();

  // The first finger down is the pointer until it is lifted; others are not heard. Two make room for the next: one that
  // lies still on nothing, as a thumb that holds the tablet, and one on a button, which counts as pressed.
  void fingerPressed(std::int64_t finger, Point at, double seconds);
  void fingerMoved(std::int64_t finger, Point at);
  void fingerReleased(std::int64_t finger, Point at, double seconds);
  // The system has taken the finger away: what it was dragging is let go outside the stage.
  void fingerLost(std::int64_t finger);

 private:
  struct Finger {
    std::int64_t id;
    Point from;
    double since;
    bool idle = false;
  };
  [[nodiscard]] Point onStage(Point at) const { return _toStage.map(at); }
  void lift(Point from);
  [[nodiscard]] bool follows(std::int64_t finger) const { return _finger && _finger->id == finger; }

  Stage* _stage;
  Matrix _toStage;
  std::optional<Finger> _finger;
};

// (-1, 0) for a stroke to the left and so on; (0, 0) when the way was too short, too slow or too slanted for a swipe.
[[nodiscard]] Point swipeDirection(Point way, double seconds);

}  // namespace om
