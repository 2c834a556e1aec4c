#pragma once

#include <string>

#include "event/GlobalDispatcher.hpp"
#include "platform/display/Ref.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

class AssessmentView;
namespace assessment {
class QuentaEngine;
}

// Offers a pupil the assessment that is due after a sign-in, and brings him back to the board from it. What happens in
// between is the engine's.
class AssessmentController : public Owner {
 public:
  AssessmentController();
  ~AssessmentController() override;

  [[nodiscard]] static bool isDue(const Json& signIn);  // by the server's reply

 private:
  void onSignIn(const Json& reply);
  void onChangeView(const std::string& view);
  void onShowAssessment();
  void onMessage(const std::string& message);
  void displayDoneButton();
  void destroyAssessmentEngine();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<AssessmentView> _view;
  Ref<assessment::QuentaEngine> _engine;
  Owner _offer;  // while it is open
};

}  // namespace om
