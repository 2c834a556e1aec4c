#pragma once

#include <memory>
#include <string>

#include "controller/task/FullScreenSwitch.hpp"
#include "controller/task/ScoreChips.hpp"
#include "controller/task/TaskBrowser.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/network/Json.hpp"

namespace om {

class TopBarView;

// Drives the top bar: the pupil's score, points and stage, the way out, and passing messages.
class TopBarController : public Owner {
 public:
  TopBarController();
  // A finished task that waits for its Go button keeps its points, however it is left.
  static void saveFinishedTask();

 private:
  void onViewReady(const Ref<TopBarView>& view);
  void onChangeView(const std::string& view);
  void onError(const ErrorMessage& message);

  // Points.
  void onBlock();
  void onTaskEnded();
  void onMasteryPoint();
  void showTotal();
  void showTinyBadge();
  void showTaskDetails(const Json& definition);
  void onTaskArrived(const Json& definition);

  // Controls.
  void logOut();
  [[nodiscard]] bool wouldLosePoints() const;
  void warnOfLoss();
  void onLossAccepted();
  void onLossRefused();
  void saveAndLeave();
  void leave();
  void onSignIn();
  void enableHowTo(bool on);
  void dimHowTo();

  // Passing displays.
  void onPreloader(const Preloader& preloader);
  void onDelay();
  void showMessage(const std::string& picture);
  void hideMessage();
  void addMasteryProgress();
  void showMasteryProgress(bool show);
  void resetMasteryProgress();
  void fillMasteryProgress(const MasterySubprogress& progress);

  void onTaskLevels(const Json& rows);
  void onDifficulties(const Json& values);
  void onTaskIds(const Json& values);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<TopBarView> _view;
  std::unique_ptr<ScoreChips> _chips;
  std::unique_ptr<FullScreenSwitch> _fullScreen;
  std::unique_ptr<TaskBrowser> _browser;
  Ref<Sprite> _masteryProgress;
  bool _middleOfTask = false;
  bool _howToWorks = false;
  Connection _leavesTask;  // for the time of a double click
};

}  // namespace om
