#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "controller/task/types/TypeItemController.hpp"
#include "platform/display/Stage.hpp"
#include "tests/plays/Solver.hpp"

namespace om {

// A pupil before a task with a number line, where clicks on the line are answers too.
class NumberLinePlay : public Solver {
 public:
  using Solver::Solver;

  void play(const std::string& script) { EXPECT_TRUE(does(script)) << script << complaints(); }
  // In the blanks that can be seen, a fraction's one by one; empty where nothing lies.
  [[nodiscard]] std::vector<std::string> values() {
    std::vector<std::string> all;
    eachShown<TypeItemController>([&](const TypeItemController& item) {
      if (item.isFill() && item.item()) all.push_back(item.written());
    });
    return all;
  }
  [[nodiscard]] bool isDone() { return sees("text \"Task Solution Correct!\""); }
  [[nodiscard]] bool hasScore(int points) { return sees("text \"Score: " + std::to_string(points) + " out of 2\""); }
};

inline std::string drop(const std::string& value, int blank = 1) {
  return "drag tray " + value + " to blank " + std::to_string(blank) + "\nwait 0.5\n";
}

}  // namespace om
