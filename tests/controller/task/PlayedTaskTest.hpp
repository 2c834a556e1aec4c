#pragma once

#include <memory>

#include "controller/task/SliderController.hpp"
#include "controller/task/TrayContents.hpp"
#include "tests/controller/task/TaskScreen.hpp"

namespace om {

// A task screen with its tray, on which one kind of task is played without the rest of the program.
template <class Task>
class PlayedTaskTest : public PlatformTest, public TaskMaster {
 public:
  PlayedTaskTest() {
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
  ~PlayedTaskTest() override {
    if (task) task->leave();
  }

  void start(const Json& data) {
    if (task) task->leave();
    done = 0;
    TaskModel::score = 2;
    TaskModel::sliderType = asText(member(data, "sliderType"));
    if (const auto contents = innerJson(data, "sliderContents")) {
      TaskModel::sliderContents = expandTrayTokens(asTexts(*contents));
    }
    TaskModel::randomSlider = asInt(member(data, "randomSlider"));
    const auto definition = TaskDefinition::read(data);
    ASSERT_TRUE(definition);
    task = makeTask(*definition);
    view->add(task);
    run(3);
  }
  virtual Ref<Task> makeTask(const TaskDefinition& definition) = 0;

  [[nodiscard]] bool readyToStartTask() const override { return true; }
  void resetCompletionFlag() override {}
  void taskDone() override { ++done; }
  void completeTaskIn(double /*seconds*/) override {}

  AudioController sounds;
  Ref<TaskView> view = make<TaskView>();
  Ref<Sprite> drags = make<Sprite>();
  std::unique_ptr<SliderController> tray;
  Ref<Task> task;
  int done = 0;
};

}  // namespace om
