#include "controller/AssessmentController.hpp"

#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/UserModel.hpp"

namespace om {

AssessmentController::AssessmentController() {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &AssessmentController::onChangeView);
  dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_SIGN_IN, *this, &AssessmentController::onSignIn);
}

bool AssessmentController::isDue(const Json& signIn) {
  return asText(member(member(signIn, "assessmentToken"), "aToken"), "0") != "0";
}

void AssessmentController::onChangeView(const std::string& view) {
  if (view == "login") UserModel::assessmentGiven = false;
}

void AssessmentController::onSignIn(const Json& reply) {
  if (isDue(reply)) UserModel::assessmentGiven = true;
}

}  // namespace om
