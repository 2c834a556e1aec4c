#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <sstream>
#include <string>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

namespace om {

// A pupil before a task with a number line, in the whole program.
class NumberLinePlay {
 public:
  void play(const std::string& script) { EXPECT_TRUE(player.play(Script::read(script))) << script << output.str(); }
  void start(const std::string& task) { play("start taskID=" + task + "\nwait 11"); }
  [[nodiscard]] bool shows(const std::string& text) { return Finder{player.platform().stage()}.showsText(text); }
  [[nodiscard]] bool isDone() { return shows("Task Solution Correct!"); }
  [[nodiscard]] bool hasScore(int points) { return shows("Score: " + std::to_string(points) + " out of 2"); }

  template <class Kind>
  void eachShown(const std::function<void(Kind&)>& visit) {
    eachShownIn(player.platform().stage(), visit);
  }

  std::ostringstream output;
  Player player{beginProgram, output};

 private:
  template <class Kind>
  static void eachShownIn(const Sprite& container, const std::function<void(Kind&)>& visit) {
    for (const auto& child : container.children()) {
      if (!child->visible() || child->alpha() <= 0) continue;
      if (auto* const found = dynamic_cast<Kind*>(child.get())) visit(*found);
      eachShownIn(*child, visit);
    }
  }
};

inline std::string drop(const std::string& value, int blank = 1) {
  return "drag tray " + value + " to blank " + std::to_string(blank) + "\nwait 0.5\n";
}

}  // namespace om
