/*
 * Chooses the introduction film and keeps note of the stages already introduced. Sign-in fills
 * UserModel::noticeHistory, a check compares it with the current level and either asks for a film
 * or reports the end at once, and the end of a notice updates it.
 */
#include "controller/TGNoticeController.hpp"

#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"

namespace om {
namespace {

// One number stands for all stages up to it: with 3 stored, levels 1 to 3 count as seen and 4 does
// not.
bool seen() { return asInt(member(UserModel::noticeHistory, "general")) >= TaskModel::levelNum; }

}  // namespace

TGNoticeController::TGNoticeController() {
  _dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_SIGN_IN, *this, &TGNoticeController::onSignIn);
  _dispatcher.addEventListener(AppEvent::CHECK_FOR_TG_NOTICE, *this, &TGNoticeController::onCheck);
  _dispatcher.addEventListener(AppEvent::INTRO_TG_NOTICE, *this, &TGNoticeController::onIntro);
  _dispatcher.addEventListener(AppEvent::END_TG_NOTICE, *this, &TGNoticeController::onEnd);
}

void TGNoticeController::onSignIn(const Json& reply) {
  const Json& history = member(reply, "notice_history");
  // Anything but an object becomes an empty one, so that onEnd can set a key in it.
  UserModel::noticeHistory = history.is_object() ? history : Json::object();
}

void TGNoticeController::onCheck() {
  if (seen() || UserModel::isDemoUser) {
    _dispatcher.dispatchEvent(AppEvent::END_TG_NOTICE);
  } else {
    load("Stage" + std::to_string(TaskModel::levelNum));
  }
}

void TGNoticeController::onIntro() { load("Intro"); }

void TGNoticeController::load(const std::string& movie) {
  _dispatcher.dispatchEvent(AppEvent::LOAD_TG_NOTICE, "stageintros/" + movie + AppModel::filmExtension);
}

void TGNoticeController::onEnd() {
  // Only ever raises the number, so returning to a lower level loses nothing. The end that onCheck
  // reports for a demo user passes through here as well.
  if (!seen()) UserModel::noticeHistory["general"] = TaskModel::levelNum;
}

}  // namespace om
