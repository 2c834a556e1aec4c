/*
 * Gathers who is signed in, the current task and the host's details into one JSON record and posts
 * it with the message. A key made of user, usage and task holds back repeats. The reply matters
 * only when the post failed for security reasons.
 */
#include "controller/ErrorReports.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"

namespace om {
namespace {

Json record(const std::string& message) {
  const Host& host = Platform::current().host();
  return {{"version", AppModel::programVersion},
          {"player", host.playerType()},
          {"plugin", host.version()},
          {"os", host.operatingSystem()},
          {"siteID", UserModel::siteID.empty() ? Json() : Json(UserModel::siteID)},
          {"userID", UserModel::userID},
          {"lname", UserModel::lname},
          {"usageID", UserModel::usageID},
          {"taskLevel", TaskModel::levelNum},
          {"taskSubLevel", TaskModel::subLevel},
          {"taskDiff", TaskModel::diffLevel},
          {"taskID", TaskModel::taskID},
          {"taskNum", UserModel::currTask},
          {"deduction", TaskModel::taskBlockDeduction},
          {"message", message}};
}

}  // namespace

void ErrorReports::report(const std::string& message) {
  const std::string key =
      std::to_string(UserModel::userID) + std::to_string(UserModel::usageID) + std::to_string(TaskModel::taskID);
  // Just the last key is remembered, so a task can report again once another has reported in
  // between.
  if (key == _lastKey || UserModel::userID < 1) return;
  // Set before the reply is known: a failed post is not tried again for this key.
  _lastKey = key;
  send(HttpRequest::post(AppModel::errorAPIPath, jsonText(record(message))), [](const HttpReply& reply) {
    if (reply.failure != HttpReply::SECURITY) return;
    GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_ERROR, {.error = "-1", .text = reply.message});
  });
}

}  // namespace om
