#pragma once

#include "event/GlobalDispatcher.hpp"
#include "platform/display/Sprite.hpp"
#include "platform/network/Json.hpp"
#include "view/task/TaskSelectorView.hpp"

namespace om {

// The developer's way to any task: by level, then difficulty, then id. It stands in the top bar while the task screen
// shows single tasks.
class TaskBrowser : public Owner {
 public:
  explicit TaskBrowser(Sprite& topBar);
  ~TaskBrowser() override { _view->leave(); }

  // The server's lists, each for the row of its name.
  void fillLevels(const Json& rows);
  void fillDifficulties(const Json& values);
  void fillIds(const Json& values);

 private:
  void chooseLevel();
  void chooseDifficulty();
  void chooseId();
  void showTaskView();
  void showRows(bool difficulty, bool id);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<TaskSelectorView> _view;
};

}  // namespace om
