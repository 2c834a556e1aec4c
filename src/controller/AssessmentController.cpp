/*
 * Offers a due test after sign-in, runs the engine in its view and takes it away again. A sign-in
 * reply fills the models and opens a dialog; its OK changes the view to assess, which becomes
 * SHOW_ASSESSMENT and makes the engine. The engine's done and closed come back as messages: the
 * first asks for the student's preferences, and their arrival, an error or a timer brings the done
 * button; the second removes the engine and goes to the board. The view has to be ready before a
 * test is shown.
 */
#include "controller/AssessmentController.hpp"

#include <utility>

#include "assessment/engine/QuentaEngine.hpp"
#include "constants/Constants.hpp"
#include "event/AppEvent.hpp"
#include "event/AssessmentEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/DialogEvent.hpp"
#include "model/AppModel.hpp"
#include "model/UserModel.hpp"
#include "view/AssessmentView.hpp"

namespace om {
namespace {

constexpr double DONE_AT_LAST = 15;  // seconds after the end, whatever the server does

}  // namespace

AssessmentController::AssessmentController() {
  using Self = AssessmentController;
  const auto hear = [this](auto name, auto handler) { _dispatcher.addEventListener(name, *this, handler); };
  hear(AppEvent::ASSESSMENT_VIEW_READY, [this](const Ref<AssessmentView>& view) { _view = view; });
  hear(AppEvent::CHANGE_VIEW, &Self::onChangeView);
  hear(AppEvent::SHOW_ASSESSMENT, &Self::onShowAssessment);
  hear(AppEvent::SHOW_ERROR, &Self::displayDoneButton);
  hear(AssessmentEvent::ASSESSMENT_MSG, &Self::onMessage);
  hear(DataEvent::ON_GET_STUDENT_SIGN_IN, &Self::onSignIn);
  hear(DataEvent::ON_GET_STUDENT_PREFS, &Self::displayDoneButton);
}

AssessmentController::~AssessmentController() = default;

bool AssessmentController::isDue(const Json& signIn) {
  // A reply without a token reads as 0 too, so no test is due.
  return asText(member(member(signIn, "assessmentToken"), "aToken"), "0") != "0";
}

void AssessmentController::onSignIn(const Json& reply) {
  // assessmentGiven is set when a test is shown and cleared at the login view, so a further reply
  // in between offers none.
  if (!isDue(reply) || UserModel::assessmentGiven) return;
  const Json& token = member(reply, "assessmentToken");
  const std::string url = asText(member(token, "url"));
  UserModel::assessmentToken = asText(member(token, "aToken"));
  UserModel::assessmentTestingWindow = asText(member(token, "testingWindow"));
  UserModel::assessmentType = asText(member(token, "assessmentType"));
  AppModel::assessmentAPIPath = url;
  // Without an SSOservice the assets come from the program's own folder, otherwise from the same
  // url as the test's calls.
  AppModel::assessmentAssetsPath = AppModel::SSOservice.empty() ? AppModel::assetsPath + "/assessment/" : url;
  _dispatcher.addEventListener(DialogEvent::DIALOG_OK, _offer, [this] {
    // Let go at once, or the OK of a later dialog would start the test again.
    _offer.release();
    _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "assess");
  });
  _dispatcher.dispatchEvent(AppEvent::SHOW_DIALOG, {.text = "Your " + UserModel::assessmentTestingWindow +
                                                            " assessment is ready. Press OK to begin this short test.",
                                                    .buttons = Question::Buttons::Ok});
}

void AssessmentController::onChangeView(const std::string& view) {
  if (view == "assess") return _dispatcher.dispatchEvent(AppEvent::SHOW_ASSESSMENT);
  if (view != "login" && view != "board") return;
  if (view == "login") UserModel::assessmentGiven = false;
  UserModel::assessmentActive = false;
  // An offer still open must not start a test from there.
  _offer.release();
  destroyAssessmentEngine();
}

void AssessmentController::onShowAssessment() {
  // Showing twice would otherwise leave the old engine in the view.
  destroyAssessmentEngine();
  _engine = _view->add(make<assessment::QuentaEngine>());
  // In the middle and down at the bottom: 800 by 600 would stand at 112, 168.
  _engine->setPosition((Constants::STAGE_WIDTH - AppModel::assessmentWidth) / 2,
                       Constants::STAGE_HEIGHT - AppModel::assessmentHeight);
  UserModel::assessmentGiven = true;
  UserModel::assessmentActive = true;
  const auto tell = [this](const char* message) {
    return [this, message] { _dispatcher.dispatchEvent(AssessmentEvent::ASSESSMENT_MSG, message); };
  };
  _engine->done = tell("assessmentDone");
  _engine->closed = tell("assessmentClose");
  _view->setVisible(true);
  _engine->assessmentStart({.theURL = AppModel::assessmentAPIPath,
                            .theAssetsURL = AppModel::assessmentAssetsPath,
                            .assessmentType = UserModel::assessmentType,
                            .testingWindow = UserModel::assessmentTestingWindow,
                            .userID = std::to_string(UserModel::userID),
                            .fname = UserModel::fname,
                            .lname = UserModel::lname,
                            .userGrade = UserModel::grade,
                            .username = UserModel::username,
                            .thepassword = UserModel::pword,
                            .userLang = UserModel::langDirections});
  _dispatcher.dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = false});
}

void AssessmentController::onMessage(const std::string& message) {
  if (message == "assessmentDone") {
    // Started before the request, so the button comes even if no answer does; it does nothing once
    // the engine is gone.
    after(DONE_AT_LAST, [this] { displayDoneButton(); });
    _dispatcher.dispatchEvent(DataEvent::GET_STUDENT_PREFS);
  } else if (message == "assessmentClose") {
    destroyAssessmentEngine();
    _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
  }
}

void AssessmentController::displayDoneButton() {
  if (_engine) _engine->displayDoneButton();
}

void AssessmentController::destroyAssessmentEngine() {
  if (!_engine) return;
  // Emptied first, so that what runs while it leaves finds no engine.
  std::exchange(_engine, nullptr)->leave();
  _view->setVisible(false);
}

}  // namespace om
