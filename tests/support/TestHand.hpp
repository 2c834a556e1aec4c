/*
 * Turns names into points on the stage and plays the pointer events of a click or a drag there.
 * Presses and carries all end in carryFrom, so a subclass that overrides it changes them all.
 * Afterwards it lets time run, so that the program can react before the next step.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"

namespace om {

// A mouse, or a finger, that goes to things by their names.
class TestHand {
 public:
  TestHand(Stage& stage, std::function<void(double seconds)> run) : _stage(stage), _run(std::move(run)) {}
  virtual ~TestHand() = default;

  bool touch = false;  // a finger

  [[nodiscard]] Rect place(const std::string& name) const {
    const auto found = Finder{_stage}.named(name);
    // The test is marked as failed but goes on, with an empty box at the origin.
    if (!found) ADD_FAILURE() << name << " is not shown";
    return found ? found->boundsOnStage() : Rect{};
  }
  // What scripts can name too: {"grid", "3", "2"}
  [[nodiscard]] Point find(const std::vector<std::string>& words) const {
    std::size_t at = 0;
    const auto found = Finder{_stage}.find(words, at);
    EXPECT_TRUE(found.found) << words.front();
    return found.place;
  }
  virtual void press(const std::string& name) { pressAt(place(name).centre()); }
  void pressAt(Point at) { carryFrom(at, at); }
  virtual void carry(const std::string& name, Point to) { carryFrom(place(name).centre(), to); }
  virtual void carryFrom(Point from, Point to) {
    // Only a mouse hovers before it presses. A press in place sends no move between down and up,
    // and a finger leaves the stage once lifted.
    if (!touch) _stage.pointerMoved(from);
    _stage.pointerPressed(from, touch);
    if (to != from) _stage.pointerMoved(to, touch);
    _stage.pointerReleased(to, touch);
    if (touch) _stage.pointerLeft();
    _run(0.1);
  }

 private:
  Stage& _stage;
  std::function<void(double)> _run;
};

}  // namespace om
