#pragma once

#include <memory>
#include <string>
#include <vector>

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Sprite.hpp"
#include "platform/input/PointerLock.hpp"
#include "start/ScreenFades.hpp"

namespace om {

class BoardView;
class TaskView;

// The application: builds its parts when it is placed on the stage, and switches between their screens.
class OrvantaMath : public Sprite {
 public:
  OrvantaMath();
  ~OrvantaMath() override;

  // The program was started, or started once more while it runs.
  void onInvoke(const std::vector<std::string>& arguments);
  void handleGlobalErrors(const UncaughtError& error);
  void MsgFromNotice(const std::string& message);  // for notice movies

 protected:
  void onAddedToStage() override;

 private:
  void buildLogin();
  void buildOthers();
  template <class Controller>
  void control();
  template <class View>
  Ref<View> place();
  void listen();

  void checkInvoke();
  bool previewTask();

  void onChangeView(const std::string& view);
  void showScreens(const std::string& view);
  void showBackground(const std::string& view);
  void onBoardDisplayReady();
  void onPreloader(const Preloader& preloader);
  void onEnableButtons(bool enable);
  void giveMouseBack();
  void onMask(const AppMask& mask);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  std::vector<std::unique_ptr<Owner>> _controllers;

  Ref<Sprite> _screenMask = make<Sprite>();
  Ref<Sprite> _holder = make<Sprite>();  // everything but the mask
  Ref<Sprite> _background;
  Ref<Sprite> _loginView;
  Ref<Sprite> _demoView;
  Ref<BoardView> _boardView;
  Ref<TaskView> _taskView;
  Ref<Sprite> _topBarView;
  Ref<Sprite> _roundTimerView;
  Ref<Sprite> _topLayer = make<Sprite>();  // dragged things

  PointerLock _lock{_holder};
  ScreenFades _fades;
  Owner _backgroundFade;

  std::string _appURL;  // of the last launch
  bool _recognizeNotice = true;
};

}  // namespace om
