#pragma once

#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "controller/task/SliderController.hpp"
#include "controller/task/TaskTypes.hpp"
#include "controller/task/TrayContents.hpp"
#include "controller/task/types/numberBars/BarController.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/TaskScreen.hpp"

namespace om {

// A task with number bars on its screen, and a pupil's hands.
class BarTaskTest : public PlatformTest, public TaskMaster {
 public:
  BarTaskTest() {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    UserModel::userID = 4711;
    AppModel::sliderItemWidth = 93;
    stage.add(view);
    view->setVisible(true);
    stage.add(drags);
    tray = std::make_unique<SliderController>(view->sliderView());
  }
  ~BarTaskTest() override {
    if (task) task->leave();
  }

  void start(const Json& data) {
    if (task) task->leave();
    done = 0;
    TaskModel::score = 2;
    TaskModel::sliderType = asText(member(data, "sliderType"));
    TaskModel::randomSlider = asInt(member(data, "randomSlider"));
    if (const auto contents = innerJson(data, "sliderContents"))
      TaskModel::sliderContents = expandTrayTokens(asTexts(*contents));
    auto definition = TaskDefinition::read(data);
    ASSERT_TRUE(definition);
    definition->data["representation"] = "bars";
    task = makeTaskType(*definition, *view, drags, *this);
    view->add(task);
    run(3);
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

  [[nodiscard]] bool readyToStartTask() const override { return true; }
  void resetCompletionFlag() override {}
  void taskDone() override { ++done; }
  void completeTaskIn(double /*seconds*/) override {}

  AudioController sounds;
  Ref<TaskView> view = make<TaskView>();
  Ref<Sprite> drags = make<Sprite>();
  std::unique_ptr<SliderController> tray;
  Ref<AbstractType> task;
  int done = 0;
};

}  // namespace om
