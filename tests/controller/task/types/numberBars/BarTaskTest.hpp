#pragma once

#include <sstream>
#include <string>
#include <vector>

#include "controller/task/TaskTypes.hpp"
#include "controller/task/types/numberBars/BarController.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {

// A task with number bars on its screen, and a pupil's hands.
class BarTaskTest : public PlayedTaskTest<AbstractType> {
 public:
  Ref<AbstractType> makeTask(const TaskDefinition& definition) override {
    TaskDefinition bars = definition;
    bars.data["representation"] = "bars";
    return makeTaskType(bars, *view, drags, *this);
  }

  static void collect(const Sprite& container, std::vector<Ref<BarController>>& slots) {
    for (const auto& child : container.children()) {
      const auto item = std::dynamic_pointer_cast<BarController>(child);
      if (item && item->isFill()) slots.push_back(item);
      collect(*child, slots);
    }
  }
  [[nodiscard]] Ref<BarController> slot(const std::string& kind, int number) const {
    std::vector<Ref<BarController>> slots;
    collect(*task, slots);
    std::erase_if(slots, [&](const auto& each) { return each->type() != kind; });
    return slots.at(static_cast<std::size_t>(number - 1));
  }
  // "bars 1 30, bars 1 7, +": the kind, the slot and the value; or a click on plus or minus.
  void drop(const std::string& values) {
    std::istringstream words(values);
    std::string kind;
    int number = 0;
    std::string value;
    while (words >> kind) {
      if (kind.front() == '+' || kind.front() == '-') {
        clickOn(kind.front() == '+' ? "scissorsMore" : "scissorsLess");
        continue;
      }
      words >> number >> value;
      if (value.ends_with(',')) value.pop_back();
      const auto item = drags->add(make<SliderItemController>(value, true, drags, kind));
      item->enable(true, false);
      const Point corner{40, Stage::HEIGHT - 40};
      item->setPosition(corner - item->card()->boundsOnStage().centre());
      drag(corner, slot(kind, number)->boundsOnStage().centre());
      run(0.5);  // else the next press would be the second of a double click
    }
  }
  void clickOn(const char* name) {
    const auto button = task->find(name);
    ASSERT_TRUE(button) << name;
    click(button->boundsOnStage().centre());
    run(0.5);
  }
  void check(const std::string& values) {
    drop(values);
    EXPECT_TRUE(task->allFills()) << values;
    task->checkButtonAction();
    run(25);
  }
};

}  // namespace om
