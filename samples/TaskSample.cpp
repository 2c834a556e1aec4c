/*
 * Runs a single sentence task on the real task view, with this sprite standing in as the task's
 * master. Being added to the stage adds the view, and TASK_VIEW_READY then leads to begin(), which
 * fills the static TaskModel, makes the tray and the task and connects the buttons. From then on,
 * events from the global dispatcher decide whether the check button or the tray is active.
 */
#include <memory>

#include "controller/AudioController.hpp"
#include "controller/task/SliderController.hpp"
#include "controller/task/TaskMaster.hpp"
#include "controller/task/TrayContents.hpp"
#include "event/AppEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/display/Stage.hpp"
#include "platform/network/Json.hpp"
#include "samples/Samples.hpp"
#include "samples/SentenceTask.hpp"
#include "view/task/TaskView.hpp"

namespace om {

// A task on its screen, without the rest of the program: 8 + 5 = _.
class TaskSample : public Sprite, public TaskMaster {
 public:
  TaskSample() {
    graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0x4E8FC7));
    _dispatcher.addEventListener(AppEvent::TASK_VIEW_READY, *this, &TaskSample::begin);
    _dispatcher.addEventListener(TaskEvent::SHOW_CHECK, *this, &TaskSample::showCheck);
    _dispatcher.addEventListener(TaskEvent::SHOW_SLIDER, *this, &TaskSample::showTray);
  }

 protected:
  void onAddedToStage() override {
    // The view is added once; coming back to the stage leaves it where it is.
    if (_view->parent()) return;
    _view->setVisible(true);
    add(_view);
    // Added after the view, so dragged things lie above it.
    add(_dragsLayer);
  }

 private:
  void begin() {
    // TaskModel is shared static state, set before the tray is made and UPDATE_SLIDER is sent.
    TaskModel::score = 2;
    TaskModel::sliderType = "numbers";
    TaskModel::sliderContents = expandTrayTokens({"1s", "10"});
    _tray = std::make_unique<SliderController>(_view->sliderView());
    _dispatcher.dispatchEvent(TaskEvent::SET_DRAG_LAYER, _dragsLayer);

    // The arrays are JSON written inside strings. Index 4, counted from 0, is "13", so that is the
    // blank.
    const Json data = {{"taskArray", R"([["8","+","5","=","13"]])"},
                       {"taskType", "1"},
                       {"displayArray", R"([{"numbers":[4]}])"},
                       {"sliderType", "numbers"}};
    _task = make<SentenceTask>(*TaskDefinition::read(data), *_view, _dragsLayer, *this);
    // Place 0 puts the task beneath the view's other children.
    _view->addAt(_task, 0);
    _dispatcher.dispatchEvent(TaskEvent::UPDATE_SLIDER);
    on(*_view->checkBtn(), Pointer::Click, [this] { _task->checkButtonAction(); });
    on(*_view->hintBtn(), Pointer::Click, [this] { _task->hintButtonAction(); });
    on(*_view->helpBtn(), Pointer::Click, [this] { _task->helpButtonAction(); });
    showCheck({.show = false, .updateSlider = false});
  }

  void showCheck(const CheckChange& change) {
    _view->checkBtn()->setVisible(change.show);
    // The tray is active just when the check button is hidden; the flag lets a caller change the
    // button alone.
    if (change.updateSlider) _dispatcher.dispatchEvent(TaskEvent::ACTIVE_SLIDER, !change.show);
  }

  void showTray(const SliderChange& change) {
    _dispatcher.dispatchEvent(TaskEvent::ACTIVE_SLIDER, change.show);
    // The check button comes back only when the tray is gone and the blanks are filled.
    if (change.updateCheck) _view->checkBtn()->setVisible(!change.show && _task->allFills());
  }

  // The task may start at once, and nothing follows when it is done.
  [[nodiscard]] bool readyToStartTask() const override { return true; }
  void resetCompletionFlag() override {}
  void taskDone() override {}
  void completeTaskIn(double /*seconds*/) override {}

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  AudioController _audio;
  Ref<TaskView> _view = make<TaskView>();
  Ref<Sprite> _dragsLayer = make<Sprite>();
  std::unique_ptr<SliderController> _tray;
  Ref<SentenceTask> _task;
};

Ref<Sprite> makeTaskSample() { return make<TaskSample>(); }

}  // namespace om
