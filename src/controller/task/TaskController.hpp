#pragma once

#include <memory>
#include <string>

#include "controller/task/TaskMaster.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/display/Sprite.hpp"
#include "platform/network/Json.hpp"

namespace om {

class AbstractType;
class SliderController;
struct TaskDefinition;
class TaskView;

// Drives the task screen: a pupil's block from the server's reply back to the board, or single tasks for previews, the
// task browser and the demonstration. It lives as long as the program.
class TaskController : public Owner, public TaskMaster {
 public:
  TaskController();
  ~TaskController() override;

  [[nodiscard]] bool readyToStartTask() const override { return _previousTaskComplete; }
  void resetCompletionFlag() override { _previousTaskComplete = false; }
  void taskDone() override;
  void completeTaskIn(double seconds) override;

 private:
  void onTaskViewReady(const Ref<TaskView>& view);
  void onChangeView(const std::string& view);
  void onSetDragLayer(const Ref<Sprite>& layer) { _dragLayer = layer; }

  // The block.
  void onTaskBlock(const Json& block);
  void onStudentMDA(const Json& reply);
  void allowHints();
  void nextTask();
  void onScoreReply(const Json& reply);
  void onEndTaskBlock() { endBlock(true); }
  void endBlock(bool complete);
  void finishBlock(bool complete);
  void showBlocks();  // the board, or the list of the demonstration
  bool sessionIsOver();

  // The task.
  void onTaskById(const Json& definition);
  void onTask(const Json& definition);
  void startTask(const TaskDefinition& definition);
  void refuseTask(const std::string& flaw);  // "has no steps"
  void skipBlock();
  void removeTaskType();
  void loadBackground();
  void onTaskEnded() { _previousTaskComplete = true; }

  // Buttons and tray.
  void wire(const Ref<Sprite>& button, void (TaskController::*action)());
  void check();
  void hint();
  void help();
  void switchHintButton();
  void showSideButtons(double alpha, bool clickable);
  void setCheckButton(bool show);
  void onShowCheck(const CheckChange& change);
  void onShowSlider(const SliderChange& change);
  void onResetSliderContents(const std::vector<std::string>& tokens);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<TaskView> _taskView;
  std::unique_ptr<SliderController> _slider;
  Ref<Sprite> _background;
  Ref<Sprite> _dragLayer;
  Ref<AbstractType> _taskType;
  bool _previousTaskComplete = true;
  bool _shown = false;     // the task screen, for pupils or for single tasks
  bool _taskDone = false;  // until the next one starts, hint and help stay dimmed
};

}  // namespace om
