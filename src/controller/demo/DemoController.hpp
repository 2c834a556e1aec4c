#pragma once

#include <string>

#include "event/GlobalDispatcher.hpp"
#include "platform/display/Ref.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

class DemoView;

// The demonstration, in which staff open every section without a pupil.
class DemoController : public Owner {
 public:
  DemoController();

 private:
  void onGameBoard(const Json& gameBoard);
  void onPerformance();
  void onChangeView(const std::string& view);
  void openStage(int stage);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<DemoView> _view;
  bool _built = false;
};

}  // namespace om
