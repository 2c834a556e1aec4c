/*
 * Lets tests play a bar task through written steps, each a kind, a slot number and a value. take
 * turns a step into a click on a button or a drop onto the slot that slot finds.
 */
#pragma once

#include <string>
#include <vector>

#include "controller/task/types/numberBars/BarController.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {

class BarTaskTest : public PlayedTaskTest<> {
 public:
  BarTaskTest() { representation = "bars"; }

  // Slots are counted from 1 among those of one kind. A number out of range makes at throw, and so
  // does 0, because the index wraps around.
  [[nodiscard]] Ref<BarController> slot(const std::string& kind, std::size_t number) const {
    auto slots = all<BarController>();
    std::erase_if(slots, [&](const auto& each) { return !each->isFill() || each->type() != kind; });
    return slots.at(number - 1);
  }
  void take(const Step& step) override {
    const auto& [kind, number, value] = step;
    if (kind == "+" || kind == "-") {
      const auto button = task->find(kind == "+" ? "scissorsMore" : "scissorsLess");
      // A missing button ends just this step, since ASSERT returns from take alone.
      ASSERT_TRUE(button) << kind;
      clickOn(*button);
    } else {
      drop(kind, value, slot(kind, number)->boundsOnStage().centre());
    }
  }
};

}  // namespace om
